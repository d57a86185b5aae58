/*
 * Rolls a skill's chance in thousandths, shifted by what earlier misses and successes left behind;
 * HowOften runs the same bookkeeping on a luck of its own to get the average.
 */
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

float SkillChance::HowOften() const
{
    // A negative value would hold notYet at 1, and the loop would not end.
    if (Thousandths() <= 0) return 0;

    SkillLuck luck;
    luck.Note(*this, true);
    float attacks = 0;  // from one skill to the next
    for (float notYet = 1; notYet > 0.001f; luck.Note(*this, false)) {
        attacks += notYet;
        notYet *= std::clamp(1 - float(Thousandths() + luck.missed + 1) / 1000, 0.f, 1.f);
    }
    return 1 / (attacks * float(std::max(skills, 1)));
}

bool SkillLuck::Try(const SkillChance& chance)
{
    const bool b_comes = engine::RandomInt(0, 1000) <= chance.Thousandths() + missed;
    Note(chance, b_comes);
    return b_comes;
}

void SkillLuck::Note(const SkillChance& chance, bool b_came)
{
    // Below 0.5 a success is paid for: 72 leaves -72, which cancels the next chance; a miss then
    // brings 72 + 72.
    if (b_came)
        missed = chance.chance < 0.5f ? -chance.Thousandths() : 0;
    else
        missed = std::max(missed, 0) + chance.Thousandths();
}

}  // namespace MyGame
