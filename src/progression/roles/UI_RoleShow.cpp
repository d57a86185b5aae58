/*
 * Puts a box on show and later gives the screen back to the lobby. ShowBoxIdle hides the main view
 * and its camera, and CloseSet, run by the OK button, shows them again, so each opening needs its
 * closing.
 */
#include "progression/roles/UI_RoleShow.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_RoleShow> UI_RoleShow::listed = Class<UI_RoleShow>("UI_RoleShow")
                                                   .Field("pannel", &UI_RoleShow::pannel)
                                                   .Field("btn_checkOk", &UI_RoleShow::btn_checkOk)
                                                   .Field("obj_box", &UI_RoleShow::obj_box)
                                                   .Operation("ShowBoxIdle", &UI_RoleShow::ShowBoxIdle)
                                                   .Operation("CloseSet", &UI_RoleShow::CloseSet);

void UI_RoleShow::OnStarted() { btn_checkOk->pressed.Add(*this, &UI_RoleShow::CloseSet); }

void UI_RoleShow::ShowBoxIdle()
{
    UIManager::uiManager->SetChildOpenPannel(*pannel);
    // Scaled to nothing but still active, so the button cannot be seen until the animation
    // enlarges it. Reset at each opening, because the last one left it at full size.
    btn_checkOk->object->SetLocalScale(Vec3(0));
    UIManager::uiManager->HideMainUIAndCamera();
    obj_box->SetActive(true);
    Animator::Fire(*obj_box, "idle");
}

void UI_RoleShow::CloseSet()
{
    UIManager::uiManager->ShowMainUIAndCamera();
    UIManager::uiManager->SetChildClosePannel(*pannel);
}

}  // namespace MyGame
