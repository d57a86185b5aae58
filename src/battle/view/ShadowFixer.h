#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Keeps a shadow flat on the ground, whatever the model above it does.
class ShadowFixer : public engine::Component {
private:
    void OnLate() override { object->SetEuler({90, 0, 0}); }

    static const engine::Class<ShadowFixer> listed;
};

}  // namespace MyGame
