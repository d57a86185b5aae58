#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The result of a battle and the way back to the lobby.
class UI_Victory : public engine::Component {
public:
    void CallMe();
    void LockLookADBtn(bool b_active);  // the reward was doubled, or can be
};

}  // namespace MyGame
