/*
 * Switches the camera between a far and a near place by pinching, and lets single swipes shift it
 * while it is near. OnFrame tracks the fingers and calls Zoom or Slide, and both leave the motion
 * to tweens. zoomOver remembers which place is current, and moving marks a touch that has had its
 * effect.
 */
#include "battle/view/CameraZoomControl.h"

#include "battle/GameManager.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Input.h"

namespace MyGame {

using engine::Tween;

const engine::Class<CameraZoomControl> CameraZoomControl::listed =
    engine::Class<CameraZoomControl>("CameraZoomControl")
        .Field("slidingDistance", &CameraZoomControl::slidingDistance)
        .Field("_moveDownX", &CameraZoomControl::_moveDownX)
        .Field("_moveUpX", &CameraZoomControl::_moveUpX)
        .Field("_moveRightZ", &CameraZoomControl::_moveRightZ)
        .Field("_moveLeftZ", &CameraZoomControl::_moveLeftZ);

void CameraZoomControl::OnFrame()
{
    if (!GameManager::gameManager->cameraStartAniOver) return;

    const std::vector<engine::Touch>& fingers = engine::Input::Touches();
    const float before =
        std::exchange(fingersApart, fingers.size() >= 2 ? glm::distance(fingers[0].position, fingers[1].position) : 0);
    if (fingers.size() >= 2) {
        // Keeps the finger that remains after a pinch from sliding the camera; only a new touch
        // clears it.
        moving = true;
        if (before > 0 && before != fingersApart) Zoom(fingersApart > before);
        return;
    }
    if (fingers.empty()) return;

    if (fingers[0].phase == engine::TouchPhase::began) {
        touchFirst = fingers[0].position;
        moving = false;
    }
    const engine::Vec2 swipe = fingers[0].position - touchFirst;
    // One slide for each touch, as Slide sets moving.
    if (zoomOver && !moving && glm::length(swipe) > slidingDistance) Slide(swipe);
}

void CameraZoomControl::Zoom(bool b_in)
{
    // A pinch that goes on in the same direction ends here, so the tween is not restarted every
    // frame.
    if (std::exchange(zoomOver, b_in) == b_in) return;
    // With a start height of 20 the step is 3, and zooming in goes 6 units along the view.
    const float step = 0.15f * startV3.y;
    const engine::Vec3 ahead = object->LocalRotation() * engine::Vec3(0, 0, 1);
    // A slide still under way would pull against the new motion.
    Tween::StopAll(*object);
    Tween::MoveLocal(*object, b_in ? startV3 + 2 * step * ahead : startV3, 0.5f);
}

void CameraZoomControl::Slide(engine::Vec2 swipe)
{
    constexpr float unitsPerScreen = 50;
    moving = true;
    // A swipe over half the screen width is worth 25 units.
    const engine::Vec2 way = unitsPerScreen * swipe / engine::Screen::Size();
    const engine::Vec3 now = object->LocalPosition();
    // The longer direction wins and the other is ignored. Each target is held between its two
    // ends, where _moveDownX and _moveRightZ are the lower ones.
    if (std::abs(swipe.y) > std::abs(swipe.x))
        Tween::MoveLocal(*object, engine::Axis::x, glm::clamp(now.x - way.y, _moveDownX, _moveUpX), 0.5f);
    else
        Tween::MoveLocal(*object, engine::Axis::z, glm::clamp(now.z + way.x, _moveRightZ, _moveLeftZ), 0.25f);
}

}  // namespace MyGame
