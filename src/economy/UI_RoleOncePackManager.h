#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Offers packs that can be bought once for a role.
class UI_RoleOncePackManager : public engine::Component {
public:
    static engine::Callback<int> Ac_CallRolePackPop;  // those of this role
};

}  // namespace MyGame
