#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "content/BattlePool.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/World.h"

namespace MyGame {

class EnemyAI;
class TankAI;

// What comes of a fight, in numbers that a player could count or feel. It only looks on. Seconds are real ones.
class FightNotes {
public:
    int enemyLine = 0;              // the kind that is told apart from the others
    bool b_watchesEffects = false;  // which takes time

    static constexpr float interval = 1 / 15.f;  // seconds between two looks
    void Observe();
    void LookAway();  // what has been done to anybody since the last look does not count

    // A line for each topic: "role: attack power 26.6, range 17". What never came to pass is missing.
    std::string Tell() const;

private:
    struct Unit {
        float hp = 0;
        bool b_there = false;
    };
    struct Mean {
        double sum = 0, seconds = 0;
    };
    struct Topic {
        engine::OrderedMap<std::string, Mean> means;
        engine::OrderedMap<std::string, double> sums;

        void Average(const char* what, float value);
        void Last(const char* what, bool b_lasts);
    };
    Topic role, partner, it, enemies, base, shown, effects;
    std::map<int, Unit> units;  // by the id of their object
    bool b_readsBars = true;

    std::vector<engine::Ref<TankAI>> roles;  // also those that have fallen

    // The numbers and words that float over the units.
    engine::Ref<engine::Object> texts = engine::World::Find("textAniBox");
    engine::Ref<engine::ObjectPool> pool = BattlePool();
    int lastText = 0;
    std::set<int> seenEffects;  // at the last look

    void Look(const TankAI& role);
    void Look(EnemyAI& enemy);
    void Follow(const engine::Thing& unit, float hp, bool b_there, Topic& topic);
    void LookAtBars();
    void ReadTexts();
    void WatchEffects();
};

}  // namespace MyGame
