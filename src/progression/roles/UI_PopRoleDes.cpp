/*
 * Fills a popup with the texts and pictures of one role and puts it in front of the other panels.
 * CallMe reads the role's row and its first trigger skill from the tables in SaveManager, and
 * UIManager and LG turn the numbers and text keys into sprites, colours and words. Each call
 * overwrites every field, so nothing of the role shown before is left. CloseMe hides the popup and
 * then tells the lobby.
 */
#include "progression/roles/UI_PopRoleDes.h"

#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "data/Skills.h"
#include "engine/core/Class.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_PopRoleDes> UI_PopRoleDes::listed = Class<UI_PopRoleDes>("UI_PopRoleDes")
                                                       .Field("im_head", &UI_PopRoleDes::im_head)
                                                       .Field("im_quality", &UI_PopRoleDes::im_quality)
                                                       .Field("im_qualityMark", &UI_PopRoleDes::im_qualityMark)
                                                       .Field("tx_roleName", &UI_PopRoleDes::tx_roleName)
                                                       .Field("att_qualityName", &UI_PopRoleDes::att_qualityName)
                                                       .Field("tx_des", &UI_PopRoleDes::tx_des)
                                                       .Field("tx_skillDes", &UI_PopRoleDes::tx_skillDes)
                                                       .Field("mark_tx_atkMode", &UI_PopRoleDes::mark_tx_atkMode)
                                                       .Field("mark_im_dingwei", &UI_PopRoleDes::mark_im_dingwei)
                                                       .Field("mark_tx_dingwei", &UI_PopRoleDes::mark_tx_dingwei)
                                                       .Operation("CloseMe", &UI_PopRoleDes::CloseMe);

void UI_PopRoleDes::CallMe(int _tankLine)
{
    const SaveManager& player = *SaveManager::me;
    const TankDataClass& role = player.dataTankM[_tankLine];
    const int quality = player.GetTankQuality(_tankLine);
    im_head->sprite = UIManager::GetRoleSmallSprite(role.headCath);
    im_quality->sprite = UIManager::GetRoleQualityBGSprite(quality);
    im_qualityMark->sprite = UIManager::GetRoleQualityMarkSprite(quality);
    tx_roleName->text = LG::St(role.name);
    // The name is looked up by the role's line, while the sprites and the colour go by the quality
    // number.
    att_qualityName->text = UIManager::QualityName(_tankLine);
    att_qualityName->colour = UIManager::GetQualityTextColor32(quality);
    tx_des->text = LG::St(role.description);
    mark_tx_atkMode->text = UIManager::ReturnAtkModeText(_tankLine);
    mark_im_dingwei->sprite = UIManager::ReturnRoleDingWeiSprite(role.DingWei);
    mark_tx_dingwei->text = UIManager::ReturnRoleDingWeiText(role.DingWei);

    const SkillTriggerDataClass& skill = player.dataSkillTriggerM[role.trigger1_ID];
    // A trigger ID of 0 or less means that the role has no such skill; the text is then emptied,
    // or the skill of the previous role would stay on show.
    tx_skillDes->text = role.trigger1_ID > 0 ? UIManager::GetFixedSkillDes(LG::St(skill.description), skill, {}) : "";
    // The colour code is swapped in the finished text, so codes that came in while the description
    // was filled in are caught as well. A text without the code stays as it is.
    tx_skillDes->text = ReplaceAll(tx_skillDes->text, "B5D1FF", "9B8BA8");
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_PopRoleDes::CloseMe()
{
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->SetClosePannel(*object);
    LobbyManager::me->CloseMP_PopRoleDesSet();
}

}  // namespace MyGame
