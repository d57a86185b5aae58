#include "progression/weapons/UI_WeaponHead.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/weapons/UI_WeaponEdit.h"
#include "rules/Cells.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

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
                                                       .Field("ef_change", &UI_WeaponHead::ef_change)
                                                       .Operation("OnClick", &UI_WeaponHead::OnClick);

// weaKey and _qualityID are set before anything is drawn, because ResetLockStatus, SetQualityDi
// and ResetShowJingLianLevelImage take no arguments and read them from the head.
void UI_WeaponHead::ShowWeapon(const std::string& key)
{
    const WeaponDataClass& row = SaveManager::me->dataWeaponM[Rules::NumberAt(key, 0)];
    weaKey = key;
    _qualityID = Rules::NumberAt(key, 1);
    _typeID = row.typeID;

    weaponIcon->sprite = UIManager::GetWeaponSprite(row.headCath);
    qualityBG->sprite = UIManager::GetQualityBgFrID(_qualityID);
    tx_title->text = LG::St(row.name);
    tx_title->colour = UIManager::QualityColor(_qualityID);
    tx_cost->text = std::to_string(row.cost);
    // The level is kept as a float among the attributes, so it is made whole before it is printed.
    tx_level->text = std::to_string(RoundedWhole(SaveManager::me->dic_WeaKey_Att[key]["level"]));
    ResetLockStatus();
    SetQualityDi();
    ResetShowJingLianLevelImage();
}

void UI_WeaponHead::ResetLockStatus()
{
    // A weapon without an entry counts as 0 and shows no lock.
    im_lock->SetActive(ValueOr(SaveManager::me->dic_weaKey_LockStatus, weaKey, 0) == 1);
}

void UI_WeaponHead::SetQualityDi() { qualityBGDi->sprite = UIManager::GetRoleQualityBGSprite(_qualityID); }

void UI_WeaponHead::ResetShowJingLianLevelImage()
{
    const int refined = ValueOr(SaveManager::me->dic_weaKey_JingLianLevel, weaKey, 0);
    // Sets the marks beyond the level to inactive too, so a head can be reused for another weapon:
    // level 2 lights marks 0 and 1 and clears the rest.
    for (int mark = 0; mark < int(im_jing.size()); ++mark) im_jing[mark]->SetActive(mark < refined);
}

void UI_WeaponHead::OpenRedPoint() { redPoint->SetActive(true); }
void UI_WeaponHead::HideRedPoint() { redPoint->SetActive(false); }

void UI_WeaponHead::ToOpen()
{
    b_lockMe = false;
    grayOBJ->SetActive(false);
}

// Sets only the flag and the grey cover. OnClick does not look at b_lockMe, so a tap still reaches
// UI_WeaponEdit.
void UI_WeaponHead::ToLock()
{
    b_lockMe = true;
    grayOBJ->SetActive(true);
}

void UI_WeaponHead::CallEF_Change()
{
    ef_change->SetActive(true);
    UIManager::TweenActive(*ef_change->Child(0), true);
    Delay(1, [this] { ef_change->SetActive(false); });
}

static Routine WaitForServerSaveIE()
{
    // Lives as long as the routine does, so the spinner ends once toServing is false.
    const WaitSpinner spinner;
    co_await Until([] { return !UIManager::toServing; });
}

// Returns at once instead of waiting, so on true the caller has to give up its action. The routine
// belongs to the lobby, not to this head, and its handle there keeps a second call from starting
// another spinner.
bool UI_WeaponHead::B_ServerSaving()
{
    if (!UIManager::toServing) return false;
    LobbyManager& lobby = *LobbyManager::me;
    if (!lobby.co_devisServerSave) lobby.co_devisServerSave = lobby.StartRoutine(WaitForServerSaveIE());
    return true;
}

void UI_WeaponHead::OnClick()
{
    HideRedPoint();
    LobbyManager::me->ui_WeaponEdit->ShowWeapon(*this);
}

}  // namespace MyGame
