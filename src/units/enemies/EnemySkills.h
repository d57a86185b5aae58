#pragma once

namespace MyGame {

class EnemyAI;
struct PassiveSkillDataClass;

// What the skills of enemies do, and when. `_typeID` of a line of DataEnemySkill is its type.
struct EnemySkill {
    // An enemy has any number of halos and of those that always hold, and one of each other kind.
    enum class Kind { halo, charged, wounded, dying, always };

    static constexpr int callsEnemies = 13;  // charges for `_float` seconds, all others for `_int`

    int type;
    Kind kind;
    void (*apply)(EnemyAI& enemy, const PassiveSkillDataClass& row);
    const char* effect = nullptr;  // shown around the bearer of a halo

    static const EnemySkill* Find(int type);  // none: it does nothing
};

}  // namespace MyGame
