#include "progression/weapons/UI_WeaponBag.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "progression/weapons/UI_WeaponHead.h"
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
                                                     .Field("mark_empty", &UI_WeaponBag::mark_empty)
                                                     .Operation("CloseMe", &UI_WeaponBag::CloseMe);

void UI_WeaponBag::OnCreated()
{
    me = *this;
    for (const std::string& weaKey : SaveManager::me->list_BagHaveWeapons)
        if (weaKey.find("un") == weaKey.npos) CreatHead(weaKey);  // "undefined" is no weapon
}

void UI_WeaponBag::CallMe(const std::string& tankWeaTypeID)
{
    const std::vector<int> types = UIManager::StringToIntList(tankWeaTypeID);
    std::vector<Ref<UI_WeaponHead>> usable, others;
    for (const Ref<UI_WeaponHead>& head : bagGrid->GetAllBelow<UI_WeaponHead>()) {
        const bool b_usable = std::ranges::count(types, head->_typeID) > 0;
        b_usable ? head->ToOpen() : head->ToLock();
        (b_usable ? usable : others).push_back(head);
    }
    std::ranges::stable_sort(usable, std::greater(), [](const auto& head) { return head->_qualityID; });
    for (const auto& head : usable) head->object->SetLast();
    for (const auto& head : others) head->object->SetLast();

    mark_empty->SetActive(usable.empty() && others.empty());
    AudioControl::me->GoGUIAudioFormChild(GuiSound::fly);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_WeaponBag::CloseMe() { UIManager::uiManager->SetClosePannel(*object); }

void UI_WeaponBag::CreatOneWeapon(const std::string& weaKey, const Json& weaponHas)
{
    SaveManager::me->SaveWeaponData(weaKey, weaponHas);
    UI_WeaponHead& head = CreatHead(weaKey);
    head.ShowRedPoint(true);

    const std::string name = LG::St(SaveManager::me->dataWeaponM[UIManager::StringToIntList(weaKey)[0]].name);
    const std::string colour = UIManager::QualityColorString(head._qualityID);
    UIManager::uiManager->CallPrompt(
        UIManager::ReplaceF1(LG::St("L_huodedweais"), "<color=#" + colour + ">[" + name + "]</color>"),
        Prompt::stacked);
}

UI_WeaponHead& UI_WeaponBag::CreatHead(const std::string& weaKey)
{
    UI_WeaponHead& head = *uI_WeaponHead->object->Copy(bagGrid.Get()).Get<UI_WeaponHead>();
    head.ShowWeapon(weaKey);
    return head;
}

}  // namespace MyGame
