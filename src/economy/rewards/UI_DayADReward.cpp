/*
 * Hands out the daily rewards in order and keeps the panel and the lobby button in step with them.
 * One saved number, read by ClaimedCount, drives everything: it is both how many were claimed and
 * the index of the next. A press goes to GetReward, which shows an ad first where one is due, and
 * then to the backend. The answer raises the number, after which ShowButtons and InitMe draw the
 * new state.
 */
#include "economy/rewards/UI_DayADReward.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Tasks.h"
#include "economy/rewards/Rewards.h"
#include "economy/services/ADManager.h"
#include "economy/services/AttributionManager.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreLayoutSet.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/widgets/UI_GoToPannel.h"

namespace MyGame {

using namespace engine;

const Class<UI_DayADRewardButton> UI_DayADRewardButton::listed = Class<UI_DayADRewardButton>("UI_DayADRewardButton")
                                                                     .Field("canGet", &UI_DayADRewardButton::canGet)
                                                                     .Field("over", &UI_DayADRewardButton::over)
                                                                     .Field("lock", &UI_DayADRewardButton::lock)
                                                                     .Field("tx_how", &UI_DayADRewardButton::tx_how);

const Class<UI_DayADRewardPanel> UI_DayADRewardPanel::listed =
    Class<UI_DayADRewardPanel>("UI_DayADRewardPanel")
        .Field("btn_close", &UI_DayADRewardPanel::btn_close)
        .Field("btn_removeAD", &UI_DayADRewardPanel::btn_removeAD)
        .Field("noMoreAds", &UI_DayADRewardPanel::noMoreAds)
        .Field("btn_rewards", &UI_DayADRewardPanel::btn_rewards);

const Class<UI_DayADReward> UI_DayADReward::listed = Class<UI_DayADReward>("UI_DayADReward")
                                                         .Field("btn_outIn", &UI_DayADReward::btn_outIn)
                                                         .Field("redPoint", &UI_DayADReward::redPoint)
                                                         .Field("goToMall", &UI_DayADReward::goToMall)
                                                         .Operation("BtnCall", &UI_DayADReward::BtnCall);

constexpr int rewardsADay = 3;
// An index counted from 0, so this is the second of the three.
constexpr int withoutAd = 1;
// The same key serves for reading through SavedInt and for writing into dic_saveTime_data, so the
// two have to stay together.
constexpr const char* keyName = "dayADgetOverCount";

// A negative saved value is read as none claimed, which keeps the result usable as an index.
static int ClaimedCount() { return std::max(SaveManager::me->SavedInt(keyName), 0); }

void UI_DayADReward::InitMe()
{
    // Runs on start and again after each claim. The point shows at a count of 1 and goes again at
    // 2.
    if (redPoint) redPoint->SetActive(ClaimedCount() == withoutAd);
    if (ClaimedCount() < rewardsADay) return;
    if (M_DayADReward) BtnCloseSet();
    if (btn_outIn) btn_outIn->Destroy();
}

void UI_DayADReward::BtnCall()
{
    M_DayADReward = UIManager::uiManager->CallOnceUI("M_DayADReward")->Get<UI_DayADRewardPanel>();
    // Set and not Add, since BtnCall can run many times and one press should lead to one call.
    M_DayADReward->btn_close->pressed.Set(*this, &UI_DayADReward::BtnCloseSet);
    M_DayADReward->btn_removeAD->pressed.Set(*this, &UI_DayADReward::BtnRemoveAD);
    M_DayADReward->btn_removeAD->object->SetActive(!UI_Store::b_offADIsActive);
    M_DayADReward->noMoreAds->SetActive(UI_Store::b_offADIsActive);
    ShowButtons();
    UIManager::uiManager->SetOpenPannel_LastSibling(*M_DayADReward->object);
}

void UI_DayADReward::BtnCloseSet()
{
    // Needs an open panel, because the reference is used without a test. InitMe tests it first;
    // the other calls come from the panel's own buttons.
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->CloseOnce(*M_DayADReward->object);
}

void UI_DayADReward::BtnRemoveAD()
{
    BtnCloseSet();
    UI_Store::me->uI_StoreLayoutSet->FindToStoreHead("NoADPack");
    goToMall->Go();
}

void UI_DayADReward::ShowButtons()
{
    // The panel may have been closed while the backend was asked.
    if (!M_DayADReward) return;
    const int next = ClaimedCount();
    for (int reward = 0; reward < rewardsADay; ++reward) {
        const UI_DayADRewardButton& shown = *M_DayADReward->btn_rewards.at(reward);
        // With a count of 1, reward 0 is over, reward 1 can be taken and reward 2 is locked. At 3
        // all of them are over.
        shown.canGet->SetActive(reward == next);
        shown.over->SetActive(reward < next);
        shown.lock->SetActive(reward > next);
        shown.tx_how->text = LG::St(reward == withoutAd ? "L_lingqu" : ADManager::ButtonTerm());

        const Ref<Button> button = shown.Get<Button>();
        button->SetEnabled(reward == next);
        button->pressed.Set(*this, [this, reward] { GetReward(reward); });
    }
}

void UI_DayADReward::GetReward(int rewardID)
{
    if (rewardID == withoutAd) return ToServer_GetReward(rewardID);

    // The backend is asked from the ad's callback, while the report to AttributionManager goes out
    // right after the ad is requested and does not wait for it.
    ADManager::me->ShowRewardedVideo_Action(*this, [this, rewardID] { ToServer_GetReward(rewardID); });
    AttributionManager::Attribution_LookAD_DailyReward(rewardID);
}

static void ToServer_GetReward_OverSet(const Json& answer, int rewardID)
{
    // The reward without an ad must not count toward the task of watching ads.
    if (rewardID != withoutAd) SaveManager::me->AddTaskMainAndSave(TaskType::ADCount);
    Rewards::Fly(Rewards::Receive(answer));
    // The number moves on only here, once an answer is booked, so a failed request leaves the same
    // reward next.
    SaveManager::me->dic_saveTime_data[keyName] = std::to_string(ClaimedCount() + 1);
}

void UI_DayADReward::ToServer_GetReward(int rewardID)
{
    const auto book = [rewardID](const Json& answer) { ToServer_GetReward_OverSet(answer, rewardID); };
    const auto show = [this](const Json&) {
        // The buttons are redrawn while the panel is still there; after the last reward InitMe
        // closes it and destroys the way in.
        ShowButtons();
        InitMe();
    };
    BackendManager::me->AskWaiting(*this, "OverDayADReward", {{"rc_rewardID", std::to_string(rewardID)}},
                                   {book, show, [] { LogError("OverDayADReward ERROR!"); }},
                                   {"链接失败，重新尝试"});  // no connection, trying again
}

}  // namespace MyGame
