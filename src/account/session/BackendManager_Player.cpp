#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "engine/text/Unicode.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::Json;

constexpr int goldOfNewName = 1000;

// ---- the name: first the one that no other player may have, then the one that the game shows

void BackendManager::SetUserName(std::string inputName, bool b_free)
{
    UIManager::openWait = true;
    if (engine::Length16(inputName) <= 2) inputName += " ";  // the backend takes no shorter names
    const auto onTaken = [](const engine::BackendError&) {
        UIManager::openWait = false;
        UIManager::uiManager->CallPrompt(LG::St("L_tip_nameishave"), Prompt::lasting);
    };
    const auto onAccepted = [this, inputName, b_free](const engine::Done&) { SetUserName_Server(inputName, b_free); };
    engine::BackendClient::SetDisplayName(inputName, WhileThisLasts(onAccepted), WhileThisLasts(onTaken));
}

void BackendManager::SetUserName_Server(const std::string& inputName, bool b_free)
{
    const auto onAnswer = [=](const Json& answer) {
        UIManager::openWait = false;
        if (answer != true) {
            engine::Log("改名失败！");
            UIManager::uiManager->CallPrompt(LG::St("L_tip_haveerst"), Prompt::lasting);
            return;
        }
        UIManager::uiManager->CallPrompt(LG::L_zxchenggong, Prompt::strong);
        userName = inputName;
        Action_NameChanged(inputName);
        if (!b_free) SaveManager::me->SetItemToLocal(Item::gold, goldOfNewName, false);
    };
    Ask("SetUserName", {{"rc_name", inputName}, {"rc_free", b_free ? "true" : "false"}, {"rc_language", language}},
        onAnswer, {.resends = 6});
}

// ---- the portrait. One that could not be saved waits for the next time.

void BackendManager::SaveToServer_LordHeadID()
{
    if (lordHeadID.empty()) return;
    AskOnce("ChangeLordHead", {{"rc_newID", lordHeadID}}, [this](const Json& answer) {
        if (answer == "1")
            lordHeadID.clear();
        else
            engine::Log("失败：最新[玩家头像]到服务返回为false");
    });
}

// ---- boxes

void BackendManager::SaveToServer_OpenBox(int myLine)
{
    UIManager::uiManager->CallWaitBuyPannle(true, LG::L_kaisuodoing);
    Ask("OpenBox", {{"rc_boxLine", std::to_string(myLine)}}, [this, myLine](const Json& answer) {
        UIManager::uiManager->ForceCloseWaitBuy();
        OpenBox_OverSet(answer, myLine);
    });
}

void BackendManager::OpenBox_OverSet(const Json& obj, int myLine)
{
    const Json items = jsonToArrayList(obj);
    if (items.empty()) {
        engine::LogError("失败：宝箱数据有误");
        return;
    }
    SaveManager& player = *SaveManager::me;
    player.SetItemToLocal(myLine, player.dic_HaveItems[myLine], false);
    std::vector<Reward> rewards;
    for (const Json& item : items) {
        const int line = int(engine::LenientInt(item, "item"));
        const int count = int(engine::LenientInt(item, "count"));
        player.SetItemToLocal(line, count, true);
        rewards.push_back(Reward::OfItem({line, count}));
    }
    ItemManager::Action_ShowRewards(rewards);
}

void BackendManager::GetServer_GetPlayModeData()
{
    Ask("PlayModeWeek", {{"rc_get", "get"}},
        [](const Json& answer) { SaveManager::me->weekPlayModeData = !answer.is_null(); }, {"保存失败！"});
}

}  // namespace MyGame
