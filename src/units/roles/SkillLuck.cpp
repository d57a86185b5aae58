#include "units/roles/SkillLuck.h"

#include <algorithm>

#include "engine/core/Random.h"

namespace MyGame {

int SkillChance::Thousandths() const
{
    int base = 300;
    if (together > 0.3f && (together < 0.5f || skills >= 2)) base += int((together - 0.3f) * 1000);
    return int(base * (1 + together + _upTriSkillPer) * (chance + _addTriSkillPer));
}

bool SkillLuck::Try(const SkillChance& chance)
{
    const int thousandths = chance.Thousandths();
    if (engine::RandomInt(0, 1000) > thousandths + missed) {
        missed = std::max(missed, 0) + thousandths;
        return false;
    }
    missed = chance.chance < 0.5f ? -thousandths : 0;
    return true;
}

}  // namespace MyGame
