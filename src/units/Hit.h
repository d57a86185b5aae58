#pragma once
#include "engine/core/Ref.h"

namespace MyGame {

class TankAI;

// Only chooses how the number of a hit looks.
enum class HitType { normal, crit, skill };

// What reaches an enemy, after its armour.
struct Hit {
    float damage = 0;
    HitType type = HitType::normal;
    engine::Ref<TankAI> by;       // gets the kill and breaks block shields; may be none
    int chKey = -1;               // the role that is credited with the damage; -1: that of `by`, or nobody
    bool b_silent = false;        // shows no number
    bool b_throughBlock = false;  // a block shield doesn't swallow it
};

}  // namespace MyGame
