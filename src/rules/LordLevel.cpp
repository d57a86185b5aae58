/*
 * Converts collected experience to a level by using up the requirements of one level after
 * another.
 */
#include "rules/LordLevel.h"

#include <iterator>

namespace MyGame::Rules {

// Entry 0 leads from level 0 to 1. LordLevel stops at 29 and so never uses the last entry, which
// only GetLevelExpRequirement(30) returns.
constexpr int levelExpRequirements[] = {1000,   1500,   2000,   4000,   8000,   13000,  18000,  25000,  32000,  39000,
                                        46000,  56000,  66000,  76000,  86000,  96000,  106000, 116000, 131000, 146000,
                                        161000, 176000, 191000, 211000, 231000, 251000, 271000, 291000, 316000, 316000};

int GetLevelExpRequirement(int level)
{
    const bool b_known = level >= 1 && level <= int(std::size(levelExpRequirements));
    return b_known ? levelExpRequirements[level - 1] : 0;
}

// Takes the whole experience ever collected: 2600 pays 1000 and 1500, which makes level 2 with 100
// left over.
int LordLevel(int64_t experience)
{
    int level = 0;
    while (level < topLordLevel && experience >= levelExpRequirements[level])
        experience -= levelExpRequirements[level++];
    return level;
}

}  // namespace MyGame::Rules
