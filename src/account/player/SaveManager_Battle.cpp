/*
 * Charges the ticket that a battle costs, then brings battle results to the backend and takes in
 * the rewards that come back. SaveLevelToServer picks the path by levelMode; loop results also
 * come from a broken off battle or from a note left on the device. The flag saveLevelDataDoing
 * goes up before a result is sent and comes down in the answer's handler. A loop result that could
 * not be delivered is kept as a callback and sent again later.
 */
#include <algorithm>

#include "account/player/AccountNotes.h"
#include "account/player/Grants.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Levels.h"
#include "data/Tasks.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "rules/LoopLevels.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoBattle.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

// ---- the price of a battle

bool SaveManager::CheckTicketAndUse(LevelMode levelMode)
{
    // The check itself prompts the player when stamina is short, so a caller needs no message of
    // its own for false.
    const bool b_enough = B_TicktEnough(levelMode);
    if (b_enough) UseTicket(levelMode);
    return b_enough;
}

// Only XunHuan has a price. Other modes get an empty ItemCount, and UseTicket takes item 0 as free
// of charge.
ItemCount SaveManager::NeedTicketID_Count(LevelMode levelMode)
{
    return levelMode == LevelMode::XunHuan ? Rules::priceOfBattle : ItemCount();
}

bool SaveManager::B_TicktEnough(LevelMode levelMode)
{
    const ItemCount ticket = NeedTicketID_Count(levelMode);
    if (CanPay(ticket)) return true;
    Action_ItemMissing(ticket.item);
    UIManager::uiManager->CallPrompt(LG::L_tip_notili, Prompt::brief);
    return false;
}

void SaveManager::UseTicket(LevelMode levelMode)
{
    const ItemCount ticket = NeedTicketID_Count(levelMode);
    if (ticket.item == 0) return;
    Pay(ticket);
    Server_CheckTicket(levelMode);
}

void SaveManager::Server_CheckTicket(LevelMode levelMode)
{
    static const std::map<LevelMode, std::string> modeIDs = {
        {LevelMode::ChongTu, "1"}, {LevelMode::PaTa, "2"}, {LevelMode::Challenge, "3"}};
    const auto onAnswer = [](const engine::Json& answer) {
        if (engine::TextOf(answer) == "1")
            ++stepFailAndRestart;
        else
            engine::LogError("失败：门票不足,记录异常");  // the backend knew too little stamina
    };
    BackendManager::me->Ask(
        "CheckTickets", {{"rc_modeID", ValueOr(modeIDs, levelMode, "0")}, {"rc_difficulty", "0"}, {"rc_dataLine", "0"}},
        onAnswer, {"链接失败，重试"});  // no connection; again
}

// ---- its result

static void TrackLoopResult(const std::string& levelID, int waves, float progress)
{
    const engine::Ref<AppAnalyticsExamples> analytics = AppAnalyticsExamples::me;
    if (!analytics) return;
    if (progress >= 1) {
        analytics->OnLevelComplete(Rules::loopMode, levelID, waves);
    } else {
        analytics->OnLevelFail(Rules::loopMode, levelID, "waveProgress = " + engine::PrintNumber(progress));
    }
}

void SaveManager::SaveLevelToServer(const std::string& _levelID, int _waveOver, float _waveProgress)
{
    switch (levelMode) {
        case LevelMode::XunHuan:
            // A battle with progress 0 is not sent, yet the analytics still count it as a fail.
            if (_waveProgress > 0) SaveLoopResult(_levelID, _waveOver, _waveProgress);
            return TrackLoopResult(_levelID, _waveOver, _waveProgress);
        case LevelMode::Challenge:
            saveLevelDataDoing = true;
            SaveDicLevelOpen(_levelID, _waveOver);
            return Server_SaveLevelChallenge(_levelID, false);
        case LevelMode::Season:
            saveLevelDataDoing = true;
            SaveDicLevelOpen(_levelID, _waveOver);
            return ToServer_SaveLevelSeason(_levelID);
        default:
            saveLevelDataDoing = false;
    }
}

constexpr const char* heldWaves = "heldWaves";  // of a battle without a result: "1|40003|12"

void SaveManager::SaveLoopResult(const std::string& levelID, int waves, float progress)
{
    // The note goes as soon as the result takes over, or the next HandInHeldWaves would hand in
    // the same battle twice.
    AccountNotes::Save(heldWaves, std::string());
    // A full clear opens the level at once; the waves of a lost battle are entered when the
    // backend has answered.
    if (progress >= 1) SaveDicLevelOpen(levelID, waves);
    saveLevelDataDoing = true;
    Server_SaveLevelXunHuan(levelID, waves, progress, false);
}

