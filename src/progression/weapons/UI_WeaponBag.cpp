/*
 * Shows the player's weapons as heads in a grid and enters new weapons into the save data. On
 * start each accepted key in SaveManager gets a hidden head; CallMe shows and sorts the heads for
 * a role, and CloseMe hides them again. New weapons go through AddWeapon, and CreatLocalWeapon
 * makes a head only when that has succeeded.
 */
#include "progression/weapons/UI_WeaponBag.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Weapons.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "progression/weapons/UI_WeaponHead.h"
#include "rules/Cells.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_WeaponBag> UI_WeaponBag::me;

const Class<UI_WeaponBag> UI_WeaponBag::listed = Class<UI_WeaponBag>("UI_WeaponBag")
                                                     .Static("me", &UI_WeaponBag::me)
                                                     .Field("bagGrid", &UI_WeaponBag::bagGrid)
                                                     .Field("uI_WeaponHead", &UI_WeaponBag::uI_WeaponHead)
                                                     .Field("btn_notHaveToGetWay", &UI_WeaponBag::btn_notHaveToGetWay)
                                                     .Operation("BtnCloseSet", &UI_WeaponBag::BtnCloseSet);

void UI_WeaponBag::CreatInBagWeaponHead()
{
    for (const std::string& weaKey : SaveManager::me->list_BagHaveWeapons)
        if (weaKey.find("un") == weaKey.npos)
            CreatHeadAndDetail(weaKey, false).object->SetActive(false);  // "undefined" is no weapon
}

// Heads are reordered, not rebuilt: each is moved to the end of the grid, the usable ones first
// and the others after them, which leaves the usable ones in front. Usable qualities 2, 4, 3 end
// up as 4, 3, 2; equal qualities and the locked heads keep the order in which they were found.
void UI_WeaponBag::CallMe(const std::string& tankWeaTypeID)
{
    const std::vector<int> types = Rules::Numbers(tankWeaTypeID);
    std::vector<Ref<UI_WeaponHead>> usable, others;
    for (const Ref<UI_WeaponHead>& head : bagGrid->GetAllBelow<UI_WeaponHead>(true)) {
        const bool b_usable = std::ranges::count(types, head->_typeID) > 0;
        head->object->SetActive(true);
        b_usable ? head->ToOpen() : head->ToLock();
        (b_usable ? usable : others).push_back(head);
    }
    std::ranges::stable_sort(usable, std::greater(), [](const auto& head) { return head->_qualityID; });
    for (const auto& head : usable) head->object->SetLast();
    for (const auto& head : others) head->object->SetLast();

    AudioControl::me->GoGUIAudioFormChild(GuiSound::fly);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    // A bag with nothing but locked heads still counts as having weapons, so btn_notHaveToGetWay
    // appears only when there is no head at all.
    CheckHaveWeapon(!usable.empty() || !others.empty());
}

void UI_WeaponBag::CloseMe()
{
    for (Object* head : bagGrid->Children()) head->SetActive(false);
}

void UI_WeaponBag::BtnCloseSet()
{
    CloseMe();
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_WeaponBag::CheckHaveWeapon(bool b_have) { btn_notHaveToGetWay->SetActive(!b_have); }

// Returns false and saves nothing for a key already held, so that the caller does not make a
// second head for it.
static bool AddWeapon(const std::string& weaKey, const Json& weaponHas)
{
    if (SaveManager::me->dic_WeaKey_Att.contains(weaKey)) {
        LogError("UI_WeaponBag: the player has the weapon " + weaKey + " already");
        return false;
    }
    SaveManager::me->SaveWeaponData(weaKey, weaponHas);

    // Number 0 of the key picks the row in the weapon table, number 1 the colour of the quality.
    const std::string name = LG::St(SaveManager::me->dataWeaponM[Rules::NumberAt(weaKey, 0)].name);
    const std::string colour = UIManager::QualityColorString(Rules::NumberAt(weaKey, 1));
    UIManager::uiManager->CallPrompt(
        UIManager::ReplaceF1(LG::St("L_huodedweais"), "<color=#" + colour + ">[" + name + "]</color>"),
        Prompt::stacked);
    return true;
}

void UI_WeaponBag::CreatOneWeapon(const std::string& weaKey, const Json& weaponHas) { AddWeapon(weaKey, weaponHas); }

void UI_WeaponBag::CreatLocalWeapon(const Json& weaHas, const std::string& weaKey)
{
    if (AddWeapon(weaKey, weaHas)) CreatHeadAndDetail(weaKey, true);
}

// Does not hide the head; CreatInBagWeaponHead does that itself through the returned reference.
UI_WeaponHead& UI_WeaponBag::CreatHeadAndDetail(const std::string& weaKey, bool redPoint)
{
    UI_WeaponHead& head = AddRow<UI_WeaponHead>(*uI_WeaponHead->object, *bagGrid);
    head.ShowWeapon(weaKey);
    if (redPoint) head.OpenRedPoint();
    return head;
}

}  // namespace MyGame
