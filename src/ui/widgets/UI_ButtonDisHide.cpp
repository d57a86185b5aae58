/*
 * Opens or closes a list of panels through the UIManager, switches the 3D lobby camera to match if
 * there is one, and closes the description either way.
 */
#include "ui/widgets/UI_ButtonDisHide.h"

#include "engine/core/Class.h"
#include "engine/drawing/Camera.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_ButtonDisHide> UI_ButtonDisHide::listed =
    Class<UI_ButtonDisHide>("UI_ButtonDisHide")
        .Optional("pannels", &UI_ButtonDisHide::pannels)
        .Operation("DisPlayPannel", &UI_ButtonDisHide::DisPlayPannel)
        .Operation("HidePannel", &UI_ButtonDisHide::HidePannel);

void UI_ButtonDisHide::Show(bool b_shown)
{
    UIManager& ui = *UIManager::uiManager;
    // Goes in the order of the list and skips entries that are empty.
    for (const ObjectRef& pannel : pannels)
        if (pannel) b_shown ? ui.SetChildOpenPannel(*pannel) : ui.SetChildClosePannel(*pannel);
    if (ui.camera_lobby3D) ui.camera_lobby3D->SetEnabled(b_shown);
    ui.CloseDescription();
}

}  // namespace MyGame
