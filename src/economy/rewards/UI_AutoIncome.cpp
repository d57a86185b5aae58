/*
 * Shows the income that gathered while the player was away and lets them take it. GetSetTime is
 * asked on start, by the timer in OnFrame and on opening the panel; its answer goes to OverSet,
 * which fills the panel and then looks for a new day. Taking the income asks GetAllAutoItem, whose
 * answer is booked before the panel is touched. Both paths note the time in saveLastOpenTime, and
 * OpenSet reads it to decide whether the amounts on screen are recent enough.
 */
#include "economy/rewards/UI_AutoIncome.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/IdleModeManager.h"
#include "data/Tasks.h"
#include "economy/rewards/Rewards.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/IdleIncome.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

const Class<UI_AutoIncome> UI_AutoIncome::listed = Class<UI_AutoIncome>("UI_AutoIncome")
                                                       .Field("btn_callAutoIncome", &UI_AutoIncome::btn_callAutoIncome)
                                                       .Field("redPoint", &UI_AutoIncome::redPoint)
                                                       .Field("btn_GetItem", &UI_AutoIncome::btn_GetItem)
                                                       .Field("iconGrid", &UI_AutoIncome::iconGrid)
                                                       .Field("tx_canGet", &UI_AutoIncome::tx_canGet)
                                                       .Field("tx_leaveTime", &UI_AutoIncome::tx_leaveTime)
                                                       .Field("tx_maxTime", &UI_AutoIncome::tx_maxTime)
                                                       .Field("slider_time", &UI_AutoIncome::slider_time)
                                                       .Field("obj_vipBox", &UI_AutoIncome::obj_vipBox)
                                                       .Field("im_load", &UI_AutoIncome::im_load)
                                                       .Operation("BtnCloseSet", &UI_AutoIncome::BtnCloseSet)
                                                       .Operation("Tip_NotOpen", &UI_AutoIncome::Tip_NotOpen);

// A postponed question sets the one timer back instead of using a second: 180 - 10 leaves 170, so
// the limit is reached again ten seconds later.
constexpr float askEvery = 180, askAgainSoon = 10;  // real seconds
constexpr int worthAPoint = 30;                     // minutes

void UI_AutoIncome::OnStarted()
{
    btn_GetItem->pressed.Add(*this, [this] { Server_GetAllAutoItem(false); });
    btn_callAutoIncome->pressed.Add(*this, &UI_AutoIncome::OpenSet);
    Server_GetAutoData();
}

void UI_AutoIncome::OnFrame()
{
    _timer += RealFrameTime();
    if (_timer < askEvery) return;
    // A battle puts the question off without dropping it. It is tried every ten seconds, so it
    // follows soon after the battle and not up to three minutes later.
    if (IdleModeManager::b_inBattle) {
        _timer -= askAgainSoon;
        return;
    }
    Log("显示离线奖励!");  // showing the idle income
    // Reset before asking, because CheckNewDay may set the timer to 170 when the answer comes, and
    // a reset after that would undo it.
    _timer = 0;
    Server_GetAutoData();
}

void UI_AutoIncome::OpenSet()
{
    redPoint->SetActive(false);
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
    if (!SaveManager::me->weekPlayModeData) BackendManager::me->GetServer_GetPlayModeData();
    // The box keeps the state of the last answer. An active card with a hidden box therefore
    // became active since then, and the time limit on screen may be out of date.
    const bool b_cardIsNew = UI_Store::b_vipCard1Active && !obj_vipBox->IsActiveSelf();
    // Empty text means that no answer has come yet; testing it first keeps it out of
    // GetDifferTimeMinutes. A panel opened again within two minutes keeps what it shows.
    if (b_cardIsNew || saveLastOpenTime.empty() || SaveManager::GetDifferTimeMinutes(saveLastOpenTime) > 2)
        Server_GetAutoData();
}

