/*
 * Opens panels over a blurred picture of the view. Asking for a blur empties the camera's buffer
 * and starts a routine; panels asked for meanwhile wait in list_waitForBlur, and the routine opens
 * them once a new picture is in the buffer and rawBG is in place. Whether rawBG is active also
 * stands for "a blurred panel is open", which decides if the battle's time scale may come back.
 */
#include <utility>

#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Image.h"
#include "ui/UIBlurSet.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

// ---- panels that open behind the blurred picture

void UIManager::SetOpenPannel_LastSibling_ShowBlur(Object& pannel)
{
    // The blur has to start first: OpenWithBlur queues the panel only while the routine is
    // running.
    ShowBlur(pannel);
    OpenWithBlur(pannel, &UIManager::SetOpenPannel_LastSibling);
}

void UIManager::SetChildOpenPannel_ShowBlur(Object& pannel)
{
    ShowBlur(pannel);
    // Both bring the panel into view, but the first also records its way back.
    OpenWithBlur(pannel, CanBlur() ? &UIManager::OpenChildOnStack : &UIManager::SetChildOpenPannel);
}

void UIManager::OpenChildOnStack(Object& pannel)
{
    ToDicOpen(pannel);
    SetChildOpenPannel(pannel);
}

void UIManager::OpenWithBlur(Object& pannel, void (UIManager::*open)(Object&))
{
    if (B_BlurIsReady())
        (this->*open)(pannel);
    else
        list_waitForBlur.push_back({pannel, open});
}

// ---- the picture

// Those asked for in the last frame of a view would open over the next one.
void UIManager::ForgetWaitingPanels()
{
    if (!std::exchange(list_waitForBlur, {}).empty()) StopBlur();
}

bool UIManager::CanBlur() const { return Camera_Blure && rawBG && Camera_Blure->GetMaterial(); }

void UIManager::ShowBlur(Object& pannel)
{
    if (!CanBlur()) return;

    if (const ObjectRef background = pannel.Find("BG"))
        RestartBlur(background);
    else
        Log("bg == NULL");
    UITimeScale();
}

void UIManager::ShowBlur_InCanvasBG()
{
    if (!CanBlur()) return;

    if (rawBG_inCanvasBG)
        RestartBlur(nullptr);
    else
        Log("rawBG_inCanvasBG == NULL");
    UITimeScale();
}

void UIManager::RestartBlur(const ObjectRef& background)
{
    // An old picture left in the buffer would end the routine's wait at once.
    Camera_Blure->buffer0 = nullptr;
    Camera_Blure->SetEnabled(true);
    // Two routines would both move rawBG. Panels already queued stay and open with the newer
    // picture.
    StopRoutine(cor_idleShowBlur);
    cor_idleShowBlur = StartRoutine(IdleShowBlur(background));
}

// The panel before keeps its background until the new picture is there.
Routine UIManager::IdleShowBlur(ObjectRef background)
{
    const bool b_incanvasBG = !background;
    co_await Until([this] { return Camera_Blure->buffer0 != nullptr; });
    rawBG->object->SetParent(background ? background.Get() : object.Get(), Keep::local);
    // In the canvas variant rawBG is active but out of view, because B_UIIsOpen looks at it;
    // rawBG_inCanvasBG shows its texture instead.
    rawBG->object->SetAnchored({b_incanvasBG ? 8000 : 0, 0});
    rawBG->object->SetActive(true);
    if (b_incanvasBG) {
        rawBG_inCanvasBG->texture = rawBG->texture;
        rawBG_inCanvasBG->object->SetActive(true);
    }
    // The list is taken out first, since opening a panel may change it during the loop.
    for (const auto& [pannel, open] : std::exchange(list_waitForBlur, {}))
        if (pannel) (this->*open)(*pannel);
}

bool UIManager::B_BlurIsReady() const { return !cor_idleShowBlur; }

void UIManager::RawBGSetParentToMe() { rawBG->object->SetParent(object.Get(), Keep::local); }

void UIManager::ClearBlur()
{
    if (!CanBlur()) return;

    RawBGSetParentToMe();
    // Hidden before StopBlur, which asks B_UIIsOpen whether to forget the picture and restore the
    // time scale.
    rawBG->object->SetActive(false);
    if (rawBG_inCanvasBG) {
        rawBG_inCanvasBG->texture = nullptr;
        rawBG_inCanvasBG->object->SetActive(false);
    }
    if (list_waitForBlur.empty()) StopBlur();  // else the picture is for the next panel
}

void UIManager::StopBlur()
{
    StopRoutine(cor_idleShowBlur);
    Camera_Blure->SetEnabled(false);
    if (!B_UIIsOpen()) Camera_Blure->Forget();
    RebackTimeScale();
}

// It was closed before it opened.
void UIManager::StopWaitingForBlur(const Object& pannel)
{
    const auto isIt = [&](const WaitForBlur& waiting) { return waiting.pannel.Get() == &pannel; };
    // Only removing the last waiting panel ends the blur; closing one that was not waiting leaves
    // it alone.
    if (std::erase_if(list_waitForBlur, isIt) && list_waitForBlur.empty()) StopBlur();
}

// The player may widen the window while a panel is open.
void UIManager::OnLate()
{
    if (B_UIIsOpen()) rawBG->object->SetSize(Screen::Size());
}

bool UIManager::B_UIIsOpen() const { return rawBG && rawBG->object->IsActive(); }

// ---- the time scale

void UIManager::UITimeScale() { SetTimeScale(1); }

void UIManager::RebackTimeScale()
{
    if (!B_UIIsOpen() && IdleModeManager::b_inBattle && GameManager::_victoryID == 0) ForceRebackTimeScale();
}

void UIManager::ForceRebackTimeScale() { SetTimeScale(GameManager::_saveTimeScale); }

}  // namespace MyGame
