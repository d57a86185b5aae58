#include "account/player/SaveManager.h"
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
#include "ui/popups/UI_PopCom.h"
#include "ui/popups/UI_PopLong.h"
#include "ui/popups/UI_RoleChat.h"

namespace MyGame {

using namespace engine;

// ---- short messages

struct PromptKind {
    const char* trigger;
    float life;  // game seconds
};
constexpr PromptKind promptKinds[] = {{"", 1}, {"AwakeNotMove", 2}, {"AwakeStrong", 1}, {"AwakeLongTime", 4}};

void UIManager::CallPrompt(const std::string& content, Prompt aniID)
{
    if (!promptPanel) return;

    const PromptKind& kind = promptKinds[size_t(aniID) < std::size(promptKinds) ? size_t(aniID) : 0];
    Object* parent = messageCanvas->object.Get();
    if (aniID == Prompt::stacked && promptGridPanel) {
        MakeRoomInPromptGrid();
        parent = promptGridPanel.Get();
    }
    Object& prompt = promptPanel->Copy(parent);
    prompt.SetActive(true);
    prompt.GetBelow<Text>(true)->text = content;
    if (*kind.trigger) Animator::Fire(prompt, kind.trigger);
    prompt.DestroyAfter(kind.life);
}

// Messages that come together are stacked. One that comes later takes the place of them all.
void UIManager::MakeRoomInPromptGrid()
{
    if (promptGridPanel->IsActiveSelf() && !prGridRuning) return;

    promptGridPanel->DestroyChildren();
    prGridRuning = false;
    promptGridPanel->SetActive(true);
    StopRoutine(cor_promptGridAni);
    cor_promptGridAni = StartRoutine(PromptGridAniIE());
}

constexpr int gridSteps = 120;
constexpr float gridStepSeconds = 0.016f;

// Stacked messages lie nearly on one another at first. They move apart fast, then slowly; more of them move
// further, but none leaves the screen.
static float PromptSpacing(int count, int steps)
{
    const int reach = count < 3 ? 3 : count == 3 ? 8 : count < 8 ? 10 : count < 16 ? 15 : std::min(count, 25);
    const float strength = float(reach) / 15;
    const int fastSteps = std::min(int(strength * 32), 32);

    float spacing = -760;
    for (int i = 0; i < steps && spacing < -70; ++i)
        spacing += i < fastSteps ? strength * 14.8f : std::min(strength, 1.f) * 0.6f;

    constexpr float promptHeight = 780;
    return std::min(spacing, Screen::Size().y / float(std::max(count, 1)) - promptHeight);
}

Routine UIManager::PromptGridAniIE()
{
    co_await Seconds(0.03f);
    prGridRuning = true;

    const Ref<VerticalGroup> group = promptGridPanel->Get<VerticalGroup>();
    const double start = GameTime();
    for (int step = 0; step < gridSteps; step = int((GameTime() - start) / gridStepSeconds)) {
        group->spacing = PromptSpacing(promptGridPanel->ChildCount(), step + 1);
        co_await NextFrame();
    }
    promptGridPanel->SetActive(false);
    prGridRuning = false;
}

// ---- waiting

void UIManager::ShowWait()
{
    if (!waitPannle || waitPannle->IsActiveSelf() == openWait) return;

    waitPannle->SetActive(openWait);
    // It turns at the same speed whatever the game's clock does.
    const Ref<Animator> spinner = waitPannle->Get<Animator>();
    if (openWait && spinner) spinner->SetFloat("CSpeed", TimeScale() > 0 ? 1 / TimeScale() : 1);
}

void UIManager::CallWaitBuyPannle(bool wait, const std::string& des)
{
    StopRoutine(co_closeWaitBuy);  // it was meant for an older request
    if (!wait) {
        co_closeWaitBuy = StartRoutine(CloseWaitBuyIE());
        return;
    }

    b_canClosBuyWait = false;
    CancelDelay(canCloseDelay);
    canCloseDelay = Delay(1.9f, [] { b_canClosBuyWait = true; });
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
    waitBuyPannle->SetActive(false);
    b_canClosBuyWait = true;
}

// ---- masks

void UIManager::ShowCanvasFreezeMask() { maskCanvas->SetActive(true); }
void UIManager::HideCanvasFreezeMask() { maskCanvas->SetActive(false); }

void UIManager::ShowCanvasBlackMask()
{
    if (co_blackIn) return;
    StopRoutine(co_blackOut);
    co_blackIn = StartRoutine(BlackInIE());
}

void UIManager::HideCanvasBlackMask() { co_blackOut = StartRoutine(BlackOutIE()); }

Routine UIManager::BlackInIE()
{
    black->SetActive(true);
    Animator::Fire(*black, "In");
    co_await Seconds(0.5f);
}

Routine UIManager::BlackOutIE()
{
    co_await Ended(co_blackIn);
    Animator::Fire(*black, "Out");
    co_await Seconds(0.5f);
    black->SetActive(false);
}

// ---- other panels that tell something

void UIManager::CallOverPop(const std::string& des, const std::string& btnName)
{
    UI_PopCom::me->CallForcePopCom(des, btnName);
    UI_PopCom::me->OnOK();
}

void UIManager::CallLongDesPop(int _dataLine) { popLong->CallMeID(_dataLine); }

void UIManager::CallRoleChat(const std::string& des, Object& parent)
{
    if (uI_RoleChat) uI_RoleChat->CallTipsChat(des, parent, 3);
}

void UIManager::CallInfoImageTip(const std::string& cach, int _id, const std::string& clickActionName)
{
    const std::string name = ReplaceAll(cach, "UI/", "");
    const bool b_lobby = name.find("Lobby") != name.npos;
    const ObjectRef pages =
        BundleManager::me->LoadPrefabAB(b_lobby ? "icon_info_lobby" : "icon_info_battle", name + ".prefab", 0.5f);
    if (pages && infoImageTip) infoImageTip->CallMe(pages->Get<UI_InfoImageSet>(), _id, clickActionName);
}

void UIManager::ReadyTipBillborad(const std::string& content, int _guideID)
{
    SaveManager::me->dic_tipBillboards_guideID.emplace(content, _guideID);
}

}  // namespace MyGame
