#pragma once
#include "engine/core/Component.h"
#include "units/BodyBox.h"

namespace MyGame {

// The ring that shows how far a role reaches. It knows who stands in it.
class RangeMesh : public engine::Component {
public:
    bool lockEnter = false;  // nobody new counts
    BodyBoxes saveTankList;
    void ResetAllColor();  // it closes

private:
    void OnStarted() override;
    void OnEnter(engine::Collider& other) override;
    void OnLeave(engine::Collider& other) override;

    static const engine::Class<RangeMesh> listed;
};

}  // namespace MyGame
