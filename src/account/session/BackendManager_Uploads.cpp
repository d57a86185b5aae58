#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"

namespace MyGame {

using engine::Json;

static std::string Entry(int left, char sign, int right) { return std::to_string(left) + sign + std::to_string(right); }

static std::string ListOf(const std::map<int, int>& values)
{
    std::vector<std::string> entries;
    for (const auto& [key, value] : values) entries.push_back(Entry(key, '=', value));
    return BackendManager::CloudList(entries);
}

// What the backend charges for waits until it has the coins that it may be paid with.
static bool CoinsHaveArrived() { return !SaveManager::b_upCoinDoing; }

// ---- roles

void BackendManager::AddChkeyLevelToReadyDic(int chKey, int level)
{
    ch_LevelIsEditChge = true;
    readyDic_chKey_level[chKey] = level;
}

void BackendManager::AddChkeyTuPoToReadyDic(int chKey, int level)
{
    ch_LevelIsEditChge = true;
    readyDic_chKey_tupoLevel[chKey] = level;
}

void BackendManager::SaveToServer_ChLevel()
{
    StartRoutine(Cloud_ChLevel(ListOf(std::exchange(readyDic_chKey_level, {})),
                               ListOf(std::exchange(readyDic_chKey_tupoLevel, {}))));
}

engine::Routine BackendManager::Cloud_ChLevel(std::string levels, std::string tuPoLevels)
{
    Action_RoleLevelsSending(true);
    co_await engine::Until(CoinsHaveArrived);
    const auto onAnswer = [this](const Json& answer) {
        if (answer == "1")
            ch_LevelIsEditChge = false;
        else
            engine::LogError("失败：最新角色等级到服务返回为false");
        Action_RoleLevelsSending(false);
    };
    Ask("ChangeRoleLevels", {{"rc_newLevels", levels}, {"rc_newTupo", tuPoLevels}}, onAnswer,
        {"等级保存失败，重新上传"});
}

// ---- technology

void BackendManager::SaveToServer_TechnologyLevel()
{
    if (!technology_LevelIsEditChge || readyDic_technology_ActiveLine.empty()) return;
    StartRoutine(Cloud_TechnologyLevel(CloudList(std::exchange(readyDic_technology_ActiveLine, {}))));
}

engine::Routine BackendManager::Cloud_TechnologyLevel(std::string levels)
{
    Action_TechnologySending(true);
    co_await engine::Until(CoinsHaveArrived);
    const auto onAnswer = [this](const Json& answer) {
        if (answer == "1")
            technology_LevelIsEditChge = false;
        else
            engine::LogError("失败：最新科技等级到服务返回为false");
        Action_TechnologySending(false);
    };
    Ask("TechnologyLevelUp", {{"rc_newLevels", levels}}, onAnswer, {"等级保存失败，重新上传"});
}

// ---- talents

void BackendManager::AddTalentLevelToReadyDic(int talentLine, int newLevel)
{
    talent_LevelIsEditChge = true;
    readyDic_talentLine_newLevel[talentLine] = newLevel;
}

void BackendManager::SaveToServer_TalentLevel()
{
    const std::string levels = ListOf(std::exchange(readyDic_talentLine_newLevel, {}));
    if (GameManager::gameManager) GameManager::gameManager->AllTankAttReset();
    const auto onAnswer = [this](const Json& answer) {
        if (answer == true)
            talent_LevelIsEditChge = false;
        else
            engine::LogError("失败：最新核心等级到服务返回为false");
    };
    Ask("TalentLevelUp", {{"rc_newLevels", levels}}, onAnswer, {"核心等级保存失败，重新上传"});
}

void BackendManager::AddTalentLocationToReadyDic(int chKey)
{
    const auto worn = SaveManager::me->dic_ChKey_TalentIDs.find(chKey);
    if (worn != SaveManager::me->dic_ChKey_TalentIDs.end()) readyDic_chKey_talents[chKey] = worn->second;
}

void BackendManager::Cloud_TalentWash()
{
    if (readyDic_chKey_talents.empty()) return;
    std::vector<std::string> entries;
    for (const auto& [chKey, worn] : std::exchange(readyDic_chKey_talents, {}))
        entries.push_back(Entry(chKey, '|', worn[0]) + "=" + Entry(worn[1], '=', worn[2]));
    const auto onAnswer = [](const Json& answer) {
        if (answer != true) engine::LogError("核心重置失败！,数据不准确");
    };
    Ask("TalentWash", {{"rc_washArr", CloudList(entries)}}, onAnswer, {"保存失败！"});
}

// ---- the collection book

void BackendManager::GetServer_HandBookAwakeStatus()
{
    if (readyDic_handBookType_LineOrqID.empty()) return;
    if (GameManager::gameManager) GameManager::gameManager->ResetForeverAtt(false);
    std::vector<std::string> entries;
    for (const auto& [type, tiers] : std::exchange(readyDic_handBookType_LineOrqID, {}))
        for (const std::string& tier : tiers) entries.push_back(type + "|" + tier);
    Ask("HandBookQualityAwake", {{"rc_awakeArr", CloudList(entries)}}, {}, {"保存失败！"});
}

// ---- tasks

void BackendManager::SaveToServer_OverTaskMain()
{
    if (readySave_TaskList.empty() && readySave_TaskDailyRewardOverID.empty()) return;
    std::vector<std::string> chests;
    for (int chest : std::exchange(readySave_TaskDailyRewardOverID, {})) chests.push_back(std::to_string(chest));
    StartRoutine(SaveToServer_OverTaskMainIE(CloudList(std::exchange(readySave_TaskList, {})), CloudList(chests)));
}

engine::Routine BackendManager::SaveToServer_OverTaskMainIE(std::string tasks, std::string chests)
{
    co_await engine::Until([] { return !SaveManager::me->overTaskDoing; });
    SaveManager::me->overTaskDoing = true;
    co_await engine::Until(CoinsHaveArrived);
    const auto onAnswer = [](const Json& answer) {
        SaveManager::me->overTaskDoing = false;
        if (answer.is_null()) engine::LogError("[任务] 数据上传ERROR!");
    };
    Ask("OverTaskMain", {{"rc_taskID", tasks}, {"rc_dailyRewardID", chests}}, onAnswer, {"保存失败！"});
}

void BackendManager::SaveToServer_Task(const std::vector<std::string>& saveType_saveLine)
{
    SaveManager::me->savedTask = true;
    const auto onAnswer = [saveType_saveLine](const Json&) {
        SaveManager::me->savedTask = false;
        Action_TasksSaved(saveType_saveLine);
    };
    Ask("SaveTaskMain", {{"rc_taskID", CloudList(saveType_saveLine)}}, onAnswer, {"链接失败，重新尝试保存任务"});
}

}  // namespace MyGame
