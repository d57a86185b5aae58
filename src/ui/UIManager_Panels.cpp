/*
 * Opens and closes panels mostly by moving them: a closed panel stays active but is parked far to
 * the side, and opening brings it back to the centre. Panels opened through ToDicOpen leave their
 * return button in list_setOpen, oldest first, once StartSavingIE has allowed it;
 * SetAllPannelClose presses these buttons from the newest back and then shows the main panel.
 * Rarely used panels are loaded by name into _uiCache and destroyed some time after they close,
 * unless they are called again before that.
 */
#include <algorithm>
#include <utility>

#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "content/BundleManager.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_DescriptionManager.h"

namespace MyGame {

using namespace engine;

constexpr Vec2 vector8000{8000, 0};     // where closed panels are parked
constexpr float UI_DESTROY_DELAY = 10;  // game seconds that a rarely used panel is kept

// ---- opening and closing

void UIManager::SetOpenPannel_LastSibling(Object& pannel) { SetOpenPannelSetSibling(pannel, lastSibling); }

void UIManager::SetOpenPannel(Object& pannel) { SetOpenPannelSetSibling(pannel, 1); }

void UIManager::SetOpenPannelSetSibling(Object& pannel, int _siblingIndex)
{
    ToDicOpen(pannel);
    SetActiveGoodTrue99(pannel, _siblingIndex);
}

void UIManager::SetClosePannel(Object& pannel)
{
    ToDicClose(pannel);
    SetActiveGoodFalse(pannel);
}

void UIManager::SetActiveGoodTrue99(Object& pannel, int _siblingIndex)
{
    pannel.SetParent(&TopCanvas());
    pannel.SetActive(true);
    // The sibling order counts among the children of the new parent, so it is set after SetParent.
    if (_siblingIndex == lastSibling)
        pannel.SetLast();
    else
        pannel.SetSiblingIndex(_siblingIndex);
    SetActiveChildGoodTrue99(pannel, false);
}

void UIManager::SetActiveGoodFalse(Object& pannel)
{
    if (falseCanvas) pannel.SetParent(falseCanvas->object.Get());
    SetActiveChildGoodFalse(pannel);
}

bool UIManager::IsOpen(const Object& pannel) const
{
    // Being active is not enough, because a parked panel is active too. Its position must differ
    // from the parking place, and the canvas above it must be enabled.
    const Ref<Canvas> above = pannel.GetInParents<Canvas>();
    return pannel.IsActive() && pannel.Anchored() != vector8000 && above && above->IsEnabled();
}

void UIManager::SetChildOpenPannel(Object& pannel) { SetActiveChildGoodTrue99(pannel, false); }
void UIManager::SetChildOpenPannel_NoAniAuido(Object& pannel) { SetActiveChildGoodTrue99(pannel, true); }
void UIManager::SetChildClosePannel(Object& pannel) { SetActiveChildGoodFalse(pannel); }

void UIManager::SetActiveChildGoodTrue99(Object& pannel, bool b_OFFAniAudio)
{
    pannel.SetAnchored({0, 0});
    // Closing disables the sound, so a panel opened without this call stays silent after an
    // earlier close.
    if (!b_OFFAniAudio) ShowAniAndAudio(pannel);
}

void UIManager::SetActiveChildGoodFalse(Object& pannel)
{
    // Otherwise a panel closed while it waits for the blur would open when the picture arrives.
    StopWaitingForBlur(pannel);
    if (const Ref<Animator> animator = pannel.Get<Animator>()) animator->SetEnabled(false);
    if (const Ref<AudioSource> sound = pannel.Get<AudioSource>()) sound->SetEnabled(false);
    // A panel may have stopped the time; closing it lets the game run on at the saved speed.
    if (TimeScale() <= 0 && GameManager::gameManager) SetTimeScale(GameManager::_saveTimeScale);
    pannel.SetAnchored(vector8000);
}

void UIManager::ActiveTrue(Object& pannel)
{
    pannel.SetActive(true);
    ShowAniAndAudio(pannel);
}

void UIManager::ActiveFalse(Object& pannel) { pannel.SetActive(false); }

void UIManager::AutoActive(ObjectRef pannel) { pannel->SetActive(!pannel->IsActiveSelf()); }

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
    // Without a battle canvas, panels go to trendCanvas even in a battle.
    const bool b_battle = IdleModeManager::b_inBattle && battleTopCanvas;
    return *(b_battle ? battleTopCanvas : trendCanvas)->object;
}

