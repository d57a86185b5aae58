/*
 * Turns a list of UI quads into vertices and draws them in the order of the list, with few calls.
 * `Prepare` fills `points` and splits them into `calls`, each with its own small set of textures,
 * and `Draw` uploads the points once and goes through the calls. The two share `b_quick`, so
 * `SetQuick` has to come before `Prepare`: calls packed for four textures can't be drawn by the
 * program that reads one. The calls hold plain pointers, so the textures must outlive `Draw`.
 */
#include "engine/display/UiPainter.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "engine/drawing/Screen.h"

namespace engine {

// The bytes in `how` arrive as fractions and are scaled back, with 0.5 against rounding errors:
// slot 2 comes as 2/255 and becomes 2.5, then 2. Colours are multiplied by their alpha. A bright
// quad gets alpha 0, so that the blending in `Draw` adds it to what lies behind and covers
// nothing.
static const std::string vertexShader = R"(
uniform vec2 size;
in vec2 position;
in vec2 inTexture;
in vec4 colour;
in vec4 how;
in vec4 clip;
out vec2 uv;
out vec4 tint;
flat out vec4 shownIn;
flat out int slot, look;
void main()
{
    uv = inTexture;
    tint = vec4(colour.rgb * colour.a, how.z > 0.0 ? 0.0 : colour.a);
    slot = int(how.x * 255.0 + 0.5);
    look = int(how.y * 255.0 + 0.5);
    shownIn = clip * 32767.0;
    gl_Position = vec4(position / size * 2.0 - 1.0, 0.0, 1.0);
}
)";

static const std::string fragmentShader = R"(
uniform sampler2D images[4];
in vec2 uv;
in vec4 tint;
flat in vec4 shownIn;
flat in int slot, look;
out vec4 drawn;

// Only constants may choose a texture. All of a triangle has the same one.
vec4 Seen()
{
#ifdef QUICK
    return texture(images[0], uv);
#else
    switch (slot) {
        case 0: return texture(images[0], uv);
        case 1: return texture(images[1], uv);
        case 2: return texture(images[2], uv);
        default: return texture(images[3], uv);
    }
#endif
}

void main()
{
    vec2 position = gl_FragCoord.xy;
    // Clear outside its clip: a discard would slow down every quad.
    vec2 inside = step(shownIn.xy, position) * step(position, shownIn.zw);
    drawn = Seen() * tint * (inside.x * inside.y);
    if (look > 0) {
        float grey = dot(drawn.rgb, vec3(0.3, 0.59, 0.11));
        drawn.rgb = look == 1 ? vec3(grey) * 0.85 : grey * vec3(0.62, 0.74, 0.95);
    }
}
)";

// `defines` goes in front of the source, where `#ifdef QUICK` can see it. The names stand in the
// same order as the parts that the constructor describes to `quads`.
static Graphics::Program UiProgram(const std::string& defines)
{
    return {vertexShader, defines + fragmentShader, {"position", "inTexture", "colour", "how", "clip"}};
}

UiPainter::UiPainter()
    : ofFour(UiProgram("")),
      quads({{2, GL_FLOAT, offsetof(Point, position)},
             {2, GL_FLOAT, offsetof(Point, inTexture)},
             {4, GL_UNSIGNED_BYTE, offsetof(Point, colour)},
             {4, GL_UNSIGNED_BYTE, offsetof(Point, how)},
             {4, GL_SHORT, offsetof(Point, clip)}},
            sizeof(Point))
{
}

void UiPainter::SetQuick(bool quick)
{
    b_quick = quick;
    // `Draw` uses `ofOne` unchecked when `b_quick` is set, so it has to exist from here on.
    if (quick && !ofOne) ofOne = UiProgram("#define QUICK\n");
}

// Clamped before it is narrowed: a clip edge at 50000 becomes 30000, where 16 bits would wrap
// around to the other side.
static int16_t ToPixel(float position) { return int16_t(std::lround(std::clamp(position, -30000.f, 30000.f))); }

