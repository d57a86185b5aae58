#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The rewards for layers. Opened by LobbyManager.
class UI_ListReward : public engine::Component {
public:
    void CallMe();
};

}  // namespace MyGame
