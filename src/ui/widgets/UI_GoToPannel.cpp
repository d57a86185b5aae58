/*
 * Presses a list of buttons in order, so that a jump runs the same handlers as real taps. This
 * happens at once, after all panels were closed, or from a routine that first waits for the blur
 * behind a given panel.
 */
#include "ui/widgets/UI_GoToPannel.h"

#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_GoToPannel> UI_GoToPannel::listed =
    Class<UI_GoToPannel>("UI_GoToPannel")
        .Field("buttons", &UI_GoToPannel::buttons)
        .Operation("Go", static_cast<void (UI_GoToPannel::*)()>(&UI_GoToPannel::Go))
        .Operation("GoFrom", static_cast<void (UI_GoToPannel::*)(ObjectRef)>(&UI_GoToPannel::Go))
        .Operation("CloseAllReturnToLobby", &UI_GoToPannel::CloseAllReturnToLobby);

void UI_GoToPannel::Go()
{
    for (const Ref<Button>& button : buttons)
        if (button) button->Press();
}

void UI_GoToPannel::Go(ObjectRef lastShowPannel)
{
    if (lastShowPannel && lastShowPannel->IsActive()) StartRoutine(GoIE(lastShowPannel));
}

void UI_GoToPannel::CloseAllReturnToLobby()
{
    UIManager::uiManager->SetAllPannelClose();
    Go();
}

Routine UI_GoToPannel::GoIE(ObjectRef lastShowPannel)
{
    // The mask stays up for as long as the blur takes, and is taken away before the buttons are
    // pressed.
    UIManager::uiManager->ShowCanvasFreezeMask();
    UIManager::uiManager->ShowBlur(*lastShowPannel);
    co_await Until([] { return UIManager::uiManager->B_BlurIsReady(); });
    UIManager::uiManager->HideCanvasFreezeMask();
    Go();
}

}  // namespace MyGame
