#pragma once

namespace MyGame {

class TankAI;

// An effect of a skill, as strong as the role makes it. What the numbers mean depends on the mode.
struct Passive {
    float value = 0;
    int count = 0;
    float duration = 0;  // real seconds; 99 is for good
};

// What the effects of skills do to the role that uses them and to its shots. `_typeID` of an effect's row is its
// mode.
struct PassiveMode {
    int id;
    const char* name;
    void (*apply)(TankAI& role, const Passive& effect);

    static const PassiveMode* Find(int id);  // none: it does nothing
};

}  // namespace MyGame
