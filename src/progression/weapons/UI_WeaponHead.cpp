#include "progression/weapons/UI_WeaponHead.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/weapons/UI_WeaponEdit.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_WeaponHead> UI_WeaponHead::listed = Class<UI_WeaponHead>("UI_WeaponHead")
                                                       .Field("weaponIcon", &UI_WeaponHead::weaponIcon)
                                                       .Field("qualityBG", &UI_WeaponHead::qualityBG)
                                                       .Field("qualityBGDi", &UI_WeaponHead::qualityBGDi)
                                                       .Field("tx_title", &UI_WeaponHead::tx_title)
                                                       .Field("tx_cost", &UI_WeaponHead::tx_cost)
                                                       .Field("tx_level", &UI_WeaponHead::tx_level)
                                                       .Field("im_jing", &UI_WeaponHead::im_jing)
                                                       .Field("redPoint", &UI_WeaponHead::redPoint)
                                                       .Field("grayOBJ", &UI_WeaponHead::grayOBJ)
                                                       .Field("im_lock", &UI_WeaponHead::im_lock)
                                                       .Operation("OnClick", &UI_WeaponHead::OnClick);

void UI_WeaponHead::ShowWeapon(const std::string& key)
{
    const std::vector<int> lineAndQuality = UIManager::StringToIntList(key);
    const WeaponDataClass& row = SaveManager::me->dataWeaponM[lineAndQuality[0]];
    weaKey = key;
    _qualityID = lineAndQuality[1];
    _typeID = row.typeID;

    weaponIcon->sprite = UIManager::GetWeaponSprite(row.headCath);
    qualityBG->sprite = UIManager::GetQualityBgFrID(_qualityID);
    qualityBGDi->sprite = UIManager::GetRoleQualityBGSprite(_qualityID);
    tx_title->text = LG::St(row.name);
    tx_title->colour = UIManager::QualityColor(_qualityID);
    tx_cost->text = std::to_string(row.cost);
    tx_level->text = LG::St("L_ui_lv") + " " + std::to_string(Whole(SaveManager::me->dic_WeaKey_Att[key]["level"]));
    ResetLockStatus();
    ResetShowJingLianLevelImage();
}

void UI_WeaponHead::ResetLockStatus()
{
    im_lock->SetActive(ValueOr(SaveManager::me->dic_weaKey_LockStatus, weaKey, 0) == 1);
}

void UI_WeaponHead::ResetShowJingLianLevelImage()
{
    const int refined = ValueOr(SaveManager::me->dic_weaKey_JingLianLevel, weaKey, 0);
    for (int mark = 0; mark < int(im_jing.size()); ++mark) im_jing[mark]->SetActive(mark < refined);
}

void UI_WeaponHead::ShowRedPoint(bool b_new) { redPoint->SetActive(b_new); }

void UI_WeaponHead::ToOpen()
{
    b_lockMe = false;
    grayOBJ->SetActive(false);
}

void UI_WeaponHead::ToLock()
{
    b_lockMe = true;
    grayOBJ->SetActive(true);
}

void UI_WeaponHead::OnClick()
{
    ShowRedPoint(false);
    if (const ObjectRef panel = UIManager::uiManager->CallOnceUI("MP_WeaponEdit"))
        panel->Get<UI_WeaponEdit>()->ShowWeapon(*this);
}

}  // namespace MyGame
