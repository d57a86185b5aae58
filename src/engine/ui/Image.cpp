#include "engine/ui/Image.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/GraphicClass.h"
#include "engine/ui/Quads.h"

namespace engine {

const Class<Image> Image::listed = GraphicClass<Image>("Image")
                                       .Optional("sprite", &Image::sprite)
                                       .Field("keepShape", &Image::b_keepShape)
                                       .Field("fill", &Image::fill)
                                       .Field("amount", &Image::amount);
const Class<RawImage> RawImage::listed =
    GraphicClass<RawImage>("RawImage").Optional("texture", &RawImage::texture).Field("area", &RawImage::area);

bool Image::HasChanged()
{
    const State now{sprite, b_keepShape, fill, amount};
    if (now == drawn) return false;
    drawn = now;
    return true;
}

// The largest box of the sprite's shape in the middle of another.
static Vec4 KeepShape(const Vec4& box, const Sprite& sprite)
{
    const Vec2 size{box[2] - box[0], box[3] - box[1]}, shape{sprite.area[2], sprite.area[3]};
    const Vec2 half = shape * std::min(size.x / shape.x, size.y / shape.y) / 2.f;
    const Vec2 middle = Vec2(box[0] + box[2], box[1] + box[3]) / 2.f;
    return {middle - half, middle + half};
}

// Nine pieces: the corners keep their size, the rest is stretched between them.
static void AddBordered(const Vec4& box, const Sprite& sprite, std::vector<Piece>& pieces)
{
    const Vec2 whole{sprite.texture->width, sprite.texture->height};
    const Vec4& border = sprite.border;
    const Vec4& area = sprite.area;

    // A rectangle smaller than its borders squeezes them.
    const Vec2 room{box[2] - box[0], box[3] - box[1]};
    const Vec2 needed = Vec2(border[0] + border[2], border[1] + border[3]) / sprite.pixelsPerUnit;
    const Vec2 scale = glm::min(Vec2(1), room / glm::max(needed, Vec2(0.001f))) / sprite.pixelsPerUnit;

    const float x[4] = {box[0], box[0] + border[0] * scale.x, box[2] - border[2] * scale.x, box[2]};
    const float y[4] = {box[3], box[3] - border[1] * scale.y, box[1] + border[3] * scale.y, box[1]};
    const float u[4] = {area[0], area[0] + border[0], area[0] + area[2] - border[2], area[0] + area[2]};
    const float v[4] = {area[1], area[1] + border[1], area[1] + area[3] - border[3], area[1] + area[3]};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Vec4 part{x[column], y[row + 1], x[column + 1], y[row]};
            if (part[2] - part[0] < 0.001f || part[3] - part[1] < 0.001f) continue;
            const Vec4 uv{u[column] / whole.x, v[row] / whole.y, u[column + 1] / whole.x, v[row + 1] / whole.y};
            pieces.push_back({Straight(part, uv, sprite.texture.get())});
        }
}

// Clockwise from the top, a quarter a piece: its corners are the middle, where it starts, the corner of the
// box if the quarter gets that far, and where it ends.
static void KeepRound(Piece whole, float amount, std::vector<Piece>& pieces)
{
    const UiQuad& quad = whole.quad;
    const auto pointAt = [&](Vec2 share) {
        return std::pair(quad.corners[0] + (quad.corners[2] - quad.corners[0]) * share,
                         quad.uvs[0] + (quad.uvs[2] - quad.uvs[0]) * share);
    };
    // On the edge of a box from -1 to 1, by the share of a full turn.
    const auto onEdge = [](float turn) {
        const float angle = turn * 2 * 3.14159265f;
        const Vec2 direction{std::sin(angle), std::cos(angle)};
        return direction / std::max(std::abs(direction.x), std::abs(direction.y));
    };
    for (int quarter = 0; quarter < 4 && amount > quarter * 0.25f; ++quarter) {
        const float start = quarter * 0.25f, end = std::min(amount, start + 0.25f);
        const Vec2 last = onEdge(end);
        const Vec2 between = end > start + 0.125f ? onEdge(start + 0.125f) : last;
        const Vec2 ring[4] = {Vec2(0), onEdge(start), between, last};
        Piece piece = whole;
        for (int i = 0; i < 4; ++i) std::tie(piece.quad.corners[i], piece.quad.uvs[i]) = pointAt(ring[i] / 2.f + 0.5f);
        pieces.push_back(piece);
    }
}

void Image::Draw(std::vector<Piece>& pieces) const
{
    Vec4 box = Box();
    const bool b_textured = sprite && sprite->texture;
    if (b_textured && b_keepShape) box = KeepShape(box, *sprite);
    if (b_textured) {
        const Vec4 outside = sprite->overhang / sprite->pixelsPerUnit;
        box += Vec4(-outside[0], -outside[3], outside[2], outside[1]);
    }

    if (!b_textured) {
        pieces.push_back({Straight(box, {0, 0, 1, 1})});
    } else if (sprite->border != Vec4(0) && fill != Fill::round) {
        AddBordered(box, *sprite, pieces);
    } else {
        const Vec4& area = sprite->area;
        const float width = sprite->texture->width, height = sprite->texture->height;
        const Vec4 uv{area[0] / width, area[1] / height, (area[0] + area[2]) / width, (area[1] + area[3]) / height};
        pieces.push_back({Straight(box, uv, sprite->texture.get())});
    }

    for (Piece& piece : pieces) piece.quad.b_opaque = !b_textured || sprite->b_opaque;

    const float share = std::clamp(amount, 0.f, 1.f);
    if (fill == Fill::whole || share == 1) return;
    if (fill == Fill::round) {
        const Piece whole = pieces.back();
        pieces.clear();
        KeepRound(whole, share, pieces);
        return;
    }
    (fill == Fill::right ? box[2] : box[3]) -= (1 - share) * (fill == Fill::right ? box[2] - box[0] : box[3] - box[1]);
    std::erase_if(pieces, [&](const Piece& piece) {
        return piece.quad.corners[0].x >= box[2] || piece.quad.corners[0].y >= box[3];
    });
    for (Piece& piece : pieces) Crop(piece.quad, box);
}

bool RawImage::HasChanged()
{
    if (drawnTexture == texture && drawnArea == area) return false;
    drawnTexture = texture;
    drawnArea = area;
    return true;
}

void RawImage::Draw(std::vector<Piece>& pieces) const
{
    pieces.push_back({Straight(Box(), area, texture.get())});
    pieces.back().quad.b_opaque = !texture || texture->b_opaque;
}

}  // namespace engine
