/*
 * Runs two banners, one in the middle and one at the upper edge, each with a routine and a handle
 * of its own. The static callbacks are the ways in; they stop the routine of their banner and
 * start a new one, except that an empty upper list changes nothing. The list of new features and
 * the single tip share the middle banner and its handle, so the later call replaces the earlier.
 * The waiting texts lie in SaveManager, and both lists hold back while a level-up is shown.
 */
#include "ui/popups/UI_TipBillboard.h"

#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_TipBillboard> UI_TipBillboard::me;
Callback<> UI_TipBillboard::Ac_CallNewSysTemTip;
Callback<> UI_TipBillboard::Ac_CallTipInUpBillboard;
Callback<std::string, std::string> UI_TipBillboard::Ac_CallMiddleTipDIY;

const Class<UI_TipBillboard> UI_TipBillboard::listed = Class<UI_TipBillboard>("UI_TipBillboard")
                                                           .Field("middleTip", &UI_TipBillboard::middleTip)
                                                           .Field("tx_miContent", &UI_TipBillboard::tx_miContent)
                                                           .Field("tx_miSmallTitle", &UI_TipBillboard::tx_miSmallTitle)
                                                           .Field("reveals", &UI_TipBillboard::reveals)
                                                           .Field("upTip", &UI_TipBillboard::upTip)
                                                           .Field("tx_upContent", &UI_TipBillboard::tx_upContent);

void UI_TipBillboard::OnCreated()
{
    me = *this;
    Ac_CallNewSysTemTip.Bind(*this, &UI_TipBillboard::CallNewSysTemTip);
    Ac_CallTipInUpBillboard.Bind(*this, &UI_TipBillboard::CallTipInUpBillboard);
    Ac_CallMiddleTipDIY.Bind(*this, &UI_TipBillboard::CallMiddleTipDIY);
}

bool UI_TipBillboard::RevealIsShown() const
{
    return std::ranges::any_of(reveals,
                               [](const Ref<Object>& reveal) { return UIManager::uiManager->IsOpen(*reveal); });
}

void UI_TipBillboard::CallNewSysTemTip()
{
    // A feature is erased only after its full time on screen, so one that is cut short here is
    // still waiting and is shown again.
    StopRoutine(co_newSystemBill);
    co_newSystemBill = StartRoutine(CallNewSysTemTipIE());
}

void UI_TipBillboard::CallTipInUpBillboard()
{
    if (SaveManager::me->list_tipInUpBillboards.empty()) return;  // the one on screen stays for its time
    StopRoutine(co_upBill);
    co_upBill = StartRoutine(CallTipInUpBillboardIE());
}

void UI_TipBillboard::CallMiddleTipDIY(std::string title, std::string middleContent)
{
    StopRoutine(co_newSystemBill);
    co_newSystemBill = StartRoutine(CallMiddleTipDIYIE(title, middleContent));
}

static void Show(Object& tip)
{
    tip.SetActive(true);
    Animator::Fire(tip, "Awake");
}

// Game seconds that a banner of a list stays, that a single one stays, and that it takes to read one.
constexpr float wait3 = 3, wait18f = 1.8f, untilRead = 1.5f;

// Without a lobby this is false, so the waits on it end instead of hanging.
static bool LevelUpIsShown() { return LobbyManager::me && LobbyManager::me->userLvUpAniDoing; }

Routine UI_TipBillboard::CallNewSysTemTipIE()
{
    co_await Until([] { return !LevelUpIsShown(); });

    OrderedMap<std::string, int>& waiting = SaveManager::me->dic_tipBillboards_guideID;
    // Decides whether the lobby is thawed at the end. With nothing waiting it starts as true and
    // nothing is thawed. Otherwise the last banner shown decides: guide numbers 7 and then 0 end
    // in a thaw, 0 and then 7 leave it to the guide.
    bool b_guided = waiting.empty();
    // Walks over a copy, because entries are erased from the real list inside the loop and it may
    // change during the waits.
    for (const auto& announced : OrderedMap<std::string, int>(waiting)) {
        if (!LobbyManager::me) break;
        ShowMiddle(LG::St("L_ui_newFeature"), announced.first);
        co_await Seconds(wait3);
        waiting.erase(announced.first);
        b_guided = announced.second > 0;
        if (b_guided) LobbyGuidePoint::Action_ShowGuide(announced.second);
    }
    if (!LobbyManager::me) waiting.clear();
    middleTip->SetActive(false);
    if (b_guided) co_return;

    // No guide has come to thaw the lobby.
    LobbyGuidePoint::b_guideDoing = false;
    UIManager::uiManager->HideCanvasFreezeMask();
}

// The upper edge belongs to whatever lies over the lobby's main view: its title, or somebody who speaks.
static bool LobbyIsFree()
{
    const UIManager& ui = *UIManager::uiManager;
    const auto isOpen = [&](const Object* panel) { return ui.IsOpen(*panel); };
    return ui.IsOpen(*ui.main) && std::ranges::none_of(ui.trendCanvas->object->Children(), isOpen) &&
           !LobbyGuidePoint::me->B_LeadsPlayer();
}

// The end is fixed at the call. The wait finishes at that time or as soon as the lobby is covered,
// and does not tell which, so the caller has to look at the clock or at LobbyIsFree again.
static auto WhileFree(float seconds)
{
    return Until([end = GameTime() + seconds] { return GameTime() >= end || !LobbyIsFree(); });
}

// A text that had to go before anybody could read it comes again.
Routine UI_TipBillboard::CallTipInUpBillboardIE()
{
    std::vector<std::string>& waiting = SaveManager::me->list_tipInUpBillboards;
    // Has to be read before the wait below, after which no level-up is shown and the answer would
    // be 1 each time.
    const float pause = LevelUpIsShown() ? 2 : 1;
    co_await Until([] { return !LevelUpIsShown(); });
    co_await WhileFree(pause);
    while (true) {
        // While the lobby stays free the banner is left on, and the next text simply replaces the
        // last one.
        if (!LobbyIsFree()) upTip->SetActive(false);
        co_await Until(LobbyIsFree);
        if (!LobbyManager::me) waiting.clear();
        if (waiting.empty()) break;

        // A copy, since the erase that follows destroys the string in the list.
        const std::string text = waiting.front();
        waiting.erase(waiting.begin());
        tx_upContent->text = text;
        Show(*upTip);
        const double begin = GameTime();
        co_await WhileFree(wait3);
        // A text covered after 1 second goes back to the front and is the next to be shown; after
        // 2 seconds it counts as read.
        if (GameTime() - begin < untilRead) waiting.insert(waiting.begin(), text);
    }
    upTip->SetActive(false);
}

// A title without a text takes the whole ribbon.
void UI_TipBillboard::ShowMiddle(const std::string& title, const std::string& content)
{
    tx_miSmallTitle->text = title;
    tx_miContent->text = content;
    tx_miSmallTitle->object->SetAnchored({0, content.empty() ? 4 : 42});
    tx_miSmallTitle->object->SetLocalScale(Vec3(content.empty() ? 1.6f : 1));
    Show(*middleTip);
}

Routine UI_TipBillboard::CallMiddleTipDIYIE(std::string title, std::string middleContent)
{
    ShowMiddle(title, middleContent);
    co_await Seconds(wait18f);
    middleTip->SetActive(false);
}

}  // namespace MyGame
