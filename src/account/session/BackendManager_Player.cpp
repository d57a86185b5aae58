#include "account/player/Grants.h"
#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "engine/text/Unicode.h"
#include "rules/Names.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::Json;

// ---- the name: first the one that no other player may have, then the one that the game shows

void BackendManager::SetUserName(std::string inputName, bool b_free)
{
    if (engine::Length16(inputName) <= 2) inputName += " ";  // the backend takes no shorter names
    Cloud_ChangeDisplayName(inputName, b_free);
}

void BackendManager::Cloud_ChangeDisplayName(const std::string& inputName, bool b_free)
{
    UIManager::openWait = true;
    const auto onTaken = [](const engine::BackendError&) {
        UIManager::openWait = false;
        UIManager::uiManager->CallPrompt(LG::St("L_tip_nameishave"), Prompt::lasting);
    };
    const auto onAccepted = [this, inputName, b_free](const engine::Done&) { SetUserName_Server(inputName, b_free); };
    engine::BackendClient::SetDisplayName(inputName, WhileThisLasts(*this, onAccepted), WhileThisLasts(*this, onTaken));
}

void BackendManager::SetUserName_Server(const std::string& inputName, bool b_free)
{
    const auto onAnswer = [=, this](const Json& answer) {
        UIManager::openWait = false;
        SetUserName_OverSet(answer == true, inputName, b_free);
    };
    const auto onFailure = [=, this](const engine::BackendError&) {
        constexpr int resends = 6;
        if (MayTryAgain(resends)) Cloud_ChangeDisplayName(inputName, b_free);
    };
    AskOnce("SetUserName", {{"rc_name", inputName}, {"rc_free", b_free ? "true" : "false"}, {"rc_language", language}},
            onAnswer, onFailure);
}

void BackendManager::SetUserName_OverSet(bool re, const std::string& inputName, bool b_free)
{
    _networkReconnectCount = 0;
    if (!re) {
        engine::Log("改名失败！");  // the name was refused
        return UIManager::uiManager->CallPrompt(LG::St("L_tip_haveerst"), Prompt::lasting);
    }
    // The backend has booked both, also when the lobby has gone meanwhile.
    userName = inputName;
    if (!b_free) SaveManager::me->Pay({Item::gold, Rules::goldOfNewName});
    if (!InLobby()) return;

    Action_NameChanged(inputName);
    UIManager::uiManager->CallPrompt(LG::St("L_ui_renamed"), Prompt::strong);
}

// ---- the portrait. One that could not be saved waits for the next time.

void BackendManager::SaveToServer_LordHeadID()
{
    if (lordHeadID.empty()) return;
    const auto onAnswer = [this, sent = lordHeadID](const Json& answer) {
        if (engine::TextOf(answer) != "1") return engine::Log("失败：最新[玩家头像]到服务返回为false");  // refused
        if (lordHeadID == sent) lordHeadID.clear();
        engine::Log("保存最新[玩家头像]到服务器！");  // the portrait is saved
    };
    AskOnce("ChangeLordHead", {{"rc_newID", lordHeadID}}, onAnswer,
            [](const engine::BackendError&) { engine::Log("链接失败！"); });  // no connection
}

// ---- boxes

void BackendManager::SaveToServer_OpenBox(int myLine)
{
    UIManager::uiManager->CallWaitBuyPannle(true, LG::L_kaisuodoing);
    Ask("OpenBox", {{"rc_boxLine", std::to_string(myLine)}},
        [this, myLine](const Json& answer) { OpenBox_OverSet(answer, myLine); });
}

void BackendManager::OpenBox_OverSet(const Json& obj, int myLine)
{
    UIManager::uiManager->ForceCloseWaitBuy();
    if (obj.is_null()) return engine::LogError("失败：宝箱obj == null");            // the boxes got no answer
    if (engine::TextOf(obj) == "0") return engine::LogError("失败：宝箱数据有误");  // or a wrong one

    SaveManager::me->Pay({myLine, SaveManager::me->Stock(myLine)});
    ItemManager::Action_ShowRewards(RewardsOf(Rewards::Receive(obj)));
}

// ---- the modes of the week

void BackendManager::GetServer_GetPlayModeData()
{
    const auto onAnswer = [](const Json& answer) {
        if (answer.is_null()) return;
        const Json modes = jsonStringToHashtable(answer);
        SaveManager::Texts& kept = SaveManager::me->weekPlayModeData.emplace();
        for (const auto& [name, value] : modes.items()) kept[name] = engine::TextOf(value);
    };
    Ask("PlayModeWeek", {{"rc_get", "get"}}, onAnswer, {"保存失败！"});  // not saved
}

}  // namespace MyGame