void SaveManager::SaveDicLevelOpen(const std::string& _levelID, int _star)
{
    // An existing entry is kept by try_emplace and only raised: with 12 stored, 8 changes nothing
    // and 15 replaces it. So one result may be entered several times, as the loop mode does.
    int& best = dic_levelOpen.try_emplace(_levelID, _star).first->second;
    best = std::max(best, _star);
}

void SaveManager::SaveBrokenOffLevel(int _waveOver)
{
    if (levelMode != LevelMode::XunHuan) return;
    if (Rules::IsCleared(_waveOver)) CheckSaveTask();  // only its celebration was missing
    SaveLevelToServer(_getLevelID, _waveOver, Rules::LayerProgress(_waveOver));
}

void SaveManager::NoteHeldWaves(int _waveOver)
{
    AccountNotes::Save(heldWaves, _getLevelID + "|" + std::to_string(_waveOver));
}

void SaveManager::HandInHeldWaves()
{
    const std::string held = AccountNotes::Load<std::string>(heldWaves);
    // Fields count from 0: "1|40003|12" gives 12 waves, and LayerOf reads the layer from the same
    // text with the waves still attached.
    const int layer = Rules::LayerOf(held), waves = Rules::NumberAt(held, 2);
    if (layer < 0 || layer > GetNextLayer()) return;  // a damaged account has begun anew
    const std::string level = Rules::LoopLevelID(layer);
    SaveDicLevelOpen(level, waves);  // the lobby may be there before the answer
    // Called directly, because SaveLevelToServer would choose by the current levelMode, which need
    // not be that of the noted battle.
    SaveLoopResult(level, waves, Rules::LayerProgress(waves));
    if (Rules::IsCleared(waves))
        AddTaskMainAndSave(TaskType::typeLevelOver, std::to_string(Rules::loopMode));
    else
        UI_GoBattle::NoteBattleLeft(level);
}

// Sends one loop result. Failure hands CallPopNeedIdle a call of this method with the same
// arguments, so the result goes out again unchanged, while a null answer is a refusal and ends the
// matter without a reward.
void SaveManager::Server_SaveLevelXunHuan(const std::string& _levelID, int _waveOver, float _waveProgress,
                                          bool b_lookAD)
{
    if (b_lookAD) UIManager::openWait = true;
    const auto onAnswer = [=, this](const engine::Json& answer) {
        UIManager::openWait = false;
        saveLevelDataDoing = false;
        BackendManager::me->_networkReconnectCount = 0;
        if (answer.is_null()) {
            engine::LogError("服务器保存[通关XunHuan收益]失败！");  // the result was refused
        } else {
            SaveDicLevelOpen(_levelID, _waveOver);  // a lost battle, too: its waves count for the layer's boxes
            OverSet_SaveLevelXunHuan(answer, b_lookAD);
        }
        // Reached after a refusal too, so a listener hears the end either way; on success the
        // rewards were announced first.
        if (b_lookAD) Action_AdResultAnswered();
    };
    // A result is never given up.
    const auto onFailure = [=, this](const engine::BackendError&) {
        CallPopNeedIdle([=, this] { Server_SaveLevelXunHuan(_levelID, _waveOver, _waveProgress, b_lookAD); });
    };
    const engine::Json result =
        BackendManager::CreateBackendParam({{"rc_saveLevel", _levelID},
                                            {"rc_lookAD", b_lookAD},
                                            {"rc_typeID", std::to_string(_xunhuanTypeMinus)},
                                            {"rc_waveProgress", engine::PrintNumber(_waveProgress)},
                                            {"rc_waveOver", std::to_string(_waveOver)}});
    BackendManager::me->AskOnce("SaveLevelXunHuan", result, onAnswer, onFailure);

    constexpr bool b_firstClear = false;  // experience comes each time
    // The experience is worked out here without waiting for the answer. If it lifts the player to
    // a level not yet noted, that level's reward is noted and uploaded at once. A resend passes
    // here again, but NoteLordLevelReward returns false for a level that it has noted.
    for (const auto& [item, count] :
         Rules::LoopReward(dataLevelXunHuan[Rules::LayerOf(_levelID)], _waveOver, b_firstClear))
        if (item == Item::lordExperience && NoteLordLevelReward(count)) ClearAndUpload_ReadyToServerCoins();
}

void SaveManager::OverSet_SaveLevelXunHuan(const engine::Json& re, bool b_lookAD)
{
    serverBackLevelItemArr = Rewards::Receive(re);
    for (const ItemCount& reward : *serverBackLevelItemArr) {
        AddToDelayItemShow(reward);
        if (b_lookAD) Action_AdRewardArrived(reward);
    }
    SaveUseLocalCount("victoryXunHuanCount", 1);
    battleCounted.Call();
    ClearAndUpload_ReadyToServerCoins();
}

