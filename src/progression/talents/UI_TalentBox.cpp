#include "progression/talents/UI_TalentBox.h"

#include <algorithm>
#include <vector>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/UI_ShowGetTalent.h"
#include "progression/talents/UI_TalentGacha.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentBox> UI_TalentBox::listed = Class<UI_TalentBox>("UI_TalentBox")
                                                     .Field("myTypeID", &UI_TalentBox::myTypeID)
                                                     .Field("_myCount", &UI_TalentBox::_myCount)
                                                     .Optional("tx_detail", &UI_TalentBox::tx_detail)
                                                     .Field("btn_buy", &UI_TalentBox::btn_buy);

// ---- the free box

constexpr int freeBoxesADay = Rules::freeTalentBoxesPerDay;
constexpr int untilNextFreeBox = Rules::secondsBetweenFreeTalentBoxes + 65;  // more than due, as clocks differ

static int FreeBoxesOpened()
{
    return std::atoi(ValueOr(SaveManager::me->dic_saveTime_data, "freeCount", std::string()).c_str());
}

static int SecondsToFreeBox()
{
    const auto& times = SaveManager::me->dic_saveTime_data;
    const auto last = times.find("normalTalentBox_LastTime");
    if (last == times.end()) return 0;
    return std::max(untilNextFreeBox - SaveManager::me->SecondsSince(last->second), 0);
}

bool UI_TalentBox::B_FreeIsReady() { return FreeBoxesOpened() < freeBoxesADay && SecondsToFreeBox() == 0; }

// ---- the button

void UI_TalentBox::OnStarted() { btn_buy->pressed.Add(*this, &UI_TalentBox::BuyBox); }

void UI_TalentBox::OnFrame()
{
    if (!B_IsFree() || !UI_TalentGacha::me->b_iAmOpen) return;
    const bool b_ready = B_FreeIsReady();
    tx_detail->text = FreeBoxesOpened() >= freeBoxesADay ? LG::St("L_todayismax")
                      : b_ready                          ? LG::St("L_free")
                                                         : UIManager::GetRealTime(float(SecondsToFreeBox()));
    btn_buy->SetEnabled(b_ready);
    UIManager::SetImageGray(*btn_buy->Get<Image>(), !b_ready);
}

constexpr int ticketsInStore = 5;  // line of the diamond store

void UI_TalentBox::BuyBox()
{
    if (SaveManager::me->Stock(Item::talentTicket) < _myCount) {
        UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
        return UI_Store::me->BtnSearchAndOpenStoreHead(ticketsInStore);
    }

    UI_ShowGetTalent::me->CallShowMe(std::max(_myCount, 1));
    const auto onAnswer = [tickets = _myCount](const Json& answer) { Cloud_BuyTalentBox_OverSet(answer, tickets); };
    BackendManager::me->Ask("BuyTalentBox", {{"rc_typeID", myTypeID}, {"rc_count", std::to_string(_myCount)}}, onAnswer,
                            {.failure = "链接失败！再次尝试", .resends = 4});
}

void UI_TalentBox::Cloud_BuyTalentBox_OverSet(const Json& answer, int tickets)
{
    if (answer.is_null()) {
        LogError("失败：返回为null");
        return UI_ShowGetTalent::me->BtnCloseSet();
    }

    std::vector<int> lines;
    for (const Json& talent : Member(answer, "talentArry")) lines.push_back(int(LenientInt(talent, "talentKey")));
    UI_ShowGetTalent::me->ShowGetOver(lines);

    SaveManager& player = *SaveManager::me;
    player.AddTaskMainAndSave(TaskType::buyTalentGacha);
    if (tickets == 0) {
        player.dic_saveTime_data["freeCount"] = std::to_string(FreeBoxesOpened() + 1);
        player.dic_saveTime_data["normalTalentBox_LastTime"] = player.GetNowJetTime();
        return;
    }
    player.SetItemToLocal(Item::talentTicket, tickets, false);
    player.SaveUseLocalCount("openBoxCount", tickets);
    const Json& guarantees = Member(Member(answer, "timeJson"), "TXTalentBox");
    player.dic_saveTime_data["TXTalentBox_BaoDiCountQ4"] = LenientText(guarantees, "baodiCount");
    player.dic_saveTime_data["TXTalentBox_BaoDiCountQ3"] = LenientText(guarantees, "baodiCountQ3");
    player.dic_saveTime_data["TXTalentBox_BaoDiGetQ4"] = LenientText(guarantees, "baodiGet");
    UI_TalentGacha::me->ResetBaoDiShow();
}

}  // namespace MyGame
