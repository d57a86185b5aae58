#pragma once
#include <string_view>

// Talents are found, not made: every further copy is a chip, and chips make stars. Levels are paid for.
namespace MyGame::Rules {

constexpr int _maxTalentLevel = 20;
constexpr int _maxTalentStar = 5;

constexpr int freeTalentBoxesPerDay = 4;
constexpr int secondsBetweenFreeTalentBoxes = 900;

// Every so many paid talents, one is sure to be of grade 3, and one to be the player's target.
constexpr int talentsForSureGrade3 = 15;
constexpr int talentsForSureTarget = 50;

int _ChipToTalentStar(int chips, int quality);
int _TalentStarNeedChip(int star, int quality);  // of the one step up to this star

bool IsFullTalent(int chips, int quality);

struct TalentCopy {
    bool b_new = false;  // a new talent, level 1
    int chips = 0;
    int experience = 0;  // a talent with all stars turns into talent experience
};
TalentCopy OneMoreTalent(int quality, bool b_owned, int chips);
int BreakTalentGetEXP(int quality);  // that experience

// What the level adds to the main attribute, from the cell `tupoAtts`: one number for each five levels.
float GetTalentTuPoAtt(std::string_view tupoAtts, int level);

int LevelUpTalentNeedEXP(int _targetLevel, int quality);
int LevelUpTalentNeedGold(int _targetLevel, int quality);

}  // namespace MyGame::Rules
