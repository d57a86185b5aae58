#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// On the camera: two fingers zoom in one step and out again; while it is zoomed in, a swipe moves it.
// It waits for GameManager::cameraStartAniOver.
class CameraZoomControl : public engine::Component {
private:
    float slidingDistance = 80;                                           // canvas units; less is no swipe
    float _moveDownX = 0, _moveUpX = 0, _moveRightZ = 0, _moveLeftZ = 0;  // how far it may go, lowest and highest

    engine::Vec3 startV3{0};
    bool zoomOver = false;       // zoomed in
    float fingersApart = 0;      // in the last frame; 0 without two
    engine::Vec2 touchFirst{0};  // where the finger went down
    bool moving = false;         // this finger has swiped already

    void OnStarted() override { startV3 = object->LocalPosition(); }
    void OnFrame() override;
    void Zoom(bool b_in);
    void Slide(engine::Vec2 swipe);

    static const engine::Class<CameraZoomControl> listed;
};

}  // namespace MyGame
