/*
 * Turns a camera's object and fields into matrices, screen points and rays, and finds the main
 * camera. HalfView ties these together: ToScreen, RayThrough and the orthographic projection all
 * scale by it, so they agree on what the screen shows. Cameras and hooks enter their ActiveList
 * when switched on and leave it when switched off, and Main searches that list. The rules for
 * LayerMask at the end turn layer names into bits.
 */
#include "engine/drawing/Camera.h"

#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/ActiveList.h"
#include "engine/drawing/Screen.h"

namespace engine {

const Class<Camera> Camera::listed = Class<Camera>("Camera")
                                         .Field("fieldOfView", &Camera::fieldOfView)
                                         .Field("orthographicSize", &Camera::orthographicSize)
                                         .Field("order", &Camera::order)
                                         .Field("layers", &Camera::layers)
                                         .Field("background", &Camera::b_background)
                                         .Field("nearest", &Camera::nearest)
                                         .Field("farthest", &Camera::farthest);

// The tag wins over the order in the list, so it takes two passes. Condemned cameras are passed
// over in both, and the result is null if no other is on.
Ref<Camera> Camera::Main()
{
    static const Name mainTag = "MainCamera";
    const auto& all = ActiveList<Camera>::all;
    for (Camera* camera : all)
        if (camera->object->tag == mainTag && !camera->IsCondemned()) return *camera;
    for (Camera* camera : all)
        if (!camera->IsCondemned()) return *camera;
    return nullptr;
}

// Half of what the camera sees one unit ahead; without perspective, at any distance.
static Vec2 HalfView(const Camera& camera)
{
    // A fieldOfView of 60 gives tan(30°), about 0.58; on a screen of 1600 by 900 the width is then
    // about 1.03.
    const float high =
        camera.orthographicSize > 0 ? camera.orthographicSize : std::tan(glm::radians(camera.fieldOfView) / 2);
    const Vec2 screen = Screen::Size();
    return {high * screen.x / screen.y, high};
}

Vec3 Camera::ToScreen(Vec3 worldPoint) const
{
    const glm::mat3 axes(object->World());
    const Vec3 scale{glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])};
    // A vector times a matrix takes the dot product with each axis. Dividing by the axes' lengths
    // leaves distances in world units, so the object's scale has no influence.
    const Vec3 seen = (worldPoint - object->Position()) * axes / scale;
    // The absolute value keeps points behind the camera from being mirrored, and the lower limit
    // prevents a division by zero.
    const float away = orthographicSize > 0 ? 1 : std::max(std::abs(seen.z), 1e-4f);
    // The middle of the screen is 0, 0. With a half view of 1 and a height of 900, a point 2 ahead
    // and 1 up lands at y = 225.
    return Vec3(Vec2(seen) / away / HalfView(*this) * Screen::Size() / 2.f, seen.z);
}

// The way back from ToScreen. Without perspective the origin moves and the direction stays; with
// it, all rays start at the camera.
Ray Camera::RayThrough(Vec2 screenPoint) const
{
    const Vec2 ahead = screenPoint / (Screen::Size() / 2.f) * HalfView(*this);
    if (orthographicSize > 0) return {object->Position() + object->Rotation() * Vec3(ahead, 0), object->Forward()};
    return {object->Position(), object->Rotation() * glm::normalize(Vec3(ahead, 1))};
}

// Moves the world first and then turns it back, leaving out the object's scale, as ToScreen does.
Mat4 Camera::View() const
{
    return glm::mat4_cast(glm::inverse(object->Rotation())) * glm::translate(Mat4(1), -object->Position());
}

Mat4 Camera::Projection() const
{
    const Vec2 half = HalfView(*this);
    if (orthographicSize > 0) return glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, nearest, farthest);

    const Vec2 screen = Screen::Size();
    return glm::perspectiveLH_NO(glm::radians(fieldOfView), screen.x / screen.y, nearest, farthest);
}

void Camera::OnSwitchedOn() { ActiveList<Camera>::Add(*this); }
void Camera::OnSwitchedOff() { ActiveList<Camera>::Remove(*this); }

void CameraHook::OnSwitchedOn() { ActiveList<CameraHook>::Add(*this); }
void CameraHook::OnSwitchedOff() { ActiveList<CameraHook>::Remove(*this); }

bool FieldRules<LayerMask>::Read(LayerMask& field, std::string_view text, Binder&)
{
    // The names replace the default of all layers, so an empty text gives a mask that draws
    // nothing.
    field.bits = 0;
    while (!(text = Trimmed(text)).empty()) {
        // The last name has no space after it; the minimum then turns the failed search into the
        // length of the text.
        const size_t end = std::min(text.find(' '), text.size());
        const int layer = Layers::ByName(text.substr(0, end));
        // An unknown name ends the reading, and the bits of the names before it stay set.
        if (layer < 0) return false;
        field.bits |= 1u << layer;
        text.remove_prefix(end);
    }
    return true;
}

std::string FieldRules<LayerMask>::Print(const LayerMask& field, std::string_view) { return PrintNumber(field.bits); }

}  // namespace engine
