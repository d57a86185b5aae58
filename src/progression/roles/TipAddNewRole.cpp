/*
 * Shows a panel with a role's name and picture and holds the battle while it is up. ShowMe takes
 * the hold and puts the panel on top; CloseMe hides the panel and gives the hold back. Both pass
 * this component as the holder, so each hold needs its release from the same object. The close
 * button has no listener until a delayed call binds CloseMe.
 */
#include "progression/roles/TipAddNewRole.h"

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_Dialogue.h"

namespace MyGame {

using namespace engine;

const Class<TipAddNewRole> TipAddNewRole::listed = Class<TipAddNewRole>("TipAddNewRole")
                                                       .Field("obj_role0", &TipAddNewRole::obj_role0)
                                                       .Field("obj_role26", &TipAddNewRole::obj_role26)
                                                       .Field("tx_name", &TipAddNewRole::tx_name)
                                                       .Field("tx_des", &TipAddNewRole::tx_des)
                                                       .Field("btn_close", &TipAddNewRole::btn_close);

void TipAddNewRole::ShowMe(int _tankLine)
{
    GameManager::HoldBattle(*this);
    tx_name->text = LG::St(SaveManager::me->dataTankM[_tankLine].name);
    tx_des->text.clear();
    obj_role0->SetActive(_tankLine == 0);
    obj_role26->SetActive(_tankLine != 0);
    (_tankLine == 0 ? obj_role0 : obj_role26)->Get<Image>()->sprite = UIManager::GetRoleSprite3D_ChKey(_tankLine);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    object->SetLocalScale(Vec3(1));

    // Clearing the listener makes taps on the button do nothing until the delay has run. If ShowMe
    // is called again within that time, the earlier call is cancelled, or else it would arm the
    // button too early and CloseMe would be added twice.
    btn_close->pressed.Clear();
    CancelDelay(arming);
    arming = Delay(2, [this] { btn_close->pressed.Add(*this, &TipAddNewRole::CloseMe); });
}

void TipAddNewRole::CloseMe()
{
    UIManager::uiManager->SetClosePannel(*object);
    GameManager::ReleaseBattle(*this);
    if (UI_Dialogue::me) UI_Dialogue::me->object->SetLocalScale({1, 1, 0});  // the guide has shrunk it
}

}  // namespace MyGame
