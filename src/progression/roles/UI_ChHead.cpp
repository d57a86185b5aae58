#include "progression/roles/UI_ChHead.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_ChBag.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/LG.h"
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
                                               .Field("tx_name", &UI_ChHead::tx_name)
                                               .Field("tx_level", &UI_ChHead::tx_level)
                                               .Field("slider_star", &UI_ChHead::slider_star)
                                               .Operation("DownPointer", &UI_ChHead::DownPointer);

void UI_ChHead::SetQualityAndHead()
{
    const TankDataClass& role = SaveManager::me->dataTankM[chKey];
    const int quality = SaveManager::me->GetTankQuality(chKey);
    im_head->sprite = UIManager::GetRoleSpriteCard_ChKey(chKey);
    im_qualityBigBG->sprite = UIManager::GetRoleQuality_A_Sprite(quality);
    im_levelMark->sprite = UIManager::GetTalentQualitySmallMak(quality);
    im_dingwei->sprite = UIManager::ReturnRoleDingWeiSprite(role.DingWei);
    tx_name->text = LG::St(role.name);
    tx_level->text = LG::St("L_ui_lv") + " " + std::to_string(SaveManager::me->Get_ChKey_Level(chKey));
    UIManager::ShowSlider(chKey, slider_star);

    const bool b_owned = std::ranges::count(SaveManager::me->haveChList, chKey) > 0;
    Get<Button>()->SetEnabled(b_owned);
    im_lock->SetActive(!b_owned);
    im_head->look = im_qualityBigBG->look = b_owned ? UiLook::normal : UiLook::greyBlue;
    tx_level->object->SetActive(b_owned);
    slider_star->object->SetActive(b_owned);
    greenPoint->SetActive(B_CanGrow());
}

bool UI_ChHead::B_Locked() const { return im_lock->IsActiveSelf(); }

bool UI_ChHead::B_CanGrow() const
{
    return !B_Locked() && !SaveManager::me->B_ChKey_IsMaxLevelAndMaxTupo(chKey) && slider_star->Value() >= 1;
}

void UI_ChHead::ShowNew(bool b_new) { redPoint->SetActive(b_new); }

void UI_ChHead::DownPointer()
{
    if (B_Locked()) return;

    ShowNew(false);
    if (status == Status::readyChanged) return UI_ChBag::me->ChangeRole(*this);

    UI_TeamEdit::me->selectChKey = chKey;
    UI_RoleSet::me->BtnOpenSet();
}

}  // namespace MyGame
