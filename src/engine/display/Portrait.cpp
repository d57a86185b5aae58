#include "engine/display/Portrait.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/display/Display.h"
#include "engine/display/WorldPainter.h"
#include "engine/drawing/Renderer.h"

namespace engine {

struct Box {
    Vec3 least{1e9f}, most{-1e9f};
    void Add(Vec3 place)
    {
        least = glm::min(least, place);
        most = glm::max(most, place);
    }
};

static Box BoxOf(const std::vector<MeshRenderer*>& renderers, const Mat4& seen)
{
    Box box;
    for (const MeshRenderer* renderer : renderers)
        for (const MeshPoint& point : renderer->mesh->points) {
            const Vec4 place = seen * renderer->object->World() * Vec4(point.place, 1);
            box.Add(Vec3(place) / place.w);
        }
    return box;
}

// Stretches what the camera sees until the figure touches the picture's edges.
static Mat4 Fit(const Box& figure, const PortraitLook& look)
{
    constexpr float margin = 0.94f;
    const Vec2 size = Vec2(figure.most - figure.least) * Vec2(look.width, look.height);
    const float wide = size.x / float(look.width), high = size.y / float(look.height);
    const float stretch = 2 * margin / std::max(wide / look.zoom, high / look.zoom);
    const Vec2 middle = Vec2(figure.least + figure.most) / 2.f;
    const float top = figure.most.y * stretch;
    const float up = look.zoom > 1 ? margin - top : -middle.y * stretch;
    return glm::translate(Mat4(1), {-middle.x * stretch, up, 0}) * glm::scale(Mat4(1), {stretch, stretch, 1});
}

static View Pose(const std::vector<MeshRenderer*>& renderers, const PortraitLook& look)
{
    const Box figure = BoxOf(renderers, Mat4(1));
    const Vec3 middle = (figure.least + figure.most) / 2.f;
    const float size = glm::length(figure.most - figure.least);

    // The figure looks along z, so that one who meets its eyes looks against it.
    const Quat turn = FromEuler({look.tilt, 180 - look.turn, 0});
    const float away = size * 4;
    View view;
    view.b_background = false;
    view.eye = middle - turn * Vec3(0, 0, away);
    view.place = glm::mat4_cast(glm::inverse(turn)) * glm::translate(Mat4(1), -view.eye);
    const float shape = float(look.width) / float(look.height);
    const Mat4 seen = glm::perspectiveLH_NO(glm::radians(20.f), shape, away - size, away + size);
    view.projection = Fit(BoxOf(renderers, seen * view.place), look) * seen;
    view.light.sunFrom = FromEuler({0, 180 - look.turn, 0}) * Vec3(-0.45f, look.sun, -0.75f);
    CollectMeshes(view, {}, renderers);
    return view;
}

Picture DrawPortrait(const Object& figure, const PortraitLook& look)
{
    Picture picture;
    picture.width = look.width;
    picture.height = look.height;

    std::vector<MeshRenderer*> renderers;
    for (const Ref<MeshRenderer>& renderer : figure.GetAllBelow<MeshRenderer>())
        if (renderer->mesh && !renderer->mesh->points.empty()) renderers.push_back(renderer.Get());
    if (renderers.empty() || !Display::Open({.b_window = false})) return picture;

    // Twice as large, then shrunk: edges come out smoother than samples alone make them.
    const Graphics::Canvas drawn(look.width * 2, look.height * 2, 4), flat(look.width * 2, look.height * 2),
        small(look.width, look.height);
    drawn.DrawHere();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    Display::World().Draw(Pose(renderers, look), drawn);
    drawn.CopyTo(flat.frame, 0, 0, flat.width, flat.height);
    flat.CopyTo(small.frame, 0, 0, small.width, small.height, true);

    picture.pixels = small.Read();
    for (size_t i = 0; i < picture.pixels.size(); i += 4)
        if (const int alpha = picture.pixels[i + 3]; alpha > 0)
            for (size_t j = i; j < i + 3; ++j)
                picture.pixels[j] = uint8_t(std::min(picture.pixels[j] * 255 / alpha, 255));
    return picture;
}

}  // namespace engine
