#pragma once
#include <map>
#include <string>
#include <vector>

#include "units/enemies/EnemyAI.h"

namespace MyGame {

// How a battle went. Seconds are real ones.
struct BattleStatistics {
    int waves = 0;  // fought to their end
    float baseHp = 0;
    double seconds = 0;
    double gapSeconds = 0;                    // in stretches of more than 5 with nothing to do
    std::map<int, float> damageShares;        // by role
    std::map<std::string, float> baseDamage;  // by the name of the group
    std::map<int, float> waveDamage;          // the same by wave
    std::map<int, double> bossSeconds;        // by wave: how long its boss lived, if it fell
    std::map<int, double> bossUnhurtSeconds;  // by wave: until its boss was first hurt
    std::map<std::string, int> lateActions;   // by kind, from the second boss on
    double secondsOfLastHalf = 0;             // in which the last half of the base's losses fell
};

// Takes notes while a script fights. It only looks on, at least once a second.
class BattleRecord {
public:
    void Observe();
    void NoteAction(const std::string& kind);  // "merge", "level" ...

    bool IsEmpty() const { return fought.empty(); }
    BattleStatistics Statistics() const;
    void Print() const;
    void PrintWaves() const;

private:
    // What a wave left behind. Those of the last one are still moving.
    struct Wave {
        int wave = 0;
        double seconds = 0;  // since the battle began
        float baseHp = 0;
        int points = 0, most = 0;  // unspent, at the end and at most
        int roles = 0;
        int actions = 0;
        double gapSeconds = 0;  // of the gaps that ended in it
    };

    struct Boss {
        engine::Ref<EnemyAI> enemy;
        BodyBox life;  // enemies are used again, their boxes are not
        int wave = 0;
        double came = 0;
    };

    struct Loss {
        double second = 0;  // since the battle began
        float hp = 0;
    };

    std::vector<Wave> fought;
    std::vector<Loss> losses;
    std::vector<Boss> bosses;
    BattleStatistics statistics;
    double began = 0;
    double lastAction = 0;

    void NoteLap(const EnemyAI& enemy);
    void FollowBosses();
    double SecondsOfLastHalf() const;
    static double AsGap(double pause);
};

}  // namespace MyGame
