#pragma once
#include <functional>
#include <string>
#include <vector>

#include "app/BattleRecord.h"
#include "balancing/Accounts.h"

namespace balancing {

using AccountWork = std::function<void(Account& account, const Tables& tables)>;

// Starts the game for a new player, only to hand over the account and the tables.
void WithNewAccount(const AccountWork& use);

struct Trial {
    int layer = 0;
    uint64_t seed = 1;
};

struct Outcome {
    Trial trial;
    std::vector<int> team;
    float strength = 0;  // of the team
    MyGame::BattleStatistics statistics;
};

bool IsWon(const Outcome& outcome);
std::string AsJson(const Outcome& outcome);
void PrintLayer(int layer, const std::vector<Outcome>& outcomes);  // of those fought there

// Whole battles in the real game. Each runs in a process of its own, since a process has only one world.
struct Trials {
    std::function<void(Account& account, const Tables& tables, const Trial& trial)> prepare;  // a new player's account
    std::string way;                                                                          // as `fight` takes it
    bool b_picksCount = true;  // false: battle levels and talent picks have no effect
    bool b_printWaves = false;
    float hp = 1;  // as if the `hp` of the layer were so many times as large
    size_t processes = 3;

    // In their order; a failed one is told and left out.
    std::vector<Outcome> Fight(const std::vector<Trial>& trials) const;

private:
    Outcome FightHere(Trial trial) const;
};

}  // namespace balancing
