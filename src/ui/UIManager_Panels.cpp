#include <algorithm>
#include <climits>

#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "content/BundleManager.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_DescriptionManager.h"

namespace MyGame {

using namespace engine;

constexpr Vec2 parked{8000, 0};
constexpr float untilDestroyed = 10;  // game seconds that a rarely used panel is kept

// ---- opening and closing

void UIManager::SetOpenPannel_LastSibling(Object& pannel) { SetOpenPannelSetSibling(pannel, INT_MAX); }

void UIManager::SetOpenPannel(Object& pannel) { SetOpenPannelSetSibling(pannel, 1); }

void UIManager::SetOpenPannelSetSibling(Object& pannel, int _siblingIndex)
{
    ToDicOpen(pannel);
    pannel.SetParent(&TopCanvas());
    pannel.SetActive(true);
    pannel.SetSiblingIndex(_siblingIndex);
    SetChildOpenPannel(pannel);
}

void UIManager::SetClosePannel(Object& pannel)
{
    ToDicClose(pannel);
    if (falseCanvas) pannel.SetParent(falseCanvas->object.Get());
    SetChildClosePannel(pannel);
}

bool UIManager::IsOpen(const Object& pannel) const
{
    const Ref<Canvas> canvas = pannel.GetInParents<Canvas>();
    return pannel.IsActive() && pannel.Anchored() != parked && canvas && canvas->IsEnabled();
}

void UIManager::SetChildOpenPannel(Object& pannel)
{
    pannel.SetAnchored({0, 0});
    ShowAniAndAudio(pannel);
}

void UIManager::SetChildOpenPannel_NoAniAuido(Object& pannel) { pannel.SetAnchored({0, 0}); }

void UIManager::SetChildClosePannel(Object& pannel)
{
    StopWaitingForBlur(pannel);
    if (const Ref<Animator> animator = pannel.Get<Animator>()) animator->SetEnabled(false);
    if (const Ref<AudioSource> sound = pannel.Get<AudioSource>()) sound->SetEnabled(false);
    if (TimeScale() <= 0 && GameManager::gameManager) SetTimeScale(GameManager::_saveTimeScale);
    pannel.SetAnchored(parked);
}

void UIManager::ActiveTrue(Object& pannel)
{
    pannel.SetActive(true);
    ShowAniAndAudio(pannel);
}

void UIManager::ActiveFalse(Object& pannel) { pannel.SetActive(false); }

void UIManager::ShowAniAndAudio(Object& pannel)
{
    Animator::Fire(pannel, "Awake");
    if (const Ref<AudioSource> sound = pannel.Get<AudioSource>()) {
        sound->SetEnabled(true);
        sound->Play();
    }
}

Object& UIManager::TopCanvas() const
{
    const bool b_battle = IdleModeManager::b_inBattle && battleTopCanvas;
    return *(b_battle ? battleTopCanvas : trendCanvas)->object;
}

// ---- the way back from the open panels

// What opens while the lobby is being built is no panel that a player could leave.
Routine UIManager::StartSavingIE()
{
    ShowCanvasFreezeMask();
    co_await EndOfFrame();
    HideCanvasFreezeMask();
    b_canSaveDic = true;
    list_setOpen.clear();
}

Ref<Button> UIManager::WayBack(const Object& pannel)
{
    Ref<Object> button = pannel.Find("btn_retrun");
    if (!button) button = pannel.Find("btn_close");
    return button ? button->Get<Button>() : nullptr;
}

void UIManager::ToDicOpen(Object& pannel)
{
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->OnSystemEnter(pannel.GetName());
    if (!LobbyManager::me || !b_canSaveDic) return;

    const Ref<Button> button = WayBack(pannel);
    if (button && std::ranges::find(list_setOpen, button) == list_setOpen.end()) list_setOpen.push_back(button);
}

void UIManager::ToDicClose(Object& pannel) { std::erase(list_setOpen, WayBack(pannel)); }

void UIManager::SetAllPannelClose()
{
    if (!LobbyManager::me) return;

    for (size_t i = list_setOpen.size(); i-- > 0;) {
        if (i >= list_setOpen.size()) continue;  // one way back has closed several panels
        const Ref<Button> button = list_setOpen[i];
        if (!button || !button->object->IsActive()) continue;
        button->Press();
        std::erase(list_setOpen, button);
    }
    for (const ObjectRef& pannel : mainClosePannels) SetChildClosePannel(*pannel);
    ShowMainPannel();
    ResetBGImage();
    leavingPages.Call();
}

// ---- the main view

void UIManager::ShowMainPannel() { SetChildOpenPannel(*main); }
void UIManager::HideMainPannel() { SetChildClosePannel(*main); }

void UIManager::ShowMainUIAndCamera() { staticCanvas->SetEnabled(true); }
void UIManager::HideMainUIAndCamera() { staticCanvas->SetEnabled(false); }

void UIManager::ResetBGImage()
{
    for (Object* child : bgCanvas->object->Children()) child->SetActive(child->GetName() == "mianBG");
}

void UIManager::CloseDescription()
{
    if (!b_descpriOpen) return;
    UI_DescriptionManager::me->CloseDescription();
    b_descpriOpen = false;
}

// ---- rarely used panels

ObjectRef UIManager::CallOnceUI(const std::string& uiName) { return CallUI("lobby_once_ui", uiName); }
ObjectRef UIManager::CallOncePackUI(const std::string& uiName) { return CallUI("lobby_once_pack", uiName); }

ObjectRef UIManager::CallUI(const std::string& path, const std::string& uiName)
{
    OnceUI& once = _uiCache[uiName];
    CancelDelay(once.destroying);
    if (once.pannel) return once.pannel;

    const ObjectRef original = BundleManager::me->LoadPrefabAB(path, uiName, 0.5f);
    if (original) once.pannel = original->Copy(falseCanvas->object.Get());
    return once.pannel;
}

void UIManager::CloseOnce(Object& pannel)
{
    SetClosePannel(pannel);
    for (const auto& [uiName, once] : _uiCache)
        if (once.pannel.Get() == &pannel) return CloseOnceUI(uiName);
}

void UIManager::CloseOnceUI(const std::string& uiName)
{
    const auto once = _uiCache.find(uiName);
    if (once == _uiCache.end() || !once->second.pannel) return;

    CancelDelay(once->second.destroying);
    once->second.destroying = Delay(untilDestroyed, [pannel = once->second.pannel] { pannel->Destroy(); });
}

}  // namespace MyGame
