/*
 * Moves and zooms an orthographic camera by touch. OnFrame picks one path a frame: two fingers go
 * to Zoom, one to Drag, none to Swing, which lives on the speed that Drag left behind. All of them
 * move the camera through MoveBy, which keeps the view in the area. timeTouch serves twice, as the
 * length of the touch and then as the age of the swing.
 */
#include "battle/view/CameraSlider.h"

#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Input.h"

namespace MyGame {

using engine::Vec2;

const engine::Class<CameraSlider> CameraSlider::listed = engine::Class<CameraSlider>("CameraSlider")
                                                             .Field("camera", &CameraSlider::camera)
                                                             .Field("maxtime", &CameraSlider::maxtime);

constexpr float slideArea = 3072;  // wide and high, around the origin

static float ScreenAspect() { return engine::Screen::Size().x / engine::Screen::Size().y; }

void CameraSlider::OnFrame()
{
    if (!GameManager::gameManager->cameraStartAniOver) return;

    const std::vector<engine::Touch>& fingers = engine::Input::Touches();
    if (fingers.size() >= 2) return Zoom(glm::distance(fingers[0].position, fingers[1].position));
    // Forgotten as soon as a finger lifts, so the next pinch does not compare itself with the last
    // one.
    fingersApart = 0;
    timeTouch += engine::FrameTime();
    if (fingers.empty())
        Swing();
    else
        Drag();
}

void CameraSlider::Drag()
{
    const engine::Touch& finger = engine::Input::Touches().front();
    if (finger.phase == engine::TouchPhase::began) {
        touchBeg = finger.position;
        // Not zero, because the end of the touch divides by it and may come in the same frame.
        timeTouch = 0.000001f;
        swing = Vec2(0);
    }
    // Pixels become units by the visible height: at size 500 on a screen 1000 high, one pixel
    // moves one unit. The minus makes the scene follow the finger.
    MoveBy(-finger.moved * 2.f * camera->orthographicSize / engine::Screen::Size().y);
    if (finger.phase != engine::TouchPhase::ended) return;

    // 300 pixels in half a second give 300 / 0.5 / 100 = 6 units a frame.
    swing = (touchBeg - finger.position) / timeTouch / 100.f;
    timeTouch = 0;
}

void CameraSlider::Swing()
{
    const float speed = glm::length(swing);
    if (speed <= 0 || timeTouch > maxtime) return;
    MoveBy(swing);
    // Shortens the swing by 10 for each second and keeps its direction: 6 becomes 5 after 0.1 s.
    // The lower limit of 0 stops it from turning round.
    swing *= std::max(0.f, speed - 10 * engine::FrameTime()) / speed;
}

void CameraSlider::Zoom(float apart)
{
    constexpr float closest = 150;
    const float before = std::exchange(fingersApart, apart);
    // The first frame of a pinch has nothing to compare with and only stores the distance.
    if (before == 0 || before == apart) return;

    const float size = camera->orthographicSize + (apart > before ? -500 : 500) * engine::FrameTime();
    // The widest view just fills the area's width: at an aspect of 2 the limit is 1536 / 2 = 768.
    camera->orthographicSize = glm::clamp(size, closest, slideArea / 2 / ScreenAspect());
    // A grown view may reach over the edge; an empty move pulls it back.
    MoveBy(Vec2(0));
}

// What it sees stays inside the area.
void CameraSlider::MoveBy(Vec2 way)
{
    // At size 500 and aspect 2 the centre may go 536 sideways and 1036 up or down. Room never
    // falls below 0, which keeps the bounds of the clamp in order.
    const Vec2 room = glm::max(slideArea / 2 - camera->orthographicSize * Vec2(ScreenAspect(), 1), Vec2(0));
    const engine::Vec3 position = camera->object->LocalPosition();
    camera->object->SetLocalPosition({glm::clamp(Vec2(position) + way, -room, room), position.z});
}

}  // namespace MyGame
