/*
 * Collects the player's changes in queues and uploads them to the backend in batches. New levels
 * enter a queue and raise an edit flag; the SaveToServer methods empty the queues into text
 * entries, and the Cloud methods send these and settle the flags when the answer arrives. Calls
 * that need a condition rest in held until SendHeld finds them due. SendWhatWaits ignores such
 * conditions and pushes the queues out in a fixed order.
 */
#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"

namespace MyGame {

using engine::Json;

// ---- all at once, and calls that wait for their turn

// Progress of tasks comes before their claims, and coins before what they pay for.
void BackendManager::SendWhatWaits()
{
    if (!SaveManager::me || !B_ServerLoadOver()) return;

    // While this is set, Hold sends at once without asking b_free, so the steps below leave
    // nothing behind in held.
    b_sendingAll = true;
    SendHeld([](const HeldCall&) { return true; });
    SendClaims();
    SaveManager::me->SendWhatWaits();
    // SaveToServer_ChLevel and SaveToServer_TalentLevel would upload even empty queues, so their
    // callers check; technology, worn talents, the collection book and tasks check for themselves.
    if (!readyDic_chKey_level.empty() || !readyDic_chKey_tupoLevel.empty()) SaveToServer_ChLevel();
    SaveToServer_TechnologyLevel();
    if (!readyDic_talentLine_newLevel.empty()) SaveToServer_TalentLevel();
    Cloud_TalentWash();
    GetServer_HandBookAwakeStatus();
    SaveToServer_LordHeadID();
    sendingAll.Call();
    b_sendingAll = false;
}

void BackendManager::SendClaims()
{
    // Turns the queued claims into a call first. If that call has to wait, the next line sends it
    // with the older ones, even while b_free still says no.
    SaveToServer_OverTaskMain();
    SendHeld([](const HeldCall& call) { return call.b_claim; });
    sendingClaims.Call();
}

void BackendManager::SendWhen(std::function<bool()> b_free, std::function<void()> send)
{
    Hold({std::move(b_free), std::move(send)});
}

void BackendManager::Hold(HeldCall call)
{
    if (b_sendingAll || call.b_free()) return call.send();
    held.push_back(std::move(call));
}

// One by one: a call that leaves may close the way for the next.
void BackendManager::SendHeld(const std::function<bool(const HeldCall&)>& b_due)
{
    // The search starts over after each send, because send may add to held, which invalidates
    // iterators, or change what b_due says about the rest.
    for (auto due = std::ranges::find_if(held, b_due); due != held.end(); due = std::ranges::find_if(held, b_due)) {
        // Leaves the list before it runs, or a send that reaches SendHeld again could find itself
        // there and go twice.
        const std::function<void()> send = std::move(due->send);
        held.erase(due);
        send();
    }
}

// ---- levels

static std::string Entry(int left, char sign, int right) { return std::to_string(left) + sign + std::to_string(right); }

// Empties the queue: "3=12','7=1".
static std::string TakeLevels(engine::OrderedMap<int, int>& queue)
{
    std::vector<std::string> entries;
    // The queue is empty before anything is sent, so levels added later form the next upload.
    for (const auto& [key, level] : std::exchange(queue, {})) entries.push_back(Entry(key, '=', level));
    return BackendManager::Joined(entries);
}

static void LogEntries(const std::string& entries) { engine::Log("被转换出来的数组是:" + entries); }  // what is sent

// resent is kept as a bare pointer for as long as the call may fail, so it must outlive it; the
// callers here pass literals.
CallRules BackendManager::RulesOfLevels(const char* resent, bool b_afterCoins)
{
    const auto onFailure = [this, resent](bool b_sentAgain) {
        if (b_sentAgain) engine::LogError(resent + std::to_string(_networkReconnectCount));
    };
    return {.b_afterCoins = b_afterCoins, .onFailure = onFailure};
}

constexpr const char* levelsSentAgain = "等级保存失败，重新上传";  // the levels were not saved; again

void BackendManager::RolesHaveGrown() const
{
    // Uploads made by EndSession skip this, since b_returning is set before they start.
    if (!b_returning) Reset_InBattleTalentAtt();
}

// ---- roles

void BackendManager::AddChkeyLevelToReadyDic(int chKey, int level)
{
    ch_LevelIsEditChge = true;
    // One entry per role: level 5 and then level 6 before an upload sends only 6.
    readyDic_chKey_level[chKey] = level;
}

void BackendManager::AddChkeyTuPoToReadyDic(int chKey, int level)
{
    ch_LevelIsEditChge = true;
    readyDic_chKey_tupoLevel[chKey] = level;
}

void BackendManager::SaveToServer_ChLevel()
{
    const std::string levels = TakeLevels(readyDic_chKey_level);
    LogEntries(levels);
    const std::string breakthroughs = TakeLevels(readyDic_chKey_tupoLevel);
    engine::Log("被转换出来的TuPo数组是:" + breakthroughs);  // the breakthroughs that are sent
    Cloud_ChLevel(levels, breakthroughs);
    if (!levels.empty() || !breakthroughs.empty()) RolesHaveGrown();
}

// Here and below: what was queued while the upload was on its way keeps its flag, or no panel would send it.
void BackendManager::Cloud_ChLevel(const std::string& arryToString, const std::string& arrTuPoLeves)
{
    const auto onAnswer = [this](const Json& answer) {
        if (engine::TextOf(answer) == "1") {
            // If role 3 is raised again before the answer, its entry is back in the queue and the
            // flag stays up.
            ch_LevelIsEditChge = !readyDic_chKey_level.empty() || !readyDic_chKey_tupoLevel.empty();
            engine::Log("保存最新角色[等级]到服务器！");  // the roles' levels are saved
        } else {
            engine::LogError("失败：最新角色等级到服务返回为false");  // refused
        }
        Action_RoleLevelsSending(false);
    };
    Ask("ChangeRoleLevels", {{"rc_newLevels", CloudList({arryToString})}, {"rc_newTupo", CloudList({arrTuPoLeves})}},
        onAnswer, RulesOfLevels(levelsSentAgain, true));
    Action_RoleLevelsSending(true);
}

// ---- technology

void BackendManager::SaveToServer_TechnologyLevel()
{
    // The flag alone is not enough: it stays up until an upload is accepted, when the queue may
    // long be empty.
    if (!technology_LevelIsEditChge || readyDic_technology_ActiveLine.empty()) return;
    const std::string nodes = Joined(std::exchange(readyDic_technology_ActiveLine, {}));
    LogEntries(nodes);
    Cloud_TechnologyLevel(nodes);
    RolesHaveGrown();
}

void BackendManager::Cloud_TechnologyLevel(const std::string& arryToString)
{
    const auto onAnswer = [this](const Json& answer) {
        // Stands before the check, since a refusal returns early and must end the sending as well.
        Action_TechnologySending(false);
        if (engine::TextOf(answer) != "1") return engine::Log("失败：最新科技等级到服务返回为false");  // refused
        technology_LevelIsEditChge = !readyDic_technology_ActiveLine.empty();
        engine::Log("保存最新科技[等级]到服务器！");  // the technology is saved
    };
    Ask("TechnologyLevelUp", {{"rc_newLevels", CloudList({arryToString})}}, onAnswer,
        RulesOfLevels(levelsSentAgain, true));
    Action_TechnologySending(true);
}

// ---- talents

void BackendManager::AddTalentLevelToReadyDic(int talentLine, int newLevel)
{
    talent_LevelIsEditChge = true;
    readyDic_talentLine_newLevel[talentLine] = newLevel;
}

void BackendManager::SaveToServer_TalentLevel()
{
    const std::string levels = TakeLevels(readyDic_talentLine_newLevel);
    LogEntries(levels);
    Cloud_TalentLevel(levels);
    RolesHaveGrown();
}

void BackendManager::Cloud_TalentLevel(const std::string& arryToString)
{
    talentLevelsOnTheirWay = true;
    const auto onAnswer = [this](const Json& answer) {
        talentLevelsOnTheirWay = false;
        // Acceptance is the boolean true here, while role levels and technology are answered with
        // the text "1".
        if (answer != true) return engine::Log("失败：最新核心等级到服务返回为false");  // refused
        talent_LevelIsEditChge = !readyDic_talentLine_newLevel.empty();
        engine::Log("保存最新核心[等级]到服务器！");  // the talents' levels are saved
    };
    Ask("TalentLevelUp", {{"rc_newLevels", CloudList({arryToString})}}, onAnswer,
        RulesOfLevels("核心等级保存失败，重新上传", false));  // they were not saved; again
}

void BackendManager::AddTalentLocationToReadyDic(int chKey)
{
    // A role without an entry queues nothing.
    const auto worn = SaveManager::me->dic_ChKey_TalentIDs.find(chKey);
    if (worn != SaveManager::me->dic_ChKey_TalentIDs.end()) AddToReadyTalent(chKey, worn->second);
}

void BackendManager::AddToReadyTalent(int chKey, const std::array<int, 3>& talentLines)
{
    readyDic_chKey_talents[chKey] = talentLines;
}

void BackendManager::Cloud_TalentWash()
{
    if (readyDic_chKey_talents.empty()) return;
    std::vector<std::string> entries;
    std::vector<int> roles;
    for (const auto& [chKey, worn] : std::exchange(readyDic_chKey_talents, {})) {
        // Role 5 wearing 1, 2 and 3 becomes "5|1=2=3".
        entries.push_back(Entry(chKey, '|', worn[0]) + "=" + Entry(worn[1], '=', worn[2]));
        roles.push_back(chKey);
    }
    engine::Log("上传talent装备数据：" + Joined(entries));  // the worn talents that are sent
    Cloud_TalentWashGo(Joined(entries), roles);
    RolesHaveGrown();
}

// A later upload may have arrived before this one is sent again, so then it tells what the roles wear by now.
void BackendManager::Cloud_TalentWashGo(const std::string& rc_washArr, const std::vector<int>& roles)
{
    const auto onAnswer = [this](const Json& answer) {
        _networkReconnectCount = 0;
        engine::Log(answer == true ? "核心装备数据更新成功！" : "核心重置失败！,数据不准确");  // saved, or refused
    };
    const auto onFailure = [this, roles](const engine::BackendError& error) {
        engine::Log("TalentWash: " + error.Report());
        // Queues what each role wears now instead of repeating the old text. If no further try is
        // allowed, these entries wait for the next upload.
        for (int chKey : roles) AddTalentLocationToReadyDic(chKey);
        if (MayTryAgain()) Cloud_TalentWash();
    };
    AskOnce("TalentWash", {{"rc_washArr", CloudList({rc_washArr})}}, onAnswer, onFailure);
}

// ---- the collection book

// Tiers that are awakened while these are on their way go with the next upload.
void BackendManager::GetServer_HandBookAwakeStatus()
{
    if (readyDic_handBookType_LineOrqID.empty()) return;
    std::vector<std::string> entries;
    // Type "2" with tiers "a" and "b" gives two entries, "2|a" and "2|b".
    for (const auto& [type, tiers] : std::exchange(readyDic_handBookType_LineOrqID, {}))
        for (const std::string& tier : tiers) entries.push_back(type + "|" + tier);
    engine::Log("图鉴激活状态上传：" + Joined(entries));  // the tiers that are sent

    const auto onAnswer = [](const Json& answer) {
        if (!answer.is_null()) engine::Log("图鉴激活状态上传完毕！");  // they are saved
    };
    Ask("HandBookQualityAwake", {{"rc_awakeArr", CloudList(entries)}}, onAnswer, {"保存失败！"});  // not saved
    if (!b_returning) Reset_HandBookAwakeAtt();
}

// ---- tasks

void BackendManager::SaveToServer_OverTaskMain()
{
    if (readySave_TaskList.empty() && readySave_TaskDailyRewardOverID.empty()) return;
    std::vector<std::string> chests;
    for (int chest : std::exchange(readySave_TaskDailyRewardOverID, {})) chests.push_back(std::to_string(chest));
    ReComplet(Joined(std::exchange(readySave_TaskList, {})), Joined(chests));
}

// After earlier claims and coins, unless its own coins leave before.
void BackendManager::ReComplet(const std::string& arryToString, const std::string& arryDailyRewardID)
{
    const Json claims = {{"rc_taskID", CloudList({arryToString})},
                         {"rc_dailyRewardID", CloudList({arryDailyRewardID})}};
    const auto onAnswer = [](const Json& answer) {
        // Released for a refusal too, or later claims would stay held until something forces them
        // out.
        SaveManager::me->overTaskDoing = false;
        if (answer.is_null()) return engine::LogError("[任务] 数据上传ERROR!");  // the claims were refused
        engine::Log("[任务] 数据上传完毕!");                                     // they are saved
    };
    // A call that is sent again still counts as under way; once it is given up, the next claims
    // may go.
    const auto onFailure = [](bool b_sentAgain) { SaveManager::me->overTaskDoing = b_sentAgain; };
    // Copies the claims and callbacks, because it may run many frames after ReComplet has
    // returned.
    const auto send = [=, this] {
        SaveManager::me->overTaskDoing = true;
        Ask("OverTaskMain", claims, onAnswer, {.onFailure = onFailure});
    };
    // A claim waits while another is under way or coins are being uploaded. b_claim marks it for
    // SendClaims, which sends it regardless.
    Hold({.b_free = [] { return !SaveManager::me->overTaskDoing && !SaveManager::b_upCoinDoing; },
          .send = send,
          .b_claim = true});
}

void BackendManager::SaveToServer_Task(const std::vector<std::string>& saveType_saveLine)
{
    // True means that a save is on its way, not that it is done; the answer lowers it whatever it
    // says.
    SaveManager::me->savedTask = true;
    const auto onAnswer = [saveType_saveLine](const Json&) {
        SaveManager::me->savedTask = false;
        Action_TasksSaved(saveType_saveLine);
    };
    Ask("SaveTaskMain", {{"rc_taskID", CloudList(saveType_saveLine)}}, onAnswer,
        {"链接失败，重新尝试保存任务"});  // no connection; again
}

}  // namespace MyGame
