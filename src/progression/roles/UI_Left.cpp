/*
 * Presents the selected role: its card and figure on backgrounds that suit its grade, its
 * description and its way of fighting. Ac_CallLeftSet carries no role, so UI_TeamEdit::selectChKey
 * must be set before it is called. CallLeftSet opens the panel, fills the card and then shows
 * either the button for joining the team or the mark of a member. BtnCloseSet only puts the
 * currency display right and leaves the panel itself as it is.
 */
#include "progression/roles/UI_Left.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_ChBag.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/LG.h"
#include "ui/Rgb.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;

Callback<> UI_Left::Ac_CallLeftSet;

const Class<UI_Left> UI_Left::listed = Class<UI_Left>("UI_Left")
                                           .Field("left_base", &UI_Left::left_base)
                                           .Field("bg_colors", &UI_Left::bg_colors)
                                           .Field("im_cardBG", &UI_Left::im_cardBG)
                                           .Field("im_card", &UI_Left::im_card)
                                           .Field("im_3DBG", &UI_Left::im_3DBG)
                                           .Field("im_3DRole", &UI_Left::im_3DRole)
                                           .Field("tx_des", &UI_Left::tx_des)
                                           .Field("mark_tx_atkMode", &UI_Left::mark_tx_atkMode)
                                           .Field("mark_im_dingwei", &UI_Left::mark_im_dingwei)
                                           .Field("mark_tx_dingwei", &UI_Left::mark_tx_dingwei)
                                           .Field("btn_SetToTeam", &UI_Left::btn_SetToTeam)
                                           .Field("mark_inTeam", &UI_Left::mark_inTeam)
                                           .Operation("BtnCloseSet", &UI_Left::BtnCloseSet);

// Binding happens on creation, while the panel is closed only in OnStarted. Later calls of
// Ac_CallLeftSet open it again.
void UI_Left::OnCreated() { Ac_CallLeftSet.Bind(*this, &UI_Left::CallLeftSet); }
void UI_Left::OnStarted() { UIManager::uiManager->SetChildClosePannel(*object); }

void UI_Left::CallLeftSet()
{
    const int chKey = UI_TeamEdit::me->selectChKey;
    ItemManager::me->goldExpCom->Show_TuPoshi(true);  // above the title bar
    UIManager::uiManager->SetChildOpenPannel(*object);
    ShowCard(chKey);

    // Just one of the two is shown. The team is asked only here, so after a change of the team
    // another call is needed to bring them up to date.
    const bool b_inTeam = TeamDataManager::me->B_InTeam(chKey);
    btn_SetToTeam->SetActive(!b_inTeam);
    mark_inTeam->SetActive(b_inTeam);
    UIManager::uiManager->SetChildOpenPannel(*left_base);
}

// If the bag is still open underneath, its gold and diamonds stay on show; otherwise they are
// hidden. The answer depends on iAmOpen, which the bag sets when it opens and closes.
void UI_Left::BtnCloseSet() { ItemManager::me->goldExpCom->Show_Gold_Diamond(UI_ChBag::me->iAmOpen); }

void UI_Left::ShowCard(int chKey)
{
    // A row for each grade from 0 to 2, with one colour for each of four stripes.
    constexpr uint32_t stripes[][4] = {{0x515090, 0x6F45D9, 0x9F62CE, 0xBA81E3},
                                       {0xAC6156, 0xC6826C, 0xCB9E5B, 0xE1B87B},
                                       {0x985032, 0xB75A42, 0xDB815A, 0xFC9E6D}};
    const TankDataClass& role = SaveManager::me->dataTankM[chKey];
    const int quality = int(role.quality);
    im_card->sprite = UIManager::GetRoleSpriteCard_ChKey(chKey);
    im_cardBG->sprite = UIManager::GetRoleCardBG(quality);
    im_3DBG->sprite = UIManager::GetRoleSprite3DBG(quality);
    im_3DRole->sprite = UIManager::GetRoleSprite3D_ChKey(chKey);
    // The loop stops at four because a row has no more colours, and earlier if the panel lists
    // fewer stripes. The grade is clamped for the row only: a quality of 3 takes the last row, a
    // negative one the first, while the sprite lookups above get the number unchanged. The type is
    // spelled out for std::min because size() and the literal 4 differ in type.
    for (size_t i = 0; i < std::min<size_t>(bg_colors.size(), 4); ++i)
        bg_colors[i]->colour = Rgb(stripes[std::clamp(quality, 0, 2)][i]);

    tx_des->text = LG::St(role.description);
    mark_tx_atkMode->text = UIManager::ReturnAtkModeText(chKey);
    mark_im_dingwei->sprite = UIManager::ReturnRoleDingWeiSprite(role.DingWei);
    mark_tx_dingwei->text = UIManager::ReturnRoleDingWeiText(role.DingWei);
}

}  // namespace MyGame
