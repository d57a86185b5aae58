#include "engine/display/Portrait.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <vector>

#include "engine/display/Display.h"
#include "engine/display/WorldPainter.h"
#include "engine/drawing/Renderer.h"

namespace engine {

namespace {

struct Box {
    Vec3 least{1e9f}, most{-1e9f};
    void Add(Vec3 position)
    {
        least = glm::min(least, position);
        most = glm::max(most, position);
    }
};

}  // namespace

static Box BoxOf(const std::vector<MeshRenderer*>& renderers, const Mat4& seen)
{
    Box box;
    for (const MeshRenderer* renderer : renderers)
        for (const MeshPoint& point : renderer->mesh->points) {
            const Vec4 position = seen * renderer->object->World() * Vec4(point.position, 1);
            box.Add(Vec3(position) / position.w);
        }
    return box;
}

// Stretches what the camera sees until the model touches the texture's edges.
static Mat4 Fit(const Box& model, const PortraitLook& look)
{
    constexpr float margin = 0.94f;
    const Vec2 size = Vec2(model.most - model.least) * Vec2(look.width, look.height);
    const float wide = size.x / float(look.width), high = size.y / float(look.height);
    const float stretch = 2 * margin / std::max(wide / look.zoom, high / look.zoom);
    const Vec2 middle = Vec2(model.least + model.most) / 2.f;
    const float top = model.most.y * stretch;
    const float up = look.zoom > 1 ? margin - top : -middle.y * stretch;
    return glm::translate(Mat4(1), {-middle.x * stretch, up, 0}) * glm::scale(Mat4(1), {stretch, stretch, 1});
}

static View Pose(const std::vector<MeshRenderer*>& renderers, const PortraitLook& look)
{
    const Box model = BoxOf(renderers, Mat4(1));
    const Vec3 middle = (model.least + model.most) / 2.f;
    const float size = glm::length(model.most - model.least);

    // The model looks along z, so that one who meets its eyes looks against it.
    const Quat turn = FromEuler({look.tilt, 180 - look.turn, 0});
    const float away = size * 4;
    View view;
    view.b_background = false;
    view.b_clear = true;
    view.eye = middle - turn * Vec3(0, 0, away);
    view.toCamera = glm::mat4_cast(glm::inverse(turn)) * glm::translate(Mat4(1), -view.eye);
    const float shape = float(look.width) / float(look.height);
    const Mat4 seen = glm::perspectiveLH_NO(glm::radians(20.f), shape, away - size, away + size);
    view.projection = Fit(BoxOf(renderers, seen * view.toCamera), look) * seen;
    view.light.sunFrom = FromEuler({0, 180 - look.turn, 0}) * Vec3(-0.45f, look.sun, -0.75f);
    CollectMeshes(view, {}, renderers);
    return view;
}

namespace {
// Twice as large, then shrunk: edges come out smoother than samples alone make them.
struct Canvases {
    explicit Canvases(int size) : drawn(size * 2, size * 2, 4), flat(size * 2, size * 2), small(size, size) {}
    Graphics::Canvas drawn, flat, small;
};
template <int size>
struct Square : Canvases {
    Square() : Canvases(size) {}
};
}  // namespace

// A software driver takes longer to make canvases than to draw there. So a few are kept, and what is larger is drawn in
// pieces. The best one leaves the least around the picture.
static const Canvases& CanvasesFor(const PortraitLook& look)
{
    using Graphics::OfSession;
    const auto drawnPixels = [&](const Canvases* canvases) {
        constexpr int more = 12'000;  // a piece takes as long as that many pixels more than it has
        const int size = canvases->small.width;
        const int across = (look.width + size - 1) / size, down = (look.height + size - 1) / size;
        return across * down * (size * size + more);
    };
    const Canvases* all[] = {&OfSession<Square<128>>(), &OfSession<Square<240>>(), &OfSession<Square<408>>()};
    return **std::ranges::min_element(all, {}, drawnPixels);
}

// Fills the canvas with the part of the picture that begins there.
static Mat4 ToPiece(const PortraitLook& look, int left, int top, int size)
{
    const Vec2 share = Vec2(look.width, look.height) / float(size);
    const Vec2 middle = Vec2(left + size / 2.f, top + size / 2.f) / Vec2(look.width, look.height) * 2.f - 1.f;
    return glm::scale(Mat4(1), Vec3(share, 1)) * glm::translate(Mat4(1), {-middle.x, middle.y, 0});
}

static void Unmultiply(std::vector<uint8_t>& pixels)
{
    for (size_t i = 0; i < pixels.size(); i += 4)
        if (const int alpha = pixels[i + 3]; alpha > 0)
            for (size_t j = i; j < i + 3; ++j) pixels[j] = uint8_t(std::min(pixels[j] * 255 / alpha, 255));
}

static std::vector<uint8_t> DrawPiece(const View& view, const Canvases& canvases)
{
    const auto& [drawn, flat, small] = canvases;
    glClearColor(0, 0, 0, 0);
    Display::World().Draw(view, drawn);
    drawn.CopyTo(flat.frame, 0, 0, flat.width, flat.height);
    flat.CopyTo(small.frame, 0, 0, small.width, small.height, true);
    return small.Read();
}

Texture DrawPortrait(const Object& model, const PortraitLook& look)
{
    Texture texture;
    texture.width = look.width;
    texture.height = look.height;

    std::vector<MeshRenderer*> renderers;
    for (const Ref<MeshRenderer>& renderer : model.GetAllBelow<MeshRenderer>())
        if (renderer->mesh && !renderer->mesh->points.empty()) renderers.push_back(renderer.Get());
    if (renderers.empty() || !Display::Open({.b_window = false})) return texture;

    texture.pixels.resize(size_t(look.width) * look.height * 4);
    View view = Pose(renderers, look);
    const Canvases& canvases = CanvasesFor(look);
    const int size = canvases.small.width;
    for (int top = 0; top < look.height; top += size)
        for (int left = 0; left < look.width; left += size) {
            view.piece = ToPiece(look, left, top, size);
            view.b_nextPiece = left + top > 0;
            const std::vector<uint8_t> piece = DrawPiece(view, canvases);
            for (int row = top; row < std::min(top + size, look.height); ++row)
                std::copy_n(&piece[size_t(row - top) * size * 4], size_t(std::min(size, look.width - left)) * 4,
                            &texture.pixels[(size_t(row) * look.width + left) * 4]);
        }
    Unmultiply(texture.pixels);
    return texture;
}

}  // namespace engine
