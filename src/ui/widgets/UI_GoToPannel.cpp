#include "ui/widgets/UI_GoToPannel.h"

#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_GoToPannel> UI_GoToPannel::listed =
    Class<UI_GoToPannel>("UI_GoToPannel")
        .Field("buttons", &UI_GoToPannel::buttons)
        .Operation("Go", &UI_GoToPannel::Go)
        .Operation("CloseAllReturnToLobby", &UI_GoToPannel::CloseAllReturnToLobby);

void UI_GoToPannel::Go()
{
    for (const Ref<Button>& button : buttons) button->Press();
}

void UI_GoToPannel::CloseAllReturnToLobby()
{
    UIManager::uiManager->SetAllPannelClose();
    Go();
}

}  // namespace MyGame
