/*
 * Works out a talent's stars from its chips, and what its levels cost in experience and gold.
 * Chips are kept as a total, so the star is found anew by paying for one step after another.
 * OneMoreTalent uses this to tell whether a further copy still counts as a chip.
 */
#include "rules/Talents.h"

#include <algorithm>
#include <iterator>

#include "engine/text/Numbers.h"
#include "rules/Cells.h"

namespace MyGame::Rules {

// By quality 0 to 4; whatever lies above is as dear as 4.
static int Dearness(int quality) { return quality < 0 ? 4 : std::min(quality, 4); }

int _TalentStarNeedChip(int star, int quality)
{
    if (star < 2) return 0;
    const int first = quality >= 4 ? 1 : quality == 3 ? 2 : 4;
    // Each star costs twice the one before: at quality 3, stars 2 to 5 take 2, 4, 8 and 16 chips.
    return first << (std::min(star, _maxTalentStar) - 2);
}

int _ChipToTalentStar(int chips, int quality)
{
    int star = 1;
    // 7 chips at quality 3 pay 2 and then 4; the 1 left is short of 8, which makes star 3.
    while (star < _maxTalentStar && chips >= _TalentStarNeedChip(star + 1, quality)) {
        star++;
        chips -= _TalentStarNeedChip(star, quality);
    }
    return star;
}

bool IsFullTalent(int chips, int quality) { return _ChipToTalentStar(chips, quality) >= _maxTalentStar; }

TalentCopy OneMoreTalent(int quality, bool b_owned, int chips)
{
    if (!b_owned) return {.b_new = true};
    if (IsFullTalent(chips, quality)) return {.experience = BreakTalentGetEXP(quality)};
    return {.chips = 1};
}

int BreakTalentGetEXP(int quality)
{
    constexpr int experience[] = {20, 35, 50, 300, 1800};
    return quality >= 0 && quality < int(std::size(experience)) ? experience[quality] : 0;
}

float GetTalentTuPoAtt(std::string_view tupoAtts, int level)
{
    const auto gains = Pieces(tupoAtts);
    const size_t band = std::clamp(level, 0, _maxTalentLevel) / 5;
    float gain = 0;
    // A cell with fewer than five numbers gives 0; level 12 falls into band 2 and reads the third
    // number.
    if (gains.size() > _maxTalentLevel / 5) engine::ReadNumber(gains[band], gain);
    return gain;
}

int LevelUpTalentNeedEXP(int _targetLevel, int quality)
{
    // Only levels 5, 10, 15 and 20 take experience; level 10 at quality 3 costs 1000.
    if (_targetLevel % 5 != 0 || _targetLevel < 5 || _targetLevel > _maxTalentLevel || quality < 0 || quality > 4)
        return 0;
    constexpr int experience[][4] = {{50, 250, 1600, 7100}, {200, 1000, 6900, 23400}, {500, 2500, 16000, 48500}};
    return experience[std::max(quality - 2, 0)][_targetLevel / 5 - 1];
}

// Each level costs what all levels up to it cost together.
int LevelUpTalentNeedGold(int _targetLevel, int quality)
{
    constexpr int gold[][4] = {{1000, 3000, 6000, 8000},
                               {2000, 4000, 7000, 10000},
                               {5000, 10000, 20000, 30000},
                               {10000, 30000, 50000, 70000},
                               {30000, 90000, 150000, 200000}};
    int sum = 0;
    // Level 7 at quality 0 sums four levels at 1000 and two at 3000, 10000 in all.
    for (int level = 2; level <= _targetLevel; level++) sum += gold[Dearness(quality)][std::min((level - 1) / 5, 3)];
    return sum;
}

}  // namespace MyGame::Rules
