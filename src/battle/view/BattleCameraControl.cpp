/*
 * Turns a sideways drag into small camera steps along the local z axis. OnFrame measures the
 * finger's way since the last step and, once it is long enough, calls Move and starts measuring
 * anew. SetDragging tells the canvas and the scene manager when a drag runs and when it is over.
 * Outside a battle the measurement is dropped.
 */
#include "battle/view/BattleCameraControl.h"

#include "battle/IdleModeManager.h"
#include "battle/view/ScencePlanManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<BattleCameraControl> BattleCameraControl::listed =
    engine::Class<BattleCameraControl>("BattleCameraControl")
        .Field("_max_lef", &BattleCameraControl::_max_lef)
        .Field("_max_right", &BattleCameraControl::_max_right)
        .Field("_moveSpeed", &BattleCameraControl::_moveSpeed)
        .Field("smoothSpeed", &BattleCameraControl::smoothSpeed)
        .Field("canvas_Trend", &BattleCameraControl::canvas_Trend)
        .Field("scencePlanManager", &BattleCameraControl::scencePlanManager);

void BattleCameraControl::OnFrame()
{
    if (!UIManager::b_saveFlipIsPortrait) return;
    if (!IdleModeManager::b_inBattle) {
        fingerBeginX.reset();
        canvas_Trend->SetEnabled(false);
        return;
    }
    if (UIManager::b_TouchUI()) return;

    // A fortieth of the screen width: 25 pixels on a screen 1000 wide.
    const float fingerActionSensitivity = 0.025f * engine::Screen::Size().x;
    const float fingerCurrentX = engine::Input::Position().x;
    if (engine::Input::IsPressed()) fingerBeginX = fingerCurrentX;
    // Without a remembered start the way is zero, so a finger that was not pressed down here moves
    // nothing.
    const float fingerSegmentX = fingerCurrentX - fingerBeginX.value_or(fingerCurrentX);
    if (std::abs(fingerSegmentX) > fingerActionSensitivity) {
        SetDragging(true);
        Move(fingerSegmentX > 0 ? 1 : -1);
        // The next step is measured from here, so a resting finger stops the camera and a turn
        // back works at once.
        fingerBeginX = fingerCurrentX;
    }
    if (!engine::Input::IsReleased()) return;
    fingerBeginX.reset();
    SetDragging(false);
}

void BattleCameraControl::Move(float direction)
{
    engine::Vec3 position = object->LocalPosition();
    // The right end is the smaller number and so the lower bound; a finger going right raises z
    // towards the left end.
    const float goal = glm::clamp(position.z + direction * _moveSpeed, _max_right, _max_lef);
    // Only part of the step is taken in a frame: with a speed of 5 and a frame of 0.02 s it is a
    // tenth. The limit of 1 keeps a long frame from overshooting the goal.
    position.z = glm::mix(position.z, goal, std::min(1.f, smoothSpeed * engine::FrameTime()));
    object->SetLocalPosition(position);
}

void BattleCameraControl::SetDragging(bool b_dragging)
{
    canvas_Trend->SetEnabled(!b_dragging);
    scencePlanManager->b_moveCamera = b_dragging;
}

}  // namespace MyGame
