#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "rules/LoopLevels.h"
#include "rules/LordLevel.h"

namespace MyGame {

// ---- the player's own level

void SaveManager::InitGetLordLevelAndNeed() { _lordLevel = Rules::LordLevel(dic_HaveItems[Item::lordExperience]); }

void SaveManager::LordLevel_CheckUP()
{
    const int level = Rules::LordLevel(dic_HaveItems[Item::lordExperience]);
    b_lordLevelNeedUp = level > _lordLevel;
    if (!b_lordLevelNeedUp) return;
    engine::Log("升级了!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
    _lordLevel = level;
}

int SaveManager::LordExperienceInLevel() const
{
    int experience = ValueOr(dic_HaveItems, Item::lordExperience, 0);
    for (int level = 0; level < _lordLevel; ++level) experience -= Rules::LordLevelStep(level);
    return experience;
}

float SaveManager::LordLevel_ReMainExpPer() const
{
    if (_lordLevel >= Rules::topLordLevel) return 1;
    return float(LordExperienceInLevel()) / float(Rules::LordLevelStep(_lordLevel));
}

std::string SaveManager::LordLevel_ReMainExpString() const
{
    if (_lordLevel >= Rules::topLordLevel) return "MAX";
    return std::to_string(LordExperienceInLevel()) + "/" + std::to_string(Rules::LordLevelStep(_lordLevel));
}

// ---- levels of the loop mode

int SaveManager::GetNextLayer(int _minusType) const { return Rules::NextLayer(dic_levelOpen, _minusType); }
int SaveManager::GetNowXHMyMaxLayer() const { return Rules::HighestClearedLayer(dic_levelOpen); }

// ---- picture tips that were read to the end

static std::string TipKey(int id) { return "NewGameInfo" + std::to_string(id); }

void SaveManager::SaveNewGameInfoOver(int _id)
{
    engine::Preferences::SetInt(TipKey(_id), _id);
    if (!std::ranges::count(newGameInfoOver, _id)) newGameInfoOver.push_back(_id);
}

// Tips from 10 on are shown again after a restart.
void SaveManager::LoadNewGameInfoOver()
{
    for (int id = 1; id < 10; ++id)
        if (const int saved = engine::Preferences::GetInt(TipKey(id)); saved > 0) newGameInfoOver.push_back(saved);
}

}  // namespace MyGame
