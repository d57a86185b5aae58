/*
 * Builds upright quads from a box and cuts them down to another box, texture area included.
 */
#include "engine/ui/Quads.h"

#include <cmath>

namespace engine {

UiQuad Straight(const Vec4& box, const Vec4& uv, const Texture* texture)
{
    // Corners run counterclockwise from the lower left. The texture area counts downward, so its
    // bottom, uv[3], goes with the lower corners.
    return {.corners = {{box[0], box[1]}, {box[2], box[1]}, {box[2], box[3]}, {box[0], box[3]}},
            .uvs = {{uv[0], uv[3]}, {uv[2], uv[3]}, {uv[2], uv[1]}, {uv[0], uv[1]}},
            .texture = texture};
}

bool IsStraight(const UiQuad& quad)
{
    const auto isSame = [](float a, float b) { return std::abs(a - b) < 0.01f; };
    const Vec2* at = quad.corners;
    return isSame(at[0].x, at[3].x) && isSame(at[1].x, at[2].x) && isSame(at[0].y, at[1].y) && isSame(at[2].y, at[3].y);
}

void Crop(UiQuad& quad, const Vec4& box)
{
    const Vec2 start = quad.corners[0], span = quad.corners[2] - start;
    const Vec2 uv = quad.uvs[0], right = quad.uvs[1] - uv, up = quad.uvs[3] - uv;
    if (span.x == 0 || span.y == 0) return;

    // The shares of the old quad between which the new one lies.
    const Vec2 a = (Vec2(box[0], box[1]) - start) / span, b = (Vec2(box[2], box[3]) - start) / span;
    // min and max sort the shares when the quad runs backward. For one from 0 to 100, a box from
    // 25 to 200 gives 0.25 and 2, clamped to 1; a box wholly outside leaves no area.
    const Vec2 from = glm::clamp(glm::min(a, b), 0.f, 1.f), to = glm::clamp(glm::max(a, b), 0.f, 1.f);
    const Vec2 shares[4] = {from, {to.x, from.y}, to, {from.x, to.y}};
    for (int i = 0; i < 4; ++i) {
        quad.corners[i] = start + span * shares[i];
        quad.uvs[i] = uv + right * shares[i].x + up * shares[i].y;
    }
}

}  // namespace engine
