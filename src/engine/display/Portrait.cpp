#include "engine/display/Portrait.h"

#include <glm/gtc/matrix_transform.hpp>
#include <memory>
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
    explicit Canvases(const PortraitLook& look)
        : drawn(look.width * 2, look.height * 2, 4),
          flat(look.width * 2, look.height * 2),
          small(look.width, look.height)
    {
    }
    Graphics::Canvas drawn, flat, small;
};
}  // namespace

// A software driver takes longer to make canvases than to draw there, and a few sizes take turns.
static const Canvases& CanvasesFor(const PortraitLook& look)
{
    constexpr int mostPixels = 1'000'000;  // 144 MB, with all samples
    static std::vector<std::unique_ptr<Canvases>> kept;
    int pixels = look.width * look.height;
    for (const auto& one : kept) {
        const Graphics::Canvas& small = one->small;
        if (small.session == Graphics::session && small.width == look.width && small.height == look.height) return *one;
        pixels += small.width * small.height;
    }
    if (pixels > mostPixels) kept.clear();
    return *kept.emplace_back(std::make_unique<Canvases>(look));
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

    const auto& [drawn, flat, small] = CanvasesFor(look);
    drawn.DrawHere();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    Display::World().Draw(Pose(renderers, look), drawn);
    drawn.CopyTo(flat.frame, 0, 0, flat.width, flat.height);
    flat.CopyTo(small.frame, 0, 0, small.width, small.height, true);

    texture.pixels = small.Read();
    for (size_t i = 0; i < texture.pixels.size(); i += 4)
        if (const int alpha = texture.pixels[i + 3]; alpha > 0)
            for (size_t j = i; j < i + 3; ++j)
                texture.pixels[j] = uint8_t(std::min(texture.pixels[j] * 255 / alpha, 255));
    return texture;
}

}  // namespace engine
