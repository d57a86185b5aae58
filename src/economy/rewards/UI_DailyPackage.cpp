/*
 * Offers two sign-in tracks in the lobby and fills the board on which their days are claimed. The
 * state of a track lies in dic_dailyLine_Status as text, with count for the days taken and canGet
 * for whether the next one is due; buttons, red points and day heads are worked out from it. A
 * claim goes to the backend, GetDailyPackage_OverSet books the answer and moves the track on, and
 * the show step updates the board and the red point.
 */
#include "economy/rewards/UI_DailyPackage.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Items.h"
#include "economy/rewards/Rewards.h"
#include "economy/rewards/UI_Out7Day.h"
#include "economy/services/AttributionManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "progression/roles/UI_ChBag.h"
#include "rules/Claims.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_DailyPackage> UI_DailyPackage::listed =
    Class<UI_DailyPackage>("UI_DailyPackage")
        .Field("btn_page_qiandao0", &UI_DailyPackage::btn_page_qiandao0)
        .Field("btn_page_qiandao1", &UI_DailyPackage::btn_page_qiandao1)
        .Field("redPoint_qiandao0", &UI_DailyPackage::redPoint_qiandao0)
        .Field("redPoint_qiandao1", &UI_DailyPackage::redPoint_qiandao1)
        .Operation("BtnCallOut7DailyMp", &UI_DailyPackage::BtnCallOut7DailyMp)
        .Operation("BtnCloseSet", &UI_DailyPackage::BtnCloseSet);

static int TrackNumber(int dailyType, const std::string& key)
{
    // A missing track or key falls back to empty text, and the preset 0 is there for that case:
    // such a track has no days taken.
    int number = 0;
    ReadNumber(ValueOr(ValueOr(SaveManager::me->dic_dailyLine_Status, dailyType, {}), key, ""), number);
    return number;
}

static int DaysTaken(int dailyType) { return TrackNumber(dailyType, "count"); }

// The first day waits for no midnight.
static bool B_NextDayIsDue(int dailyType)
{
    // The order matters. Indexing would add a missing track, but a count other than 0 shows that
    // the track is already there.
    return DaysTaken(dailyType) == 0 ||
           ValueOr(SaveManager::me->dic_dailyLine_Status[dailyType], "canGet", "") == "true";
}

// ---- in the lobby

void UI_DailyPackage::OnStarted() { StartRoutine(AwakeSet()); }

Routine UI_DailyPackage::AwakeSet()
{
    // Both buttons stay hidden until the pack data has arrived, and remain so if the save then
    // holds no tracks.
    btn_page_qiandao0->object->SetActive(false);
    btn_page_qiandao1->object->SetActive(false);
    co_await Until([] { return SaveManager::me->dataPackM.Count() > 0; });
    if (SaveManager::me->dic_dailyLine_Status.empty()) co_return;
    ShowTrack(0);
    ShowTrack(1);
}

void UI_DailyPackage::ShowTrack(int dailyType)
{
    // If there are seven days, a count of 6 still offers the track and 7 hides it. Track 1 also
    // needs enough minutes away, and a missing entry reads as 0.
    const bool b_offered = DaysTaken(dailyType) < Rules::signInDays &&
                           (dailyType == 0 || TrackNumber(1, "_huiguiMinutes") >= Rules::minutesAwayForReturn);
    (dailyType == 0 ? btn_page_qiandao0 : btn_page_qiandao1)->object->SetActive(b_offered);
    ShowRed(dailyType, b_offered && B_NextDayIsDue(dailyType));
}

void UI_DailyPackage::ShowRed(int dailyType, bool b_on)
{
    (dailyType == 0 ? redPoint_qiandao0 : redPoint_qiandao1)->SetActive(b_on);
}

// ---- the board

void UI_DailyPackage::BtnCallOut7DailyMp(int dailyType)
{
    const Ref<Object> board = UIManager::uiManager->CallOncePackUI("MP_7Day");
    if (!board) return;
    uI_Out7Day = board->Get<UI_Out7Day>();
    UIManager::uiManager->SetOpenPannel_LastSibling(*board);
    AttributionManager::Attribution_ClickSystem("7Daily");
    uI_Out7Day->CallMeSetTitle(dailyType);
    Set7DayBtns(dailyType);
}

void UI_DailyPackage::BtnCloseSet()
{
    if (uI_Out7Day) uI_Out7Day->BtnCloseSet();
}

void UI_DailyPackage::Set7DayBtns(int dailyType)
{
    for (int day = 1; day <= Rules::signInDays; ++day) {
        // With a count of 2 and canGet at true, days 1 and 2 are taken, day 3 can be claimed and
        // later ones are locked. With canGet at false, day 3 is locked too.
        const bool b_next = day == DaysTaken(dailyType) + 1 && B_NextDayIsDue(dailyType);
        const DayStatus status = day <= DaysTaken(dailyType) ? DayStatus::getOver
                                 : b_next                    ? DayStatus::canGet
                                                             : DayStatus::lock;
        const int pack = TrackNumber(dailyType, "day" + std::to_string(day) + "_itemLine");
        // The handler passes on the track but not the day, so the request does not say which day
        // was pressed.
        uI_Out7Day->SetDayHead(day, pack, status, [this, dailyType] { ToServer_Get(dailyType); });
    }
}

static bool B_IsNothing(const Json& answer) { return BackendManager::jsonStringToHashtable(answer).empty(); }

static void GetDailyPackage_OverSet(const Json& obj, int dailyType)
{
    if (B_IsNothing(obj)) return Log("失败：返回为0");  // nothing was given

    const Json answer = BackendManager::jsonStringToHashtable(obj);
    Rewards::Fly(Rewards::Receive(answer.value("item", Json::array())));
    if (answer.contains("role")) {
        const int role = int(LenientInt(answer, "role"));
        // The role goes through UI_ChBag when there is one and straight into the save otherwise,
        // so a claim does not depend on the bag.
        if (UI_ChBag::me)
            UI_ChBag::Action_CreatRoleAndShow(role);
        else
            SaveManager::me->AddRole(role);
    }
    std::map<std::string, std::string>& track = SaveManager::me->dic_dailyLine_Status[dailyType];
    // Both entries have to change. A count of 0 makes a day due whatever canGet says, so after the
    // first claim it is the raised count that lets false take effect.
    track["count"] = std::to_string(DaysTaken(dailyType) + 1);
    track["canGet"] = "false";
}

void UI_DailyPackage::ToServer_Get(int dailyType)
{
    // This step needs the component, and tests for the board because that may be gone when the
    // answer comes. The booking below captures just the track number and needs neither.
    const auto show = [this, dailyType](const Json& answer) {
        if (B_IsNothing(answer)) return;
        if (uI_Out7Day) uI_Out7Day->SetToGetOver();
        ShowRed(dailyType, false);
    };
    BackendManager::me->AskWaiting(
        *this, "GetDailyPackage", {{"rc_dataDailyLine", std::to_string(dailyType)}},
        {.book = [dailyType](const Json& answer) { GetDailyPackage_OverSet(answer, dailyType); },
         .show = show,
         .refused = [] { Log("失败：返回为0"); },                     // nothing was given
         .failed = [](const BackendError&) { Log("链接失败！"); }});  // no connection
}

}  // namespace MyGame
