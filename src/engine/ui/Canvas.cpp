#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/drawing/ActiveList.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Walk.h"

namespace engine {

const Class<Canvas> Canvas::listed =
    Class<Canvas>("Canvas").Field("order", &Canvas::order).Optional("camera", &Canvas::camera);

static Ref<Canvas> CanvasAbove(const Canvas& canvas)
{
    const Ref<Object> parent = canvas.object->Parent();
    return parent ? parent->GetInParents<Canvas>() : nullptr;
}

void Canvas::OnSwitchedOn()
{
    ActiveList<Canvas>::Add(*this);
    FitToScreen();
}

void Canvas::OnSwitchedOff() { ActiveList<Canvas>::Remove(*this); }

void Canvas::FitToScreen()
{
    if (CanvasAbove(*this)) return;
    object->SetRect({.sizeDelta = Screen::Size()});
    object->SetPosition({0, 0, 0});
}

Vec2 LocalPoint(const Object& rectangle, Vec2 screenPoint)
{
    const glm::mat2 sides(rectangle.World());
    if (std::abs(glm::determinant(sides)) < 1e-12f) return Vec2(0);  // a scale of 0 has no inside
    return glm::inverse(sides) * (screenPoint - Vec2(rectangle.Position()));
}

Vec2 CentreOnScreen(const Object& rectangle)
{
    const Vec4 box = BoxOf(rectangle);
    return {(box[0] + box[2]) / 2, (box[1] + box[3]) / 2};
}

bool IsOnScreen(const Object& rectangle)
{
    Around around;
    if (!rectangle.IsActive() || !FindAround(rectangle, around)) return false;

    const Vec2 half = Screen::Size() / 2.f;
    const Vec4 box = BoxOf(rectangle);
    return around.alpha > 0.01f && Overlap(box, {-half, half}) && (!around.b_clipped || Overlap(box, around.clip));
}

// ---- the order in which canvases lie on one another

static int DepthOf(const Object& object) { return object.Parent() ? DepthOf(*object.Parent()) + 1 : 0; }

// In the order of a walk through the tree.
static bool IsEarlier(const Object& a, const Object& b)
{
    if (a.IsBelow(b)) return false;
    if (b.IsBelow(a)) return true;
    if (a.Parent() == b.Parent()) return a.SiblingIndex() < b.SiblingIndex();
    return DepthOf(a) > DepthOf(b) ? IsEarlier(*a.Parent(), b) : IsEarlier(a, *b.Parent());
}

// One that is drawn by itself rather than in its place below another.
static bool StandsAlone(const Canvas& canvas) { return canvas.order != 0 || !CanvasAbove(canvas); }

static Ref<Camera> CameraOf(const Canvas& canvas)
{
    if (canvas.camera) return canvas.camera;
    const Ref<Canvas> above = CanvasAbove(canvas);
    return above ? CameraOf(*above) : nullptr;
}

std::vector<const Canvas*> CanvasesOf(const Camera* camera)
{
    std::vector<const Canvas*> found;
    found.reserve(ActiveList<Canvas>::all.size());
    for (const Canvas* canvas : ActiveList<Canvas>::all)
        if (canvas->IsRunning() && StandsAlone(*canvas) && CameraOf(*canvas).Get() == camera) found.push_back(canvas);
    std::ranges::sort(found, [](const Canvas* a, const Canvas* b) {
        return a->order != b->order ? a->order < b->order : IsEarlier(*a->object, *b->object);
    });
    return found;
}

std::vector<const Canvas*> AllCanvases()
{
    std::vector<const Camera*> cameras;
    for (const Canvas* canvas : ActiveList<Canvas>::all)
        if (const Camera* camera = CameraOf(*canvas).Get(); camera && camera->IsRunning())
            if (std::ranges::find(cameras, camera) == cameras.end()) cameras.push_back(camera);
    std::ranges::stable_sort(cameras, {}, &Camera::order);
    cameras.push_back(nullptr);

    std::vector<const Canvas*> all;
    for (const Camera* camera : cameras)
        for (const Canvas* canvas : CanvasesOf(camera)) all.push_back(canvas);
    return all;
}

void FitCanvases()
{
    static Vec2 fitted{0};
    if (std::exchange(fitted, Screen::Size()) == Screen::Size()) return;
    for (Canvas* canvas : ActiveList<Canvas>::all) canvas->FitToScreen();
}

}  // namespace engine
