#include "progression/roles/UI_Left.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_Left> UI_Left::listed = Class<UI_Left>("UI_Left")
                                           .Field("tx_des", &UI_Left::tx_des)
                                           .Field("mark_tx_atkMode", &UI_Left::mark_tx_atkMode)
                                           .Field("mark_im_dingwei", &UI_Left::mark_im_dingwei)
                                           .Field("mark_tx_dingwei", &UI_Left::mark_tx_dingwei)
                                           .Field("btn_SetToTeam", &UI_Left::btn_SetToTeam)
                                           .Field("mark_inTeam", &UI_Left::mark_inTeam);

void UI_Left::OnStarted() { UI_TeamEdit::me->roleShown.Add(*this, &UI_Left::CallLeftSet); }

void UI_Left::CallLeftSet()
{
    const int chKey = UI_TeamEdit::me->selectChKey;
    const TankDataClass& role = SaveManager::me->dataTankM[chKey];
    tx_des->text = LG::St(role.description);
    mark_tx_atkMode->text = UIManager::ReturnAtkModeText(chKey);
    mark_im_dingwei->sprite = UIManager::ReturnRoleDingWeiSprite(role.DingWei);
    mark_tx_dingwei->text = UIManager::ReturnRoleDingWeiText(role.DingWei);

    const bool b_inTeam = TeamDataManager::me->B_InTeam(chKey);
    btn_SetToTeam->SetActive(!b_inTeam);
    mark_inTeam->SetActive(b_inTeam);
}

}  // namespace MyGame
