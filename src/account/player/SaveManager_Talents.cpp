/*
 * Turns each talent copy that the player gains into a first level, a chip or experience, and
 * derives stars from the chips. The star is not stored: _TalentStar works it out from the chip
 * count and the talent's quality on each call, so one more chip can be enough to raise it. The
 * idle income is likewise worked out on demand, from the levels won.
 */
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Talents.h"
#include "engine/core/Log.h"
#include "rules/Cells.h"
#include "rules/IdleIncome.h"
#include "rules/Talents.h"

namespace MyGame {

Reward SaveManager::AddTalent(int _talentLine)
{
    const int quality = int(dataTalent[_talentLine].quality);
    // Read before the chip is counted; the comparison further down needs the old star to tell
    // whether this copy raised it.
    const int star = _TalentStar(_talentLine);
    const bool b_owned = dic_TalentLine_Level.contains(_talentLine);
    const Rules::TalentCopy copy = Rules::OneMoreTalent(quality, b_owned, _HaveTalentChip(_talentLine));
    if (copy.b_new) dic_TalentLine_Level[_talentLine] = 1;
    if (copy.chips > 0) AddTalentChip(_talentLine);
    if (copy.experience > 0) AddMiusTalentEXPToLocal(copy.experience, true);
    // Must follow AddTalentChip: the star is worked out anew here and would otherwise still be the
    // old one.
    Rules::OpenTalentTier(dicHandBook_Type_Line_QIDOrStatus["talent"][_talentLine], _TalentStar(_talentLine));
    Action_BookTierReached("talent", _talentLine);
    Action_TalentChanged(_talentLine);
    if (_TalentStar(_talentLine) > star) BackendManager::Reset_InBattleTalentAtt();  // maybe somebody wears it

    Reward added = Reward::OfTalent(_talentLine);
    if (copy.experience > 0) added.worth = {Item::talentExperience, copy.experience};
    return added;
}

void SaveManager::AddTalentChip(int _talentLine) { ++dic_TalentLine_Chip[_talentLine]; }

int SaveManager::_HaveTalentChip(int _talentLine) const { return ValueOr(dic_TalentLine_Chip, _talentLine, 0); }

int SaveManager::_TalentStar(int _talentLine) const
{
    return Rules::_ChipToTalentStar(_HaveTalentChip(_talentLine), int(dataTalent[_talentLine].quality));
}

float SaveManager::_TalentStarAddAtt(int _talentLine, int _star, bool b_main) const
{
    const TalentDataClass& talent = dataTalent[_talentLine];
    const std::vector<float> gains = Rules::Decimals(b_main ? talent.starAddAtts : talent.starAddAtts_3);
    // Stars count from 1 and the list from 0, so star 2 reads gains[1]. Star 0, or one beyond the
    // list, is logged and gives 0.
    if (_star >= 1 && _star <= int(gains.size())) return gains[_star - 1];
    engine::LogError("请检查表格,无该星对应属性");  // the table has no value for this star
    return 0;
}

int SaveManager::_NowOneMinutesGold() const { return Rules::IdleGold(LevelsWon()); }
int SaveManager::_NowOneMinutesEXP() const { return Rules::IdleExperience(LevelsWon()); }

}  // namespace MyGame
