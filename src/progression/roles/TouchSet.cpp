/*
 * Checks in each frame which role the open panel describes and, when that changes, swaps the model
 * and moves the lobby camera. No one has to report a change, since OnFrame compares the selection
 * with shownChKey. While a role is shown, a single finger on it turns the model.
 */
#include "progression/roles/TouchSet.h"

#include "data/Layers.h"
#include "engine/core/Class.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Input.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<TouchSet> TouchSet::listed =
    Class<TouchSet>("TouchSet").Field("place", &TouchSet::place).Field("viewPoint", &TouchSet::viewPoint);

static Camera& CameraOfLobby() { return *UIManager::uiManager->camera_lobby3D; }

void TouchSet::OnStarted()
{
    // The camera's own pose has to be noted before ShowModel first moves it, because ShowModel(-1)
    // puts it back from these two fields.
    lobbyPoint = CameraOfLobby().object->Position();
    lobbyTurn = CameraOfLobby().object->Rotation();
}

void TouchSet::OnFrame()
{
    const int chKey = UI_RoleSet::me->iAmOpen ? UI_TeamEdit::me->selectChKey : -1;
    if (chKey != shownChKey) ShowModel(chKey);
    if (chKey < 0 || Input::Touches().size() != 1 || UIManager::b_TouchUI()) return;
    const Ray ray = CameraOfLobby().RayThrough(Input::Position());
    if (!Physics::Nearest({ray.origin, ray.direction}, Layers::Mask(Layers::Tank))) return;

    const float pixels = Input::Touches()[0].moved.x * Screen::PixelsPerUnit();
    // The sign is reversed: a finger that moves 10 units right at 2 pixels per unit turns the
    // model by -20 about the upright axis.
    for (Object* model : place->Children()) model->Turn({0, -pixels, 0}, true);
}

// -1: back to the team.
void TouchSet::ShowModel(int chKey)
{
    shownChKey = chKey;
    place->DestroyChildren();
    if (chKey >= 0) LobbyManager::me->ShowRole(chKey, *place);
    CameraOfLobby().object->SetPosition(chKey >= 0 ? viewPoint->Position() : lobbyPoint);
    CameraOfLobby().object->SetRotation(chKey >= 0 ? viewPoint->Rotation() : lobbyTurn);
}

}  // namespace MyGame