void UI_AutoIncome::BtnCloseSet()
{
    UIManager::uiManager->ClearBlur();
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_AutoIncome::Tip_NotOpen(Ref<Object> point)
{
    point->SetActive(false);
    UIManager::uiManager->CallPrompt(LG::St("L_meiz36kf"), Prompt::brief);
}

// ---- what waits

void UI_AutoIncome::Server_GetAutoData()
{
    // The mark is taken down in two places, by OverSet and by the failure handler. A failure
    // leaves saveLastOpenTime alone, so old amounts do not pass for fresh ones.
    im_load->SetActive(true);
    BackendManager& backend = *BackendManager::me;
    backend.AskOnce("GetSetTime", {{"rc_getSetTimeData", "getdiffer"}},
                    backend.WhileThisLasts(*this, [this](const Json& answer) { OverSet(answer); }),
                    backend.WhileThisLasts(*this, [this](const BackendError&) { im_load->SetActive(false); }));
}

void UI_AutoIncome::OverSet(const Json& obj)
{
    saveLastOpenTime = SaveManager::GetLocalNowTime();
    im_load->SetActive(false);
    obj_vipBox->SetActive(UI_Store::b_vipCard1Active);

    const Json answer = BackendManager::jsonStringToHashtable(obj);
    // An empty answer ends here without a look for a new day. One that holds only b_newDay takes
    // the ShowWait branch below and still reaches CheckNewDay.
    if (answer.empty()) return ShowWait();
    if (const Json waiting = answer.value("canGetItem", Json()); waiting.empty()) {
        ShowWait();  // only the new day was worth an answer
    } else {
        ShowStaus(true, int(LenientInt(answer, "_differMinutes")));
        ShowGetSetItem(waiting);
    }
    CheckNewDay(answer);
}

void UI_AutoIncome::ShowStaus(bool b_canGet, int minutes)
{
    // The limit is in minutes, and the division drops any part of an hour. A limit of 480 would
    // give 8 hours, so 240 waiting minutes would fill half the slider.
    const int mostHours = Rules::IdleLimit(UI_Store::b_vipCard1Active) / 60;
    tx_maxTime->text = UIManager::ReplaceF1(LG::St("L_tip_auto8xiaoshi"), std::to_string(mostHours));
    tx_leaveTime->text = SaveManager::MinutesReturnDate(minutes);
    slider_time->SetValue(float(minutes) / float(mostHours * 60));
    redPoint->SetActive(minutes >= worthAPoint);
    btn_GetItem->SetEnabled(b_canGet);
    UIManager::SetImageGray(*btn_GetItem->Get<Image>(), !b_canGet);
}

void UI_AutoIncome::ShowWait()
{
    ShowStaus(false, 0);
    // Two entries of zero and not an empty list, so that gold and experience still show their
    // hourly rates.
    ShowGetSetItem({{{"item", Item::gold}, {"count", 0}}, {{"item", Item::lordExperience}, {"count", 0}}});
}

// Entries without an item, or with the text NaN as their count, are dropped first. Places are
// counted in the filtered list, so a dropped entry moves the later ones forward.
void UI_AutoIncome::ShowGetSetItem(const Json& waiting)
{
    std::vector<ItemCount> income;
    for (const Json& entry : waiting)
        if (entry.contains("item") && LenientText(entry, "count") != "NaN")
            income.push_back({int(LenientInt(entry, "item")), LenientInt(entry, "count")});
    Rewards::ShowAll(*iconGrid, income);

    for (size_t place = 0; place < income.size(); ++place) {
        if (place >= tx_canGet.size()) {  // more than there are slots
            LogError("_childID" + std::to_string(place) + "大于iconGrid中已有个数" + std::to_string(tx_canGet.size()));
            continue;
        }
        const bool b_gold = income[place].item == Item::gold;
        // Whatever is not gold gets the experience rate. Rates come by the minute and are shown by
        // the hour, so 5 a minute reads as 300.
        const int perMinute = b_gold ? SaveManager::me->_NowOneMinutesGold() : SaveManager::me->_NowOneMinutesEXP();
        tx_canGet[place]->text = UIManager::ReplaceF1(LG::St("L_timeonexiaos"), std::to_string(perMinute * 60));
    }
}

static std::string NewsOfDay()
{
    const std::string news = LG::St("L_tip_newdayrestart");
    if (IdleModeManager::B_BattleRuns()) return news + "<br>" + LG::St("L_tip_newdaybattle");
    return IdleModeManager::B_ResultWaits() ? news + "<br>" + LG::St("L_tip_newdayresult") : news;
}

// The account has to be loaded anew for a new day. That ends whatever is going on, so it is no time to say so.
void UI_AutoIncome::CheckNewDay(const Json& answer)
{
    if (!answer.value("b_newDay", false) || UI_PopCom::me->b_iAmOpen) return;
    if (!LobbyManager::me->B_IsQuiet()) {
        // The news is not kept. The backend is asked again in ten seconds, and its next answer
        // decides whether there is still a new day to announce.
        _timer = askEvery - askAgainSoon;
        return;
    }
    UI_PopCom::me->CallPopCom(NewsOfDay(), LG::St("L_queding"), LG::St("L_tip_newdaytitle"));
    UI_PopCom::me->OnOK(*this, [] {
        UIManager::uiManager->ClearBlur();
        BackendManager::me->ErrorToRetrun(false);
    });
}

// ---- taking it

void UI_AutoIncome::Server_GetAllAutoItem(bool b_notClose)
{
    im_load->SetActive(true);
    // Holds a Ref to the panel and tests it, unlike the failure handler, which goes through
    // WhileThisLasts. The income has to be booked even if the panel is gone when the answer comes;
    // only the display depends on it.
    const auto onAnswer = [panel = Ref(*this), b_notClose](const Json& answer) {
        const std::vector<ItemCount> income = Rewards::Receive(answer);
        Rewards::Fly(income);
        if (!income.empty()) SaveManager::me->AddTaskMainAndSave(TaskType::getAutoTimeGold);
        if (panel) panel->OverSet_GetAllAutoItem(!income.empty(), b_notClose);
    };
    BackendManager& backend = *BackendManager::me;
    backend.AskOnce("GetAllAutoItem", {{"rc_getAllItem", "get"}}, onAnswer,
                    backend.WhileThisLasts(*this, [this](const BackendError&) { im_load->SetActive(false); }));
}

void UI_AutoIncome::OverSet_GetAllAutoItem(bool b_collected, bool b_notClose)
{
    im_load->SetActive(false);
    if (!b_collected) return;

    // The zeros shown next count as a fresh answer, so opening the panel again within two minutes
    // need not ask.
    saveLastOpenTime = SaveManager::GetLocalNowTime();
    ShowWait();
    LobbyManager::me->CheckLordLevelUp();
    if (!b_notClose) BtnCloseSet();
}

}  // namespace MyGame
