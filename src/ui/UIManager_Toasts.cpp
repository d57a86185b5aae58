/*
 * Shows what the game has to tell the player: short messages, waiting panels, masks and several
 * popups. CallPrompt makes a copy of a message panel for each text, and stacked messages share
 * promptGridPanel, where one routine spreads them apart and finally hides the grid. Waiting for a
 * purchase ends through a routine of its own, so that the panel does not vanish too early.
 * Routines run on game time, so lengths meant in real seconds are scaled by TimeScale.
 */
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "content/BundleManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"
#include "ui/guides/InfoImageTip.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/popups/UI_PopLong.h"
#include "ui/popups/UI_RoleChat.h"
#include "ui/popups/UI_TipBillboard.h"

namespace MyGame {

using namespace engine;

// ---- short messages

namespace {
struct PromptKind {
    const char* trigger;
    float life;  // real seconds
};
}  // namespace
// Indexed by the number of Prompt, so the order has to follow that enum; CallPrompt uses the first
// entry for numbers beyond the table.
constexpr PromptKind promptKinds[] = {{"", 1}, {"AwakeNotMove", 2}, {"AwakeStrong", 1}, {"AwakeLongTime", 4}};

void UIManager::CallPrompt(const std::string& content, Prompt aniID)
{
    if (!promptPanel) return;

    const PromptKind& kind = promptKinds[size_t(aniID) < std::size(promptKinds) ? size_t(aniID) : 0];
    // Refreshes canvas, which takes stacked messages when there is no grid.
    SetMainCanvas();
    Object* parent = messageCanvas->object.Get();
    if (aniID == Prompt::stacked && promptGridPanel) {
        // Messages that come together are stacked. One that comes later takes the place of them all.
        if (!promptGridPanel->IsActiveSelf() || prGridRuning) PromptGridClearMeAndRestart();
        parent = promptGridPanel.Get();
    } else if (aniID == Prompt::stacked && canvas) {
        parent = canvas->object.Get();
    }
    const bool b_battle = IdleModeManager::b_inBattle && promptPanelInBattle;
    Object& prompt = (b_battle ? promptPanelInBattle : promptPanel)->Copy(parent);
    prompt.SetActive(true);
    prompt.GetBelow<Text>(true)->text = content;
    constexpr Vec2 upperEdge{0, 336};  // above the title of any window
    if (LobbyManager::me && !b_battle && (aniID == Prompt::brief || aniID == Prompt::lasting))
        prompt.FindChild("place")->SetAnchored(upperEdge);
    // The first kind has an empty trigger and fires none.
    if (*kind.trigger) Animator::Fire(prompt, kind.trigger);
    const float clock = TimeScale() > 0 ? TimeScale() : 1;  // faster in a battle, but nobody reads faster there
    if (const Ref<Animator> animator = prompt.Get<Animator>()) animator->SetFloat("CSpeed", 1 / clock);
    // At a time scale of 2, a life of 2 real seconds lasts 4 game seconds, and the animation runs
    // at half speed to match. A stopped clock counts as 1, which also avoids dividing by zero.
    prompt.DestroyAfter(kind.life * clock);
}

void UIManager::PromptGridClearMeAndRestart()
{
    promptGridPanel->DestroyChildren();
    promptGridPanel->SetActive(true);
    PrompCheckAndRun();
}

void UIManager::PrompCheckAndRun()
{
    // Cleared again, so that messages arriving during the new routine's first wait join the stack.
    prGridRuning = false;
    // The older routine would otherwise hide the grid at its end, under the newer messages.
    StopRoutine(cor_promptGridAni);
    cor_promptGridAni = StartRoutine(PromptGridAniIE());
}

void UIManager::ClosePromptGridPanel()
{
    promptGridPanel->SetActive(false);
    prGridRuning = false;
}

constexpr int gridSteps = 120;
constexpr float wait1Frame = 0.016f, wait2Frame = 0.03f;  // game seconds of a step, and before the first

// Stacked messages lie nearly on one another at first. They move apart fast, then slowly; more of them move
// further, but none leaves the screen.
static float PromptSpacing(int count, int steps)
{
    const int reach = count < 3 ? 3 : count == 3 ? 8 : count < 8 ? 10 : count < 16 ? 15 : std::min(count, 25);
    // Eight messages have a reach of 15 and a strength of 1: 32 fast steps of 14.8 lead from -760
    // to -286.4, and each later step adds 0.6.
    const float strength = float(reach) / 15;
    const int fastSteps = std::min(int(strength * 32), 32);

    float spacing = -760;
    for (int i = 0; i < steps && spacing < -70; ++i)
        spacing += i < fastSteps ? strength * 14.8f : std::min(strength, 1.f) * 0.6f;

    constexpr float promptHeight = 780;
    // A message takes up its height plus the spacing, and this limit makes them all fit exactly.
    // With a screen height of 1920 and eight messages it is 240 - 780 = -540. The lower bound of 1
    // covers a grid whose messages are already gone.
    return std::min(spacing, Screen::Size().y / float(std::max(count, 1)) - promptHeight);
}

Routine UIManager::PromptGridAniIE()
{
    co_await Seconds(wait2Frame);
    // From here on, CallPrompt clears the stack for the next message instead of adding to it.
    prGridRuning = true;

    const Ref<VerticalGroup> group = promptGridPanel->Get<VerticalGroup>();
    const double start = GameTime();
    // The step follows the time passed, not the number of frames, so a slow frame skips steps and
    // the whole movement takes about 120 * 0.016 = 1.92 game seconds.
    for (int step = 0; step < gridSteps; step = int((GameTime() - start) / wait1Frame)) {
        group->spacing = PromptSpacing(promptGridPanel->ChildCount(), step + 1);
        co_await NextFrame();
    }
    ClosePromptGridPanel();
}

// ---- waiting

void UIManager::CallWaitPannle(bool wait)
{
    if (!waitPannle) {
        waitIsNull = true;
        LogError("waitPannle == null，会导致黑屏不结束");  // the black screen would never end
        return;
    }
    // A repeated call changes nothing, so the spinner's speed is set only when the panel appears.
    if (waitPannle->IsActiveSelf() == wait) return;

    waitPannle->SetActive(wait);
    // It turns at the same speed whatever the game's clock does.
    const Ref<Animator> spinner = waitPannle->Get<Animator>();
    if (wait && spinner) spinner->SetFloat("CSpeed", TimeScale() > 0 ? 1 / TimeScale() : 1);
}

void UIManager::CallWaitBuyPannle(bool wait, const std::string& des)
{
    if (!waitBuyPannle) return;

    StopRoutine(co_closeWaitBuy);  // it was meant for an older request
    if (!wait) {
        // Closing is only a request: the panel stays until b_canClosBuyWait is set.
        co_closeWaitBuy = StartRoutine(CloseWaitBuyIE());
        return;
    }

    b_canClosBuyWait = false;
    // The delay of an earlier request must not end the waiting time of this one.
    CancelDelay(canCloseDelay);
    canCloseDelay = Delay(1.9f, WaitBuyCanFalse);
    // A panel that is already up keeps its first text, but its waiting time has been started anew
    // above.
    if (waitBuyPannle->IsActiveSelf()) return;
    waitBuyPannle->GetBelow<Text>(true)->text = des;
    waitBuyPannle->SetActive(true);
}

Routine UIManager::CloseWaitBuyIE()
{
    co_await Until([] { return b_canClosBuyWait; });
    waitBuyPannle->SetActive(false);
}

void UIManager::ForceCloseWaitBuy()
{
    if (waitBuyPannle) waitBuyPannle->SetActive(false);
    // Lets a CloseWaitBuyIE that is still waiting come to its end.
    b_canClosBuyWait = true;
}

// ---- masks

void UIManager::ShowCanvasFreezeMask()
{
    if (maskCanvas) maskCanvas->SetActive(true);
}

void UIManager::HideCanvasFreezeMask()
{
    if (maskCanvas) maskCanvas->SetActive(false);
}

void UIManager::ShowCanvasBlackMask()
{
    // While one fade is running, further calls start no second one.
    if (!co_blackIn) co_blackIn = StartRoutine(BlackInIE());
}

void UIManager::HideCanvasBlackMask() { StartRoutine(BlackOutIE()); }

Routine UIManager::BlackInIE()
{
    black->SetActive(true);
    Animator::Fire(*black, "In");
    // Keeps co_blackIn running for the length of the fade, which is what BlackOutIE waits for.
    co_await Seconds(0.5f);
}

Routine UIManager::BlackOutIE()
{
    // A request to hide the mask during the fade-in takes effect only after it, so "Out" does not
    // cut into "In".
    co_await Ended(co_blackIn);
    Animator::Fire(*black, "Out");
    co_await Seconds(0.5f);
    StopRoutine(co_blackIn);  // one that began meanwhile
    black->SetActive(false);
}

// ---- other panels that tell something

void UIManager::CallOverPop(const std::string& des, const std::string& btnName)
{
    UI_PopCom::me->CallOverPop(des, btnName);
}

void UIManager::CallLongDesPop(int _dataLine) { popLong->CallMeID(_dataLine); }

void UIManager::CallRoleChat(const std::string& des, Object& parent)
{
    if (uI_RoleChat) uI_RoleChat->CallTipsChat(des, {0, 0}, &parent, 3);
}

void UIManager::CallInfoImageTip(const std::string& cach, int _id, const std::string& clickActionName)
{
    if (!infoImageTip) return Log("infoImageTip == null");

    // "UI/LobbyShop" becomes "LobbyShop", which contains "Lobby" and so is loaded as
    // "LobbyShop.prefab" from icon_info_lobby.
    const std::string name = ReplaceAll(cach, "UI/", "");
    const bool b_lobby = name.find("Lobby") != name.npos;
    const ObjectRef pages =
        BundleManager::me->LoadPrefabAB(b_lobby ? "icon_info_lobby" : "icon_info_battle", name + ".prefab", 0.5f);
    const Ref<UI_InfoImageSet> set = pages ? pages->Get<UI_InfoImageSet>() : nullptr;
    if (!set) return;

    // The pages are handed over before the tip is switched on and called, so it starts with the
    // new ones.
    infoImageTip->deses = set->deses;
    infoImageTip->sprites = set->sprites;
    infoImageTip->object->SetActive(true);
    infoImageTip->CallMe(_id, clickActionName);
}

void UIManager::ReadyTipBillborad(const std::string& content, int _guideID)
{
    // If the same content is registered twice, the first guide number stays.
    SaveManager::me->dic_tipBillboards_guideID.try_emplace(content, _guideID);
}

void UIManager::CallTipInUpBillborad(const std::string& content) { CallTipInUpBillborad(std::vector{content}); }

void UIManager::CallTipInUpBillborad(const std::vector<std::string>& contentList)
{
    if (contentList.empty()) return;

    std::vector<std::string>& waiting = SaveManager::me->list_tipInUpBillboards;
    // Added before the call below, so the texts are already in the list when it runs. Repeated
    // texts are kept.
    waiting.insert(waiting.end(), contentList.begin(), contentList.end());
    UI_TipBillboard::Ac_CallTipInUpBillboard();
}

}  // namespace MyGame
