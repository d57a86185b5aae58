#include "progression/talents/UI_TalentBox.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Talents.h"
#include "data/Tasks.h"
#include "economy/services/AttributionManager.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/UI_ShowGetTalent.h"
#include "progression/talents/UI_TalentGacha.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/Rgb.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentBox> UI_TalentBox::listed =
    Class<UI_TalentBox>("UI_TalentBox")
        .Field("myTypeID", &UI_TalentBox::myTypeID)
        .Field("_myCount", &UI_TalentBox::_myCount)
        .Field("b_isInStoreTalentGacha", &UI_TalentBox::b_isInStoreTalentGacha)
        .Field("btn_buy", &UI_TalentBox::btn_buy)
        .Optional("tx_detail", &UI_TalentBox::tx_detail)
        .Optional("tx_btn", &UI_TalentBox::tx_btn)
        .Optional("redPoint_free", &UI_TalentBox::redPoint_free);

// ---- the free box. It goes by the backend's clock: game time would run ahead of it in a battle.

constexpr int untilNextFreeBox = Rules::secondsBetweenFreeTalentBoxes + 65;  // more than due, as clocks differ

static int SecondsToFreeBox()
{
    const auto& times = SaveManager::me->dic_saveTime_data;
    const auto last = times.find("normalTalentBox_LastTime");
    if (last == times.end()) return 0;
    return std::max(untilNextFreeBox - SaveManager::me->SecondsSince(last->second), 0);
}

static const char* StatusOfFreeBox()
{
    if (SaveManager::me->SavedInt("freeCount") >= Rules::freeTalentBoxesPerDay) return "lock";
    return SecondsToFreeBox() > 0 ? "countTime" : "free";
}

bool UI_TalentBox::B_FreeIsReady() { return StatusOfFreeBox() == std::string_view("free"); }

// ---- the button

void UI_TalentBox::AwakeSetMe() { SetStatus(B_IsFree() ? StatusOfFreeBox() : "normal"); }

void UI_TalentBox::SetStatus(const std::string& statusName)
{
    status = statusName;
    const bool b_waits = status == "countTime" || status == "lock";
    btn_buy->pressed.Clear();
    if (!b_waits) btn_buy->pressed.Add(*this, &UI_TalentBox::BuyBox);
    if (!b_waits && status != "free") return;

    UIManager::SetImageGray(*btn_buy->Get<Image>(), b_waits);
    if (tx_btn) tx_btn->colour = Rgb(b_waits ? 0x5A5A5A : 0x241036);
    if (redPoint_free) redPoint_free->SetActive(!b_waits);
    if (!tx_detail) return;
    tx_detail->text = status == "countTime" ? UIManager::GetRealTime(float(SecondsToFreeBox()))
                                            : LG::St(status == "lock" ? "L_todayismax" : "L_free");
}

void UI_TalentBox::OnFrame()
{
    const bool b_seen = b_isInStoreTalentGacha ? UI_Store::b_Opening : UI_TalentGacha::me->b_iAmOpen;
    if (!B_IsFree() || !b_seen) return;

    _coutTime += FrameTime();
    if (_coutTime <= 1 && status == StatusOfFreeBox()) return;
    _coutTime = 0;
    AwakeSetMe();
}

void UI_TalentBox::BuyBox()
{
    constexpr int ticketsInStore = 5;  // line of the diamond store
    if (B_IsFree() && !B_FreeIsReady()) return;
    if (!B_IsFree() && !SaveManager::me->CanPay({Item::talentTicket, _myCount})) {
        UI_Store::me->BtnSearchAndOpenStoreHead(ticketsInStore);
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    }
    if (b_isInStoreTalentGacha) {
        UI_ShowGetTalent::b_frmStore = true;
        UI_Store::me->CloseMeSet();
        UIManager::uiManager->SetChildClosePannel(*UIManager::uiManager->main);
    }

    BackendManager::me->talentBoxIsGetOver = false;
    UI_ShowGetTalent::Action_CallShowMe(_myCount);
    const auto onAnswer = [b_free = B_IsFree(), tickets = _myCount](const Json& answer) {
        Cloud_BuyTalentBox_OverSet(answer, b_free, tickets);
    };
    BackendManager::me->Ask("BuyTalentBox", {{"rc_typeID", myTypeID}, {"rc_count", std::to_string(_myCount)}}, onAnswer,
                            {.failure = "链接失败！再次尝试", .resends = 4});  // no connection, trying again
    AttributionManager::Attribution_BuyTalentBox();
}

// ---- the answer

// None unless there is a talent of the table for each card.
static std::vector<int> DrawnTalents(const Json& answer, int cards)
{
    if (!answer.is_object() || !answer.contains("talentArry")) return {};
    std::vector<int> lines;
    for (const Json& talent : answer["talentArry"]) {
        const int line = int(LenientInt(talent, "talentKey"));
        if (line >= 0 && line < SaveManager::me->dataTalent.Count()) lines.push_back(line);
    }
    return int(lines.size()) < cards ? std::vector<int>() : lines;
}

static void SetRemainCount()
{
    SaveManager& player = *SaveManager::me;
    player.dic_saveTime_data["freeCount"] = std::to_string(player.SavedInt("freeCount") + 1);
    player.dic_saveTime_data["normalTalentBox_LastTime"] = player.GetNowJetTime();
}

// The guarantees of the paid boxes.
static void BaoDiRefresh(const Json& answer)
{
    const Json guarantees = answer.value("/timeJson/TXTalentBox"_json_pointer, Json::object());
    const std::pair<const char*, const char*> names[] = {{"baodiCount", "TXTalentBox_BaoDiCountQ4"},
                                                         {"baodiGet", "TXTalentBox_BaoDiGetQ4"},
                                                         {"baodiCountQ3", "TXTalentBox_BaoDiCountQ3"}};
    auto& saved = SaveManager::me->dic_saveTime_data;
    for (const auto& [sent, kept] : names)
        if (guarantees.contains(sent) && saved.contains(kept)) saved[kept] = LenientText(guarantees, sent);
    if (UI_TalentGacha::me) UI_TalentGacha::me->ResetBaoDiShow();
}

void UI_TalentBox::Cloud_BuyTalentBox_OverSet(const Json& answer, bool b_free, int tickets)
{
    SaveManager& player = *SaveManager::me;
    BackendManager::me->talentBoxIsGetOver = true;
    const std::vector<int> lines = DrawnTalents(answer, tickets);
    if (lines.empty()) {
        if (UI_PopCom::me) UIManager::uiManager->SetClosePannel(*UI_PopCom::me->object);
        UI_ShowGetTalent::Action_CloseBtnInvoke();
        return LogError("失败：返回为null");  // the answer is empty
    }

    if (UI_ShowGetTalent::iAmOpen)
        UI_ShowGetTalent::Action_ShowGetOver(lines, false);
    else
        for (int line : lines) player.AddTalent(line);

    if (b_free) {
        SetRemainCount();
    } else {
        BaoDiRefresh(answer);
        player.Pay({Item::talentTicket, tickets});
    }
    player.SaveUseLocalCount("openBoxCount", tickets);
    player.AddTaskMainAndSave(TaskType::buyTalentGacha);
}

}  // namespace MyGame
