#include <algorithm>

#include "account/player/AccountNotes.h"
#include "account/player/SaveManager.h"
#include "data/Levels.h"
#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "rules/LoopLevels.h"
#include "rules/LordLevel.h"

namespace MyGame {

// ---- the player's own level

int SaveManager::_GetLordLevel() const { return Rules::LordLevel(Stock(Item::lordExperience)); }

void SaveManager::InitGetLordLevelAndNeed() { _lordLevel = _GetLordLevel(); }

// A rise stays due until it is paid, however many checks come before that.
void SaveManager::LordLevel_CheckUP()
{
    if (_GetLordLevel() <= _lordLevel) return;
    engine::Log("升级了!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");  // level up
    NoteLordLevelReward();
    _lordLevel = _GetLordLevel();
    b_lordLevelNeedUp = !list_lordLevelsToPay.empty();
}

constexpr const char* unseenLevels = "unseenLordLevels";  // the game may be closed before the lobby shows them

// A login takes every level that it finds as rewarded. So the backend gets the reward together with the experience,
// long before the lobby shows it.
bool SaveManager::NoteLordLevelReward(int64_t experienceToCome)
{
    const int level = Rules::LordLevel(Stock(Item::lordExperience) + experienceToCome);
    if (level <= std::max(_lordLevel, _lordLevelNoted)) return false;

    _lordLevelNoted = level;
    list_lordLevelsToPay.push_back(level);
    AccountNotes::Save(unseenLevels, list_lordLevelsToPay);
    for (const auto& [item, count] : Rules::lordLevelReward) SaveLocal_ReadyToServerCoins(item, int(count));
    return true;
}

void SaveManager::RecallUnseenLordLevels()
{
    _lordLevelAtLogin = _lordLevel;
    list_lordLevelsToPay = AccountNotes::Load<std::vector<int>>(unseenLevels);
    std::erase_if(list_lordLevelsToPay, [this](int level) { return level > _lordLevel; });  // it was never reached
    b_lordLevelNeedUp = !list_lordLevelsToPay.empty();
}

int SaveManager::PayLordLevelReward()
{
    const int level = list_lordLevelsToPay.front();
    if (level > _lordLevelAtLogin) {
        ClearAndUpload_ReadyToServerCoins();
        for (const auto& [item, count] : Rules::lordLevelReward) SetItemToLocal(item, int(count), true);
    }
    list_lordLevelsToPay.erase(list_lordLevelsToPay.begin());
    AccountNotes::Save(unseenLevels, list_lordLevelsToPay);
    b_lordLevelNeedUp = !list_lordLevelsToPay.empty();
    return level;
}

// After a victory behind the lobby the player has yet to see the next level.
int SaveManager::LordExperienceInLevel() const
{
    int experience = ValueOr(dic_HaveItems, Item::lordExperience, 0);
    for (int level = 1; level <= _lordLevel; ++level) experience -= Rules::GetLevelExpRequirement(level);
    return std::min(experience, Rules::GetLevelExpRequirement(_lordLevel + 1));
}

float SaveManager::LordLevel_ReMainExpPer() const
{
    if (_lordLevel >= Rules::topLordLevel) return 1;
    return float(LordExperienceInLevel()) / float(Rules::GetLevelExpRequirement(_lordLevel + 1));
}

std::string SaveManager::LordLevel_ReMainExpString() const
{
    if (_lordLevel >= Rules::topLordLevel) return "MAX";
    return std::to_string(LordExperienceInLevel()) + "/" +
           std::to_string(Rules::GetLevelExpRequirement(_lordLevel + 1));
}

// ---- levels of the loop mode

int SaveManager::GetNextLayer(int _minusType) const { return Rules::NextLayer(dic_levelOpen, _minusType); }
int SaveManager::GetNowXHMyMaxLayer() const { return Rules::HighestClearedLayer(dic_levelOpen); }

bool SaveManager::B_IsWon(const std::string& levelID) { return Rules::IsWon(me->dic_levelOpen, levelID); }
int SaveManager::LevelsWon() const { return Rules::LevelsWon(dic_levelOpen); }

bool SaveManager::B_JustWon(const std::string& levelID)
{
    return me->_lastGetLevelID == levelID && !me->b_lastLevelIsFail;
}

// ---- milestones

constexpr int layerMilestones = 0, bossFightMilestones = 7;

int SaveManager::_ListRewardHeapIndex(int _typeID) const
{
    if (_typeID == layerMilestones) return GetNowXHMyMaxLayer();
    return _typeID == bossFightMilestones ? ValueOr(hasBossFightData, "dayCount", 0) : 0;
}

std::vector<std::string>* SaveManager::ListRewardOverData(int _typeID)
{
    return _typeID == layerMilestones ? &overLayerRewardList : nullptr;
}

TableRef<LevelStageRewardDataClass> SaveManager::ListRewardBaseData(int _typeID) const
{
    return _typeID == layerMilestones ? dataXunHuanLayerReward : TableRef<LevelStageRewardDataClass>();
}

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
