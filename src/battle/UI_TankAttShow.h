#pragma once
#include "engine/core/Component.h"

namespace engine {
class Button;
}

namespace MyGame {

class TankAI;
struct TankDataClass;

// What one role can do: its values, its skill, its talents.
class UI_TankAttShow : public engine::Component {
public:
    void SetShowTankAtt_Battle(const TankDataClass& tankData, const engine::Ref<TankAI>& tankAI);

    engine::Ref<engine::Button> btnChangeRole;  // another role instead; the field writes its price on it
};

}  // namespace MyGame