// Without a pop-up object the result is sent again at once; outside the lobby it waits for the
// lobby; in the lobby it is queued until the player presses OK.
void SaveManager::CallPopNeedIdle(std::function<void()> saveData)
{
    UIManager::openWait = false;
    if (!UI_PopCom::me) return saveData();
    const auto b_inLobby = [] { return bool(LobbyManager::me); };
    if (!b_inLobby()) return BackendManager::me->SendWhen(b_inLobby, std::move(saveData));  // the login's pop-up goes

    unsentResults.push_back(std::move(saveData));
    UI_PopCom::me->CallForcePopCom(LG::L_tip_networkerbcready, LG::St("L_chongshi"));
    UI_PopCom::me->OnOK(*this, [this] {
        if (unsentResults.empty()) return;  // they left when the game went to the background
        UIManager::openWait = true;
        SendUnsentResults();
    });
}

void SaveManager::SendUnsentResults()
{
    // The member is emptied before the first send, so a result that fails again joins a new list
    // and not the one being walked through.
    for (const std::function<void()>& send : std::exchange(unsentResults, {})) send();
}

// ---- results of the modes that are not played

void SaveManager::Server_SaveLevelChallenge(const std::string& levelID, bool b_frmAD)
{
    constexpr int firstChallenge = 10000;
    b_levelHavePerItem = true;
    // The second field of the ID picks the table row: 10003 gives row 3. An ID below 10000 would
    // give a negative row.
    const int type = dataLevelChallengeM[Rules::NumberAt(levelID, 1) - firstChallenge]._ticketNeed;

    const auto onAnswer = [this, type, b_frmAD](const engine::Json& answer) {
        saveLevelDataDoing = false;
        if (b_frmAD) UIManager::openWait = false;
        if (answer.is_null())
            engine::Log("服务器保存[通关收益]失败！");  // the result was refused
        else
            OverSet_SaveLevelChallenge(answer, type, b_frmAD);
        if (b_frmAD) Action_AdResultAnswered();
    };
    // Unlike a loop result, this one is sent again without asking the player.
    BackendManager::me->AskOnce(
        "SaveLevelChallenge",
        {{"rc_saveLevel", levelID}, {"rc_levelTye", std::to_string(type)}, {"rc_lookAD", b_frmAD}}, onAnswer,
        [=, this](const engine::BackendError&) { Server_SaveLevelChallenge(levelID, b_frmAD); });
}

void SaveManager::OverSet_SaveLevelChallenge(const engine::Json& re, int _challType, bool b_frmAD)
{
    // Rewards for an ad are only announced: serverBackLevelItemArr keeps what it held, and no try
    // is reported.
    if (b_frmAD) {
        for (const ItemCount& reward : Rewards::Receive(re)) Action_AdRewardArrived(reward);
        return;
    }
    Action_ChallengeTried(_challType);
    serverBackLevelItemArr = Rewards::Receive(re);
}

void SaveManager::ToServer_SaveLevelSeason(const std::string& _levelID)
{
    const auto onAnswer = [this, _levelID](const engine::Json& answer) {
        saveLevelDataDoing = false;
        if (answer.is_null()) return engine::Log("服务器保存[通关收益]失败！");  // the result was refused
        OverSet_SaveLevelSeason(answer, _levelID);
    };
    // The reconnect count starts anew only when the request is not being sent again.
    const auto onFailure = [](bool b_sentAgain) {
        if (!b_sentAgain) BackendManager::me->_networkReconnectCount = 0;
    };
    BackendManager::me->Ask(
        "SaveLevelSeason", {{"rc_saveLevel", _levelID}}, onAnswer,
        {.failure = "error,疑似断开链接,重新执行", .onFailure = onFailure});  // connection lost; again
}

void SaveManager::OverSet_SaveLevelSeason(const engine::Json& re, const std::string& levelID)
{
    constexpr int buildItem = 13, buildBox = 14;
    constexpr int lastLevelOfWeek = 54999;

    serverBackLevelItemArr = Rewards::Receive(engine::Member(BackendManager::jsonStringToHashtable(re), "item"));
    for (const ItemCount& reward : *serverBackLevelItemArr)
        if (reward.item == buildItem || reward.item == buildBox) Action_BuildItemArrived(reward.item == buildBox);
    // The limit is inclusive: a level numbered 54999 still counts for the week, 55000 does not.
    if (Rules::NumberAt(levelID, 1) <= lastLevelOfWeek) ++hasSeasonData["weekCount"];
}

std::vector<std::string> SaveManager::GetLevelItemsData(const LevelDataClass& levelData) const
{
    // Empty and "0" cells are skipped, so a position in the result does not tell the column: with
    // item2 empty, item3 comes second.
    std::vector<std::string> rewards;
    for (const std::string* cell :
         {&levelData.item1, &levelData.item2, &levelData.item3, &levelData.item4, &levelData.item5})
        if (!cell->empty() && *cell != "0") rewards.push_back(*cell);
    return rewards;
}

}  // namespace MyGame
