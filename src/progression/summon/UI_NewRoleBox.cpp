/*
 * Fills and opens the box that introduces a role. ShowMe writes all texts and pictures, raises
 * b_iAmOpen and picks the animation by actionType and grade. BtnClose lowers the flag again, which
 * is what the card grid waits for before it goes on. ShowCopy only rewrites the mark, so it has to
 * come after ShowMe, which puts the usual text there at each opening.
 */
#include "progression/summon/UI_NewRoleBox.h"

#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "data/Skills.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_RewardIcon.h"

namespace MyGame {

using namespace engine;

const Class<UI_NewRoleBox> UI_NewRoleBox::listed = Class<UI_NewRoleBox>("UI_NewRoleBox")
                                                       .Field("im_qulityBG", &UI_NewRoleBox::im_qulityBG)
                                                       .Field("im_newMark", &UI_NewRoleBox::im_newMark)
                                                       .Field("card", &UI_NewRoleBox::card)
                                                       .Field("tx_name", &UI_NewRoleBox::tx_name)
                                                       .Field("tx_skill_des", &UI_NewRoleBox::tx_skill_des)
                                                       .Field("mark_atkMode", &UI_NewRoleBox::mark_atkMode)
                                                       .Field("im_dingwei", &UI_NewRoleBox::im_dingwei)
                                                       .Field("tx_dingwei", &UI_NewRoleBox::tx_dingwei)
                                                       .Operation("BtnClose", &UI_NewRoleBox::BtnClose);

// Describes the skill behind the role's first trigger. The text is translated first and then
// worked on, and its title is cut off before the lobby's colours are applied.
static std::string SkillDes(const TankDataClass& role)
{
    const SkillTriggerDataClass& skill = SaveManager::me->dataSkillTriggerM[role.trigger1_ID];
    const std::string des = UIManager::GetFixedSkillDes(LG::St(skill.description), skill, {});
    return UIManager::GetDescriptionToLobbyColor(UIManager::GetDescriptionWithoutTitle(des));
}

void UI_NewRoleBox::ShowMe(int chKey, int actionType)
{
    const TankDataClass& role = SaveManager::me->dataTankM[chKey];
    const int quality = int(role.quality);
    im_qulityBG->sprite = UIManager::GetRoleCardBG(quality);
    card->sprite = UIManager::GetRoleSpriteCard_ChKey(chKey);
    tx_name->text = LG::St(role.name);
    mark_atkMode->text = UIManager::ReturnAtkModeText(chKey);
    im_dingwei->sprite = UIManager::ReturnRoleDingWeiSprite(role.DingWei);
    tx_dingwei->text = UIManager::ReturnRoleDingWeiText(role.DingWei);
    tx_skill_des->text = SkillDes(role);

    // Raised within the call itself, so a routine that starts waiting right afterwards already
    // finds the box open.
    b_iAmOpen = true;
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    im_newMark->SetActive(actionType != 3);
    // Written each time, since ShowCopy may have put another text here for the role before.
    im_newMark->Get<Text>()->text = LG::St("L_ui_newRole");
    // Other types still open the box with everything filled in, but without an animation or a
    // sound.
    if (actionType < 1 || actionType > 3) return;

    // Type 3 plays "Q3" for any grade and type 1 plays "Q0" for any grade. Type 2 decides by
    // grade: 3 gives "Q3", while 2 still gives "Q0".
    Animator::Fire(*object, actionType == 3 || (actionType == 2 && quality > 2) ? "Q3" : "Q0");
    AudioControl::me->GoGUIAudioFormChild(GuiSound::newRole);
}

// Replaces the words of the new mark by what the copy turned into. It does not switch the mark on,
// so after ShowMe with type 3 the text would stay hidden.
void UI_NewRoleBox::ShowCopy(const Reward& copy)
{
    im_newMark->Get<Text>()->text = UIManager::ReplaceF1(LG::St("L_ui_onceMore"), UI_RewardIcon::WhatItBecame(copy));
}

void UI_NewRoleBox::BtnClose()
{
    // Lets a grid that is waiting for the box carry on with its next card. The card screen also
    // calls this when the page is left, whether or not the box is open.
    b_iAmOpen = false;
    UIManager::uiManager->SetClosePannel(*object);
}

}  // namespace MyGame
