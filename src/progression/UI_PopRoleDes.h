#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Describes a role. Opened by LobbyManager.
class UI_PopRoleDes : public engine::Component {
public:
    void CallMe(int _tankLine);
};

}  // namespace MyGame
