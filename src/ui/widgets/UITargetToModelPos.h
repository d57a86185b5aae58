#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Places a widget over a model when it starts. Only in the portrait layout does it follow.
class UITargetToModelPos : public engine::Component {
public:
    void SetMe();
    void SetToTarget(engine::Object& model);  // over another one, and there it stays

private:
    ObjectRef targetModel;
    engine::Ref<engine::Camera> target3DCamera;
    ObjectRef targetCanvas;  // the area that the widget lies in
    bool b_lockUpdate = false;

    void OnStarted() override;
    void OnFrame() override;
    void PlaceOver(const engine::Object& model);

    static const engine::Class<UITargetToModelPos> listed;
};

}  // namespace MyGame
