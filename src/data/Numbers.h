#pragma once
#include "data/Common.h"

namespace MyGame {

// A number with a name: tuning values, summon levels, rewards by rank.
struct MyDataClass {
    std::string type;  // its name; of a rank reward, the rank as players read it
    float _count = 0;
    std::string rankItem1;  // rewards of a rank; summon levels: the chances of the three grades
    std::string rankItem2;
};
TABLE_CLASSES(MyDataClass);

// The lines of DataMy that the rules read.
namespace MyLine {
constexpr int levelCap = 2;           // of roles
constexpr int summonPrice = 3;        // points for one summon in battle
constexpr int battleLevelBase = 4;    // experience of the first battle level
constexpr int battleLevelGrowth = 5;  // and what each further level adds
constexpr int killExperience = 6;     // 6 to 10: NormalI and others, NormalII, NormalIII, JingYing, Boss
constexpr int killPoints = 11;        // 11 to 16: NormalI, NormalII, NormalIII, JingYing, Boss, BossDamageType
}  // namespace MyLine

}  // namespace MyGame
