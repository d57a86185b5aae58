#include "progression/roles/TouchSet.h"

#include "engine/core/Class.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Input.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<TouchSet> TouchSet::listed =
    Class<TouchSet>("TouchSet").Field("place", &TouchSet::place).Field("viewPoint", &TouchSet::viewPoint);

static Object& CameraOfLobby() { return *UIManager::uiManager->camera_lobby3D->object; }

void TouchSet::OnStarted()
{
    lobbyPoint = CameraOfLobby().Position();
    lobbyTurn = CameraOfLobby().Rotation();
    UI_TeamEdit::me->roleShown.Add(*this, &TouchSet::ShowModel);
    UI_RoleSet::me->closed.Add(*this, &TouchSet::Leave);
}

void TouchSet::ShowModel()
{
    const int chKey = UI_TeamEdit::me->selectChKey;
    if (chKey == shownChKey) return;

    Leave();
    shownChKey = chKey;
    LobbyManager::me->ShowRole(chKey, *place);
    CameraOfLobby().SetPosition(viewPoint->Position());
    CameraOfLobby().SetRotation(viewPoint->Rotation());
}

void TouchSet::Leave()
{
    shownChKey = -1;
    place->DestroyChildren();
    CameraOfLobby().SetPosition(lobbyPoint);
    CameraOfLobby().SetRotation(lobbyTurn);
}

void TouchSet::OnFrame()
{
    if (shownChKey < 0 || Input::Touches().size() != 1 || UIManager::b_TouchUI()) return;
    for (Object* model : place->Children()) model->Turn({0, -Input::Touches()[0].moved.x, 0}, true);
}

}  // namespace MyGame
