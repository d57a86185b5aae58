/*
 * Ties the UI manager to its scene: it lists the fields that the scene file fills in, makes the
 * manager known to other classes and starts what has to run from the beginning. After that its
 * only steady work here is to pass the wait flag on in each frame. The static members exist once
 * for the whole program, while the listed fields belong to the manager of one scene, so code that
 * runs in more than one scene has to check the optional ones before use.
 */
#include "ui/UIManager.h"

#include "engine/core/Class.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/UIBlurSet.h"
#include "ui/guides/InfoImageTip.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopLong.h"
#include "ui/popups/UI_RoleChat.h"

namespace MyGame {

engine::Ref<UIManager> UIManager::uiManager;
engine::Ref<engine::Canvas> UIManager::canvas;
// Setting the flag shows nothing by itself: OnFrame reads it and passes it on, so a wait that
// begins and ends between two frames goes unnoticed there.
bool UIManager::openWait = false;
bool UIManager::toServing = false;
bool UIManager::b_descpriOpen = false;
bool UIManager::b_saveFlipIsPortrait = false;
bool UIManager::b_canSaveDic = false;
bool UIManager::b_canClosBuyWait = false;

// What only the lobby has is optional.
const engine::Class<UIManager> UIManager::listed = engine::Class<UIManager>("UIManager")
                                                       .Static("uiManager", &UIManager::uiManager)
                                                       .Static("openWait", &UIManager::openWait)
                                                       .Static("b_descpriOpen", &UIManager::b_descpriOpen)
                                                       .Static("b_canSaveDic", &UIManager::b_canSaveDic)
                                                       .Static("b_canClosBuyWait", &UIManager::b_canClosBuyWait)
                                                       .Static("canvas", &UIManager::canvas)
                                                       .Static("toServing", &UIManager::toServing)
                                                       .Static("b_saveFlipIsPortrait", &UIManager::b_saveFlipIsPortrait)
                                                       .Static("dic_enemyPool", &UIManager::dic_enemyPool)
                                                       .Static("dic_effectPool", &UIManager::dic_effectPool)
                                                       .Static("dic_bulletPool", &UIManager::dic_bulletPool)
                                                       .Static("dic_sunmonPool", &UIManager::dic_sunmonPool)
                                                       .Field("trendCanvas", &UIManager::trendCanvas)
                                                       .Field("falseCanvas", &UIManager::falseCanvas)
                                                       .Field("messageCanvas", &UIManager::messageCanvas)
                                                       .Optional("staticCanvas", &UIManager::staticCanvas)
                                                       .Optional("battleTopCanvas", &UIManager::battleTopCanvas)
                                                       .Optional("bgCanvas", &UIManager::bgCanvas)
                                                       .Optional("camera_lobby3D", &UIManager::camera_lobby3D)
                                                       .Optional("main", &UIManager::main)
                                                       .Optional("mainClosePannels", &UIManager::mainClosePannels)
                                                       .Optional("big_normalBG", &UIManager::big_normalBG)
                                                       .Optional("dialoguePannel", &UIManager::dialoguePannel)
                                                       .Optional("btn_closeDescrip", &UIManager::btn_closeDescrip)
                                                       .Field("promptPanel", &UIManager::promptPanel)
                                                       .Optional("promptPanelInBattle", &UIManager::promptPanelInBattle)
                                                       .Field("promptGridPanel", &UIManager::promptGridPanel)
                                                       .Field("waitPannle", &UIManager::waitPannle)
                                                       .Field("waitBuyPannle", &UIManager::waitBuyPannle)
                                                       .Field("maskCanvas", &UIManager::maskCanvas)
                                                       .Field("black", &UIManager::black)
                                                       .Optional("popLong", &UIManager::popLong)
                                                       .Optional("uI_RoleChat", &UIManager::uI_RoleChat)
                                                       .Optional("infoImageTip", &UIManager::infoImageTip)
                                                       .Optional("sp_star0", &UIManager::sp_star0)
                                                       .Optional("sp_star1", &UIManager::sp_star1)
                                                       .Optional("sp_star2", &UIManager::sp_star2)
                                                       .Optional("Camera_Blure", &UIManager::Camera_Blure)
                                                       .Optional("rawBG", &UIManager::rawBG)
                                                       .Optional("rawBG_inCanvasBG", &UIManager::rawBG_inCanvasBG)
                                                       .Operation("AutoActive", &UIManager::AutoActive)
                                                       .Operation("CallLongDesPop", &UIManager::CallLongDesPop);

// The manager created last takes the place of the one before, so after a change of scene
// `uiManager` means that of the new scene.
void UIManager::OnCreated() { uiManager = *this; }

void UIManager::OnStarted()
{
    // A closed panel stays active outside the screen, and what it runs goes on. A dialogue panel
    // that the scene leaves switched off is therefore switched on and then closed like any other;
    // one that is active already is left as it is.
    if (dialoguePannel && !dialoguePannel->IsActiveSelf()) {
        dialoguePannel->SetActive(true);
        // The child form closes the panel where it hangs, as a part of another one.
        SetChildClosePannel(*dialoguePannel);
    }
    // The button covers the screen while a tooltip is open, so a touch beside the tooltip closes
    // it. Adding the handler once here serves every later opening. Scenes without tooltips may
    // leave the button out.
    if (btn_closeDescrip) btn_closeDescrip->pressed.Add(*this, &UIManager::CloseDescription);
    // An empty `me` means that there is no lobby, and the routine is not started. This is asked
    // only once, so LobbyManager must have set `me` before OnStarted runs here.
    if (LobbyManager::me) StartRoutine(StartSavingIE());
}

void UIManager::OnFrame()
{
    // Passes on false as well as true, so clearing `openWait` is enough to end the wait. The call
    // comes in every frame, mostly with an unchanged value, so CallWaitPannle has to cope with
    // repeats. Once `waitIsNull` is set, this manager stops asking.
    if (!waitIsNull) CallWaitPannle(openWait);
}

}  // namespace MyGame
