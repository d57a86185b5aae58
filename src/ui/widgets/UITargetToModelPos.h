#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Places a widget over a figure when it starts. It does not follow.
class UITargetToModelPos : public engine::Component {
public:
    void SetMe();
    void SetToTarget(engine::Object& model);  // over another one

private:
    engine::Ref<engine::Object> targetModel;
    engine::Ref<engine::Camera> target3DCamera;
    engine::Ref<engine::Object> targetCanvas;  // the area that the widget lies in

    void OnStarted() override { SetMe(); }

    static const engine::Class<UITargetToModelPos> listed;
};

}  // namespace MyGame
