#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "battle/hud/UI_Victory.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "rules/LoopLevels.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

// ---- the price of a battle

constexpr int staminaOfBattle = 5;

bool SaveManager::CheckTicketAndUse(LevelMode levelMode)
{
    if (levelMode != LevelMode::XunHuan) return true;
    if (ValueOr(dic_HaveItems, Item::stamina, 0) < staminaOfBattle) {
        Action_ItemMissing(Item::stamina);
        UIManager::uiManager->CallPrompt(LG::L_tip_notili, Prompt::brief);
        return false;
    }
    SetItemToLocal(Item::stamina, staminaOfBattle, false);
    Server_CheckTicket();
    return true;
}

void SaveManager::Server_CheckTicket()
{
    const auto onAnswer = [](const engine::Json& answer) {
        if (engine::TextOf(answer) != "1") engine::LogError("失败：门票不足,记录异常");
    };
    BackendManager::me->Ask("CheckTickets", {{"rc_modeID", "0"}, {"rc_difficulty", "0"}, {"rc_dataLine", "0"}},
                            onAnswer, {"链接失败，重试"});
}

// ---- its result

static std::string Progress(int waves) { return engine::PrintNumber(Rules::LayerProgress(waves)); }

void SaveManager::SaveLevelToServer(const std::string& _levelID, int _waveOver)
{
    if (levelMode != LevelMode::XunHuan) return;

    if (Rules::IsCleared(_waveOver)) {
        int& best = dic_levelOpen[_levelID];
        best = std::max(best, _waveOver);
    }
    if (_waveOver > 0) {
        saveLevelDataDoing = true;
        Server_SaveLevelXunHuan(_levelID, _waveOver, false);
    }
    if (!AppAnalyticsExamples::me) return;
    if (Rules::IsCleared(_waveOver))
        AppAnalyticsExamples::me->OnLevelComplete(_xunhuanTypeMinus, _levelID, _waveOver);
    else
        AppAnalyticsExamples::me->OnLevelFail(_xunhuanTypeMinus, _levelID, "waveProgress = " + Progress(_waveOver));
}

void SaveManager::Server_SaveLevelXunHuan(const std::string& _levelID, int _waveOver, bool b_lookAD)
{
    if (b_lookAD) UIManager::openWait = true;
    const auto onAnswer = [this, b_lookAD](const engine::Json& answer) {
        UIManager::openWait = false;
        saveLevelDataDoing = false;
        BackendManager::me->_networkReconnectCount = 0;
        if (b_lookAD && GameManager::gameManager)
            GameManager::gameManager->victoryPanel->Get<UI_Victory>()->LockLookADBtn();
        OverSet_SaveLevelXunHuan(answer, b_lookAD);
    };
    // A result is never given up.
    const auto onFailure = [=, this](const engine::BackendError&) {
        CallPopNeedIdle([=, this] { Server_SaveLevelXunHuan(_levelID, _waveOver, b_lookAD); });
    };
    BackendManager::me->AskOnce("SaveLevelXunHuan",
                                {{"rc_saveLevel", _levelID},
                                 {"rc_lookAD", b_lookAD},
                                 {"rc_typeID", std::to_string(_xunhuanTypeMinus)},
                                 {"rc_waveProgress", Progress(_waveOver)},
                                 {"rc_waveOver", std::to_string(_waveOver)}},
                                onAnswer, onFailure);
}

void SaveManager::OverSet_SaveLevelXunHuan(const engine::Json& re, bool b_lookAD)
{
    if (re.is_null()) {
        engine::LogError("服务器保存[通关XunHuan收益]失败！");
        return;
    }
    for (const engine::Json& reward : BackendManager::jsonToArrayList(re)) {
        const int item = int(engine::LenientInt(reward, "item"));
        const int count = int(engine::LenientInt(reward, "count"));
        SetItemToLocal(item, count, true);
        dic_delayItemShow[item] += count;
        if (b_lookAD) Action_AdRewardArrived({item, count});
    }
    SaveUseLocalCount("victoryXunHuanCount", 1);
    Action_BattleCounted();
    ClearAndUpload_ReadyToServerCoins();
}

void SaveManager::CallPopNeedIdle(const std::function<void()>& saveData)
{
    UIManager::openWait = false;
    if (!UI_PopCom::me) return saveData();

    UI_PopCom::me->CallForcePopCom(LG::L_tip_networkerbcready, LG::St("L_chongshi"));
    UI_PopCom::me->OnOK(*this, [saveData] {
        UIManager::openWait = true;
        saveData();
    });
}

std::vector<std::string> SaveManager::GetLevelItemsData(const LevelDataClass& levelData) const
{
    std::vector<std::string> rewards;
    for (const std::string* cell :
         {&levelData.item1, &levelData.item2, &levelData.item3, &levelData.item4, &levelData.item5})
        if (!cell->empty() && *cell != "0") rewards.push_back(*cell);
    return rewards;
}

}  // namespace MyGame
