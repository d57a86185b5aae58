#include "ui/popups/UI_TipBillboard.h"

#include <utility>

#include "account/player/SaveManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/guides/UI_Dialogue.h"

namespace MyGame {

using namespace engine;

Callback<> UI_TipBillboard::Ac_CallNewSysTemTip;
Callback<> UI_TipBillboard::Ac_CallTipInUpBillboard;
Callback<std::string, std::string> UI_TipBillboard::Ac_CallMiddleTipDIY;

const Class<UI_TipBillboard> UI_TipBillboard::listed = Class<UI_TipBillboard>("UI_TipBillboard")
                                                           .Field("middleTip", &UI_TipBillboard::middleTip)
                                                           .Field("tx_miContent", &UI_TipBillboard::tx_miContent)
                                                           .Field("tx_miSmallTitle", &UI_TipBillboard::tx_miSmallTitle)
                                                           .Field("upTip", &UI_TipBillboard::upTip)
                                                           .Field("tx_upContent", &UI_TipBillboard::tx_upContent);

void UI_TipBillboard::OnCreated()
{
    Ac_CallNewSysTemTip.Bind(*this, &UI_TipBillboard::CallNewSysTemTip);
    Ac_CallTipInUpBillboard.Bind(*this, &UI_TipBillboard::CallTipInUpBillboard);
    Ac_CallMiddleTipDIY.Bind(*this, &UI_TipBillboard::CallMiddleTipDIY);
}

void UI_TipBillboard::CallNewSysTemTip()
{
    StopRoutine(co_newSystemBill);
    co_newSystemBill = StartRoutine(CallNewSysTemTipIE());
}

void UI_TipBillboard::CallTipInUpBillboard()
{
    StopRoutine(co_upBill);
    co_upBill = StartRoutine(CallTipInUpBillboardIE());
}

void UI_TipBillboard::CallMiddleTipDIY(std::string title, std::string content)
{
    StopRoutine(co_newSystemBill);
    co_newSystemBill = StartRoutine(CallMiddleTipDIYIE(title, content));
}

static void Show(Object& tip)
{
    tip.SetActive(true);
    Animator::Fire(tip, "Awake");
}

constexpr float readingTime = 3;  // game seconds

// After everybody has spoken.
Routine UI_TipBillboard::CallNewSysTemTipIE()
{
    for (float quiet = 0; quiet < 0.5f; co_await NextFrame())
        quiet = UI_Dialogue::me->dialoging || LobbyGuidePoint::b_guideDoing ? 0 : quiet + FrameTime();

    std::map<std::string, int>& waiting = SaveManager::me->dic_tipBillboards_guideID;
    while (!waiting.empty()) {
        const auto [content, guide] = *waiting.begin();
        tx_miSmallTitle->text = LG::St("L_ui_newFeature");
        tx_miContent->text = content;
        Show(*middleTip);
        co_await Seconds(readingTime);
        waiting.erase(content);
        if (guide > 0) LobbyGuidePoint::Action_ShowGuide(guide);
    }
    middleTip->SetActive(false);
}

Routine UI_TipBillboard::CallTipInUpBillboardIE()
{
    std::vector<std::string>& waiting = SaveManager::me->list_tipInUpBillboards;
    co_await Seconds(1);
    while (!waiting.empty()) {
        tx_upContent->text = waiting.front();
        waiting.erase(waiting.begin());
        Show(*upTip);
        co_await Seconds(readingTime);
    }
    upTip->SetActive(false);
}

Routine UI_TipBillboard::CallMiddleTipDIYIE(std::string title, std::string content)
{
    tx_miSmallTitle->text = content.empty() ? "" : title;
    tx_miContent->text = content.empty() ? title : content;
    Show(*middleTip);
    co_await Seconds(1.8f);
    middleTip->SetActive(false);
}

}  // namespace MyGame
