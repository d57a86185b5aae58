#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// What the next step of an owned role costs, and whether the player can pay for it. The prices themselves stand in
// rules/Roles.h.
class CharacterUpgradeManager : public engine::Component {
public:
    static engine::Ref<CharacterUpgradeManager> me;

    bool IsBreakthroughLevel(int level, int _chKey) const;  // at this level the role has to break through first
    bool CanBreakthroughCharacter(int _chKey) const;        // it is due, and there are stones and chips for it

    // Of the breakthrough at this level.
    int _BreakthNeedTuPoShi(int currentLevel) const;  // stones
    int _BreakthNeedChip(int currentLevel) const;     // star chips

    // Of the next level.
    int GetNextLevelNeedChip(int _chKey) const;
    int GetNextLevelNeedEXP(int _chKey) const;  // gold

private:
    void OnCreated() override { me = *this; }
    bool HasEnoughResourcesForBreakthrough(int _chKey, int currentLevel) const;

    static const engine::Class<CharacterUpgradeManager> listed;
};

}  // namespace MyGame
