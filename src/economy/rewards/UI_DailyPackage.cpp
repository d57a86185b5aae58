#include "economy/rewards/UI_DailyPackage.h"

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "economy/rewards/UI_Out7Day.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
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

constexpr int days = 7;
constexpr int awayForReturn = 21600;  // minutes

struct Track {
    int count = 0;          // days taken
    bool b_canGet = false;  // the next one, today
    int awayMinutes = 0;
};

static std::map<std::string, std::string>& Saved(int dailyType)
{
    return SaveManager::me->dic_dailyLine_Status[dailyType];
}

static Track TrackOf(int dailyType)
{
    const auto number = [&](const char* key) { return std::atoi(ValueOr(Saved(dailyType), key, "0").c_str()); };
    const int count = number("count");
    return {count, count == 0 || ValueOr(Saved(dailyType), "canGet", "") == "true", number("_huiguiMinutes")};
}

// ---- in the lobby

void UI_DailyPackage::OnStarted() { StartRoutine(AwakeSet()); }

Routine UI_DailyPackage::AwakeSet()
{
    btn_page_qiandao0->object->SetActive(false);
    btn_page_qiandao1->object->SetActive(false);
    co_await Until([] { return SaveManager::me->dataPackM.Count() > 0; });
    if (SaveManager::me->dic_dailyLine_Status.empty()) co_return;
    ShowTrack(0);
    ShowTrack(1);
}

void UI_DailyPackage::ShowTrack(int dailyType)
{
    const Track track = TrackOf(dailyType);
    const bool b_offered = track.count < days && (dailyType == 0 || track.awayMinutes >= awayForReturn);
    (dailyType == 0 ? btn_page_qiandao0 : btn_page_qiandao1)->object->SetActive(b_offered);
    ShowRed(dailyType, b_offered && track.b_canGet);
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
    uI_Out7Day->CallMeSetTitle(dailyType);
    Set7DayBtns(dailyType);
}

void UI_DailyPackage::BtnCloseSet()
{
    if (uI_Out7Day) uI_Out7Day->BtnCloseSet();
}

void UI_DailyPackage::Set7DayBtns(int dailyType)
{
    const Track track = TrackOf(dailyType);
    for (int day = 1; day <= days; ++day) {
        const bool b_next = day == track.count + 1 && track.b_canGet;
        const DayStatus status = day <= track.count ? DayStatus::getOver : b_next ? DayStatus::canGet : DayStatus::lock;
        const std::string pack = ValueOr(Saved(dailyType), "day" + std::to_string(day) + "_itemLine", "0");
        uI_Out7Day->SetDayHead(day, std::atoi(pack.c_str()), status, [this, dailyType] { ToServer_Get(dailyType); });
    }
}

void UI_DailyPackage::ToServer_Get(int dailyType)
{
    UIManager::openWait = true;
    BackendManager::me->AskOnce(
        "GetDailyPackage", {{"rc_dataDailyLine", std::to_string(dailyType)}},
        [me = Ref(*this), dailyType](const Json& answer) {
            UIManager::openWait = false;
            if (me) me->GetDailyPackage_OverSet(answer, dailyType);
        },
        [](const BackendError&) {
            UIManager::openWait = false;
            Log("链接失败！");
        });
}

void UI_DailyPackage::GetDailyPackage_OverSet(const Json& obj, int dailyType)
{
    const Json answer = BackendManager::jsonStringToHashtable(obj);
    if (answer.empty()) return Log("失败：返回为0");

    Rewards::Fly(Rewards::Receive(answer.value("item", Json::array())));
    if (answer.contains("role")) {
        const int role = int(LenientInt(answer, "role"));
        SaveManager::me->AddRole(role);
        ItemManager::Action_ShowRewards({Reward::OfRole(role)});
    }
    Saved(dailyType)["count"] = std::to_string(TrackOf(dailyType).count + 1);
    Saved(dailyType)["canGet"] = "false";
    if (uI_Out7Day) uI_Out7Day->SetToGetOver();
    ShowRed(dailyType, false);
}

}  // namespace MyGame