// ---- the way back from the open panels

// What opens while the lobby is being built is no panel that a player could leave.
Routine UIManager::StartSavingIE()
{
    ShowCanvasFreezeMask();
    co_await EndOfFrame();
    // While a guide is running, the mask stays up after this routine.
    if (!LobbyGuidePoint::b_guideDoing) HideCanvasFreezeMask();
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
    // Reported before the checks below, so entering a panel counts even when its way back is not
    // recorded.
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->OnSystemEnter(pannel.GetName());
    if (!LobbyManager::me || !b_canSaveDic) return;

    const Ref<Button> button = WayBack(pannel);
    // A panel opened again keeps its first place in the order.
    if (button && std::ranges::find(list_setOpen, button) == list_setOpen.end()) list_setOpen.push_back(button);
}

void UIManager::ToDicClose(Object& pannel) { std::erase(list_setOpen, WayBack(pannel)); }

void UIManager::SetAllPannelClose()
{
    if (!LobbyManager::me) return;

    // Pressing a button may run code that erases entries, so the index is checked again on each
    // turn. With three entries the loop takes 2, 1, 0; if the press at 2 leaves only one entry, 1
    // is skipped and 0 is still pressed.
    for (size_t i = list_setOpen.size(); i-- > 0;) {
        if (i >= list_setOpen.size()) continue;  // one way back has closed several panels
        // A copy of the reference, because the press may erase the entry itself.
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
    // The spelling has to match the name of the object; all other children are switched off.
    for (Object* child : bgCanvas->object->Children()) child->SetActive(child->GetName() == "mianBG");
}

void UIManager::SetMainCanvas()
{
    canvas = battleTopCanvas && battleTopCanvas->object->IsActive() ? battleTopCanvas : staticCanvas;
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
    // Comes first, so that a destruction still pending cannot take away the panel that is about to
    // be returned.
    CancelDestroy(uiName);
    ObjectRef& pannel = _uiCache[uiName].pannel;
    // A failed load leaves the entry empty, and the next call tries again.
    if (!pannel) pannel = LoadNewUI(path, uiName);
    return pannel;
}

ObjectRef UIManager::LoadNewUI(const std::string& path, const std::string& uiName)
{
    const ObjectRef original = BundleManager::me->LoadPrefabAB(path, uiName, 0.5f);
    return original ? &original->Copy(falseCanvas->object.Get()) : nullptr;
}

void UIManager::CloseOnce(Object& pannel)
{
    SetClosePannel(pannel);
    // A panel that did not come from CallUI is closed above but not destroyed.
    for (const auto& [uiName, once] : _uiCache)
        if (once.pannel.Get() == &pannel) return CloseOnceUI(uiName);
}

void UIManager::CloseOnceUI(const std::string& uiName)
{
    const auto once = _uiCache.find(uiName);
    if (once == _uiCache.end() || !once->second.pannel) return;

    // A second close starts the delay anew, so it counts from the last one.
    CancelDestroy(uiName);
    once->second.destroying = StartRoutine(DestroyUIAfterDelay(uiName));
}

// An unknown name gets an empty entry here, which CloseOnceUI takes as nothing to destroy.
void UIManager::CancelDestroy(const std::string& uiName) { StopRoutine(_uiCache[uiName].destroying); }

// The name is taken by value because the routine outlives the call that started it.
Routine UIManager::DestroyUIAfterDelay(std::string uiName)
{
    co_await Seconds(UI_DESTROY_DELAY);
    // The entry is emptied before the panel goes, so the next CallUI loads a new copy.
    if (const ObjectRef pannel = std::exchange(_uiCache[uiName].pannel, nullptr)) pannel->Destroy();
}

}  // namespace MyGame
