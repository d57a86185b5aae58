/*
 * Draws one role as a card and turns a tap on it into an action. chKey has to be set first, as the
 * pictures, chips and notes are all looked up by it. Whether the role is owned is stored nowhere
 * but in the lock picture, which ToOpen and ToLock switch and B_Locked reads. The mark for a new
 * role lives in AccountNotes instead. A tap either opens the role's panel or, during a swap, goes
 * to the bag.
 */
#include "progression/roles/UI_ChHead.h"

#include <algorithm>
#include <vector>

#include "account/player/AccountNotes.h"
#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_ChBag.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/LG.h"
#include "ui/Rgb.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_ChHead> UI_ChHead::listed = Class<UI_ChHead>("UI_ChHead")
                                               .Field("redPoint", &UI_ChHead::redPoint)
                                               .Field("greenPoint", &UI_ChHead::greenPoint)
                                               .Field("im_head", &UI_ChHead::im_head)
                                               .Field("im_levelMark", &UI_ChHead::im_levelMark)
                                               .Field("im_dingwei", &UI_ChHead::im_dingwei)
                                               .Field("im_qualityBigBG", &UI_ChHead::im_qualityBigBG)
                                               .Field("im_lock", &UI_ChHead::im_lock)
                                               .Field("owned", &UI_ChHead::owned)
                                               .Field("tx_name", &UI_ChHead::tx_name)
                                               .Field("tx_level", &UI_ChHead::tx_level)
                                               .Field("slider_star", &UI_ChHead::slider_star)
                                               .Field("im_fill", &UI_ChHead::im_fill)
                                               .Operation("DownPointer", &UI_ChHead::DownPointer);

const Class<UI_ChHeadPoint> UI_ChHeadPoint::listed = Class<UI_ChHeadPoint>("UI_ChHeadPoint");

void UI_ChHead::SetQualityAndHead()
{
    const TankDataClass& role = SaveManager::me->dataTankM[chKey];
    const int quality = int(role.quality);
    im_head->sprite = UIManager::GetRoleSpriteCard_ChKey(chKey);
    im_qualityBigBG->sprite = UIManager::GetRoleQuality_A_Sprite(quality);
    im_levelMark->sprite = UIManager::GetTalentQualitySmallMak(quality);
    im_dingwei->sprite = UIManager::ReturnRoleDingWeiSprite(role.DingWei);
    // Grades 0 and 1 keep the colour that the card came with. Nothing here sets it back, which
    // suits a card that stays with one role.
    if (quality > 1) im_fill->colour = Rgb(0xFDE51D);
    tx_name->text = LG::St(role.name);
    tx_level->text = std::to_string(SaveManager::me->Get_ChKey_Level(chKey));
}

void UI_ChHead::ShowSlider()
{
    // The bar is filled first because its value is read back below as the test for enough chips:
    // 0.8 is too little, 1 suffices. A role at its highest level gets no green point even with a
    // full bar.
    UIManager::ShowSlider(chKey, slider_star);
    const bool b_max = UI_TeamEdit::me->B_RoleIsMax(SaveManager::me->Get_ChKey_Level(chKey), chKey);
    const bool b_enough = !b_max && slider_star->Value() >= 1;
    greenPoint->SetActive(b_enough);
    // A card only switches the shared point on, since it can't tell whether another card still
    // needs it. UI_ChBag::BtnSetColse therefore turns it off before it asks the cards again.
    if (b_enough) UI_TeamEdit::me->greenPoint_out->SetActive(true);
}

void UI_ChHead::ToOpen() { ShowOwned(true); }
void UI_ChHead::ToLock() { ShowOwned(false); }

void UI_ChHead::ShowOwned(bool b_owned)
{
    im_qualityBigBG->object->SetActive(b_owned);
    im_levelMark->object->SetActive(b_owned);
    owned->SetActive(b_owned);
    im_lock->SetActive(!b_owned);
    UIManager::SetImageGrayBlue(*im_head, !b_owned);
}

bool UI_ChHead::B_Locked() const { return im_lock->IsActiveSelf(); }

constexpr const char* newRoles = "newRoles";

bool UI_ChHead::B_IsNew() const
{
    return std::ranges::count(AccountNotes::Load<std::vector<int>>(newRoles), chKey) > 0;
}

// Sets the red point in any case but rewrites the notes only when the mark changes. With [4, 9]
// noted, ShowNew(true) on role 7 saves [4, 9, 7], and ShowNew(false) on role 9 would then save [4,
// 7].
void UI_ChHead::ShowNew(bool b_new)
{
    redPoint->SetActive(b_new);
    if (b_new == B_IsNew()) return;
    auto roles = AccountNotes::Load<std::vector<int>>(newRoles);
    std::erase(roles, chKey);
    if (b_new) roles.push_back(chKey);
    AccountNotes::Save(newRoles, roles);
}

void UI_ChHead::DownPointer()
{
    // A locked card ignores the tap before anything else happens, so it can neither lose its mark
    // nor open a panel.
    if (B_Locked()) return;

    ShowNew(false);
    // During a swap the tap ends here, and the role selected for the panel stays as it was.
    if (status == Status::readyChanged) return UI_ChBag::Action_ChangeRole(*this);

    // The choice is stored before the panel opens, because TouchSet reads selectChKey as soon as
    // it finds the panel open.
    UI_TeamEdit::me->selectChKey = chKey;
    UI_RoleSet::me->BtnOpenSet();
}

}  // namespace MyGame
