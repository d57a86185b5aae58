#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The lobby. Whoever needs to know whether the game is there asks for `me`.
class LobbyManager : public engine::Component {
public:
    static engine::Ref<LobbyManager> me;

    void CallMP_PopRoleDesSet(int _tankLine);  // describes a role
};

}  // namespace MyGame