// The graphics card, too, chooses the mipmap level by the side that is shrunk most.
static bool NeedsFullDetail(const UiQuad& quad, float scale)
{
    if (!quad.texture || !quad.texture->packed.HasHalf()) return false;
    const Vec2 size(quad.texture->width, quad.texture->height);
    const auto isShrunk = [&](int corner) {
        return glm::length((quad.uvs[corner] - quad.uvs[0]) * size) >=
               glm::length(quad.corners[corner] - quad.corners[0]) * scale * Graphics::nearlyHalf;
    };
    // Corners 1 and 3 are the neighbours of corner 0. One side that is shrunk enough makes the
    // half size do.
    return !isShrunk(1) && !isShrunk(3);
}

void UiPainter::Prepare(const UiList& list)
{
    points.clear();
    calls.clear();
    const float scale = Screen::PixelsPerUnit();
    // The UI has its origin in the middle of the screen, the vertices theirs at the lower left. On
    // a screen of 1600 by 900 units with 1.2 pixels each, (0, 0) becomes (960, 540).
    const Vec2 middle = Screen::Size() / 2.f;
    const Vec4 everywhere{-middle, middle};
    for (const UiQuad& quad : list.quads) {
        // Must come before the quad's points are added and before `calls.back()` is used, as it
        // may begin a new call at this quad.
        const int slot = SlotFor(quad.texture);
        if (quad.uvs[2].x > 1.01f || quad.uvs[0].y > 1.01f) calls.back().b_repeated[slot] = true;
        // A texture has one detail for the whole call, so the most demanding quad decides and
        // later ones don't lower it.
        if (Detail& detail = calls.back().details[slot]; detail == Detail::half && NeedsFullDetail(quad, scale))
            detail = Detail::full;

        Point point;
        point.how[0] = uint8_t(slot);
        point.how[1] = uint8_t(quad.look);
        point.how[2] = quad.b_bright ? 255 : 0;
        point.how[3] = 0;
        const float colour[] = {quad.colour.r, quad.colour.g, quad.colour.b, quad.colour.a};
        std::ranges::transform(colour, point.colour, ToByte);
        const Vec4 clip = ((quad.clip < 0 ? everywhere : list.clips[quad.clip]) + Vec4(middle, middle)) * scale;
        for (int i = 0; i < 4; ++i) point.clip[i] = ToPixel(clip[i]);
        for (int i = 0; i < 4; ++i) {
            point.position = (quad.corners[i] + middle) * scale;
            point.inTexture = quad.uvs[i];
            points.push_back(point);
        }
        calls.back().count++;
    }
}

// Looks for the texture in the last call alone: joining an earlier one would draw the quad beneath
// those that came between.
int UiPainter::SlotFor(const Texture* texture)
{
    if (calls.empty()) calls.emplace_back();
    const Call& last = calls.back();
    if (const auto found = std::find(last.textures, last.textures + last.used, texture);
        found != last.textures + last.used)
        return int(found - last.textures);

    if (last.used == (b_quick ? 1 : slots)) calls.push_back({.first = int(points.size()) / 4});
    // Taken anew, because `push_back` may have moved the calls and left `last` dangling.
    Call& call = calls.back();
    call.textures[call.used] = texture;
    return call.used++;
}

void UiPainter::Draw(const Graphics::RenderTarget& target)
{
    if (points.empty()) return;
    target.DrawHere();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    const Graphics::Program& program = b_quick ? *ofOne : ofFour;
    program.Use();
    glUniform2f(program.At("size"), float(target.width), float(target.height));
    constexpr GLint inOrder[slots] = {0, 1, 2, 3};
    glUniform1iv(program.At("images"), slots, inOrder);

    quads.Fill(points);
    GLuint ids[slots] = {};
    for (const Call& call : calls) {
        // All ids are fetched before any is bound: `IdOf` may upload, which binds to slot 0 and
        // would displace a texture bound there.
        for (int slot = 0; slot < call.used; ++slot) {
            const GLuint id = Graphics::IdOf(call.textures[slot], call.details[slot]);
            if (call.b_repeated[slot]) Graphics::RepeatTexture(id);
            ids[slot] = id;
        }
        for (int slot = 0; slot < slots; ++slot) Graphics::BindTexture(slot, ids[slot]);
        quads.Draw(call.first, call.count);
    }
}

}  // namespace engine
