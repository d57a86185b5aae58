#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Swaps two pictures when the toggle beside it changes.
class ToggleFix : public engine::Component {
public:
    void ToggleAction();

private:
    engine::Ref<engine::Object> obj_ON;
    engine::Ref<engine::Object> obj_OFF;

    static const engine::Class<ToggleFix> listed;
};

}  // namespace MyGame
