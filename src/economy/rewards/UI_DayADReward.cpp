#include "economy/rewards/UI_DayADReward.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "economy/services/ADManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_DayADReward> UI_DayADReward::listed = Class<UI_DayADReward>("UI_DayADReward")
                                                         .Field("btn_outIn", &UI_DayADReward::btn_outIn)
                                                         .Operation("BtnCall", &UI_DayADReward::BtnCall);

constexpr int rewardsADay = 3;
constexpr int withoutAd = 1;

static std::string& Claimed() { return SaveManager::me->dic_saveTime_data["dayADgetOverCount"]; }
static int ClaimedCount() { return std::atoi(Claimed().c_str()); }

void UI_DayADReward::InitMe()
{
    if (ClaimedCount() < rewardsADay) return;
    if (M_DayADReward) BtnCloseSet();
    if (btn_outIn) btn_outIn->Destroy();
}

void UI_DayADReward::BtnCall()
{
    M_DayADReward = UIManager::uiManager->CallOnceUI("M_DayADReward");
    if (!M_DayADReward) return;
    const Ref<Button> close = M_DayADReward->Find("btn_close")->Get<Button>();
    close->pressed.Set(*this, &UI_DayADReward::BtnCloseSet);
    ShowButtons();
    UIManager::uiManager->SetOpenPannel_LastSibling(*M_DayADReward);
}

void UI_DayADReward::BtnCloseSet()
{
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->CloseOnce(*M_DayADReward);
}

void UI_DayADReward::ShowButtons()
{
    if (!M_DayADReward) return;
    const int next = ClaimedCount();
    for (int reward = 0; reward < rewardsADay; ++reward) {
        const Object& shown = *M_DayADReward->Find("btn_reward_" + std::to_string(reward));
        shown.Child(0)->SetActive(reward == next);
        shown.FindChild("over")->SetActive(reward < next);
        shown.FindChild("lock")->SetActive(reward > next);

        const Ref<Button> button = shown.Get<Button>();
        button->SetEnabled(reward == next);
        button->pressed.Set(*this, [this, reward] { GetReward(reward); });
    }
}

void UI_DayADReward::GetReward(int rewardID)
{
    if (rewardID == withoutAd)
        ToServer_GetReward(rewardID);
    else
        ADManager::me->ShowRewardedVideo_Action(*this, [this, rewardID] { ToServer_GetReward(rewardID); });
}

void UI_DayADReward::ToServer_GetReward(int rewardID)
{
    UIManager::openWait = true;
    const auto onAnswer = [me = Ref(*this), rewardID](const Json& answer) {
        UIManager::openWait = false;
        if (answer.is_null()) return LogError("OverDayADReward ERROR!");
        if (me) me->ToServer_GetReward_OverSet(answer, rewardID);
    };
    BackendManager::me->Ask("OverDayADReward", {{"rc_rewardID", std::to_string(rewardID)}}, onAnswer,
                            {"链接失败，重新尝试"});
}

void UI_DayADReward::ToServer_GetReward_OverSet(const Json& answer, int rewardID)
{
    if (rewardID != withoutAd) SaveManager::me->AddTaskMainAndSave(TaskType::ADCount);
    Rewards::Fly(Rewards::Receive(answer));
    Claimed() = std::to_string(ClaimedCount() + 1);
    ShowButtons();
    InitMe();
}

}  // namespace MyGame
