/*
 * Draws the meshes of an object tree into a texture with a clear background. DrawPortrait gathers
 * the renderers, Pose places camera and sun, and Drawn paints with samples, copies to a plain
 * target and reads that back. The pixels are then put in order from the top row down, and their
 * colours freed from their alpha. Only the pair of render targets is kept between calls.
 */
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
    // Starts inside out, so that the first point sets both ends. Without points it stays so, which
    // is why DrawPortrait drops empty meshes.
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
            // With a projection in `seen`, dividing by w gives places on the screen, from -1 to 1
            // where visible. With the identity they are places in the world.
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
    // The picture is 2 units across, and the larger extent decides for both axes. A model 0.5 wide
    // and 0.8 high is stretched by 1.88 / 0.8 = 2.35 at zoom 1, and by 4.7 at zoom 2.
    const float stretch = 2 * margin / std::max(wide / look.zoom, high / look.zoom);
    const Vec2 middle = Vec2(model.least + model.most) / 2.f;
    const float top = model.most.y * stretch;
    // When zoomed in, the top is held at the margin and the lower part falls outside; otherwise
    // the model is centred.
    const float up = look.zoom > 1 ? margin - top : -middle.y * stretch;
    // Applied after the projection, where the shift is multiplied by w and so survives the
    // division. Depth keeps its scale.
    return glm::translate(Mat4(1), {-middle.x * stretch, up, 0}) * glm::scale(Mat4(1), {stretch, stretch, 1});
}

static View Pose(const std::vector<MeshRenderer*>& renderers, const PortraitLook& look)
{
    const Box model = BoxOf(renderers, Mat4(1));
    const Vec3 middle = (model.least + model.most) / 2.f;
    const float size = glm::length(model.most - model.least);

    // The model looks along z, so that one who meets its eyes looks against it.
    const Quat turn = FromEuler({look.tilt, 180 - look.turn, 0});
    // At four times the box's diagonal, the sphere around the model takes about 7 degrees to each
    // side, within the 10 that the camera sees. The near and far planes, at 3 and 5 times, enclose
    // it.
    const float away = size * 4;
    View view;
    view.b_background = false;
    view.b_clear = true;
    view.around = {middle, size / 2};
    view.eye = middle - turn * Vec3(0, 0, away);
    view.toCamera = glm::mat4_cast(glm::inverse(turn)) * glm::translate(Mat4(1), -view.eye);
    const float shape = float(look.width) / float(look.height);
    const Mat4 seen = glm::perspectiveLH_NO(glm::radians(20.f), shape, away - size, away + size);
    // The outline depends on the perspective, so the points are first measured through the plain
    // projection, and that is then corrected.
    view.projection = Fit(BoxOf(renderers, seen * view.toCamera), look) * seen;
    // Turned with the camera but not tilted, so the light keeps its side of the picture for any
    // `turn`.
    view.light.sunFrom = FromEuler({0, 180 - look.turn, 0}) * Vec3(-0.45f, look.sun, -0.75f);
    CollectMeshes(view, {}, renderers);
    return view;
}

namespace {
struct Targets {
    Targets(int width, int height) : width(width), height(height), smooth(width, height, 4), flat(width, height) {}
    int width, height, session = Graphics::session;
    Graphics::RenderTarget smooth, flat;
};
}  // namespace

// A software driver takes longer to make render targets than to draw there. So one pair is kept, and a smaller portrait
// takes a corner of it.
static const Targets& TargetsFor(const PortraitLook& look)
{
    static std::unique_ptr<Targets> kept;
    // Either side can be too small: a kept pair of 256 by 256 is replaced for 512 by 128, and that
    // again for 256 by 256. `kept->width` stays the size made, while Use changes only the targets'
    // own.
    if (!kept || kept->session != Graphics::session || look.width > kept->width || look.height > kept->height) {
        kept.reset();  // first, so that the new ones can have its memory
        kept = std::make_unique<Targets>(look.width, look.height);
    }
    kept->smooth.Use(look.width, look.height);
    kept->flat.Use(look.width, look.height);
    return *kept;
}

static std::vector<uint8_t> Drawn(const View& view, const PortraitLook& look)
{
    const Targets& targets = TargetsFor(look);
    glClearColor(0, 0, 0, 0);
    Display::World().Draw(view, targets.smooth);
    // Pixels with samples can't be read, so they are merged into the flat target first, at the
    // same place and size.
    targets.smooth.CopyTo(targets.flat.frame, 0, 0, look.width, look.height);
    return targets.flat.Read();
}

// The driver gives the lowest row first.
static void TurnOver(std::vector<uint8_t>& pixels, int height)
{
    // Rows are swapped from both ends inwards; of five, the third stays where it is.
    const size_t row = pixels.size() / size_t(height);
    for (auto top = pixels.begin(), bottom = pixels.end() - row; top < bottom; top += row, bottom -= row)
        std::swap_ranges(top, top + row, bottom);
}

// Edges blended with the clear black hold colour times alpha: 64 at alpha 128 becomes 64 * 255 /
// 128 = 127. Rounding or bright light can exceed the alpha, hence the limit of 255. At alpha 0
// there is nothing to divide by.
static void Unmultiply(std::vector<uint8_t>& pixels)
{
    for (size_t i = 0; i < pixels.size(); i += 4)
        if (const int alpha = pixels[i + 3]; alpha > 0)
            for (size_t j = i; j < i + 3; ++j) pixels[j] = uint8_t(std::min(pixels[j] * 255 / alpha, 255));
}

Texture DrawPortrait(const Object& model, const PortraitLook& look)
{
    Texture texture;
    texture.width = look.width;
    texture.height = look.height;

    std::vector<MeshRenderer*> renderers;
    for (const Ref<MeshRenderer>& renderer : model.GetAllBelow<MeshRenderer>())
        if (renderer->mesh && !renderer->mesh->points.empty()) renderers.push_back(renderer.Get());
    // Tested in this order, a model without meshes opens no display. The texture returned here has
    // its size but no pixels.
    if (renderers.empty() || !Display::Open({.b_window = false})) return texture;

    texture.pixels = Drawn(Pose(renderers, look), look);
    TurnOver(texture.pixels, look.height);
    Unmultiply(texture.pixels);
    return texture;
}

}  // namespace engine
