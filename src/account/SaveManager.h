#pragma once
#include "data/GameTables.h"
#include "engine/core/Component.h"

namespace MyGame {

// The player's account in memory, and the tables of the game. Made after the login; the return to the login
// destroys it.
class SaveManager : public engine::Component, public GameTables {
public:
    static engine::Ref<SaveManager> me;  // empty outside a login

    // ---- the battle being played
    bool inBattle = false;

private:
    void OnCreated() override;
    engine::Routine AwakeSet();
};

}  // namespace MyGame
