#pragma once
#include "backend/LocalBackend.h"
#include "battle/battle_fixture.h"
#include "battle/fights/FightNotes.h"

namespace MyGame {

// A battle has begun, and its first wave has fallen. From there a test fights on, in a process for each fight. All
// answer what came of it.
class Arena : public WholeBattle {
public:
    Arena();
    void BeginAnew() const;  // on the chosen stage

    using Act = std::function<void(TankAI&)>;

    // A role against enemies who stay where they are. They go through all that a talent may ask for, one after the
    // other, and each time one of them is close to its end. What is done in the middle goes unseen.
    std::string Train(int role, const Act& before = {}, const Act& inTheMiddle = {}) const;

    // On a road with weak and armoured enemies and a boss, and with a plain partner who holds them up.
    std::string FightAtRoad(int role, const Act& before = {}, const Act& inTheMiddle = {}) const;

    // Three of a kind, or one boss, with followers, against three plain roles. Whoever is left of them falls in the
    // end.
    std::string FightAgainst(int enemy) const;

private:
    static constexpr int plainRole = 8;  // without skills, traits and talents
    const std::vector<engine::Ref<MapCube>> ground;
    const FightNotes nothingYet;
    SaveManager& save = *SaveManager::me;

    // Fights must not write into one account.
    struct DeafBackend : Backend::LocalBackend {
        using LocalBackend::LocalBackend;
        void RunCloudFunction(engine::CloudCall, engine::BackendAnswer<engine::Json>) override {}
    };
    DeafBackend deaf{{folder / "nowhere", ServerDataText(), 7}};

    struct Group {
        int enemy = 1;
        int count = 1;
        float delay = 0;  // seconds
        float hpUp = 0;
        float gap = 3;  // game seconds between two of them
    };
    void Send(const std::vector<Group>& groups, int followers) const;
    TankAI& Place(int role, int partnerSlot) const;
};

}  // namespace MyGame
