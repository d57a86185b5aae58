#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Slides a camera without perspective over a square area, with a swing after the finger has left; two fingers zoom.
// It waits for GameManager::cameraStartAniOver.
class CameraSlider : public engine::Component {
private:
    engine::Ref<engine::Camera> camera;
    float maxtime = 3;  // game seconds that a swing may last

    engine::Vec2 touchBeg{0};  // where the finger went down
    float timeTouch = 0;       // game seconds since it went down, or left
    engine::Vec2 swing{0};     // units a frame
    float fingersApart = 0;    // in the last frame; 0 without two

    void OnFrame() override;
    void Drag();
    void Swing();
    void Zoom(float apart);
    void MoveBy(engine::Vec2 way);

    static const engine::Class<CameraSlider> listed;
};

}  // namespace MyGame
