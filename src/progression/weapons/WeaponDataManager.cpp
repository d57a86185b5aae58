/*
 * Turns the backend's description of a weapon into attributes, stores them in SaveManager and then
 * lists the key in the bag.
 */
#include "progression/weapons/WeaponDataManager.h"

#include "account/player/SaveManager.h"
#include "engine/text/Json.h"

namespace MyGame {

engine::Ref<WeaponDataManager> WeaponDataManager::me;

// Known names start at a default, 3.5 for "ratetime" and 0 otherwise, which stays when the backend
// sends no value. Place, lock and device slots are left out as they are no attributes.
static SaveManager::Attributes GetDataToSetWeaAtt(const engine::Json& weaponHas)
{
    SaveManager::Attributes attributes;
    for (const std::string& name : SaveManager::list_weaAttName) attributes[name] = name == "ratetime" ? 3.5f : 0;
    for (const auto& [name, value] : weaponHas.items())
        if (name != "location" && name != "lock" && name.find("devSlot") == name.npos)
            attributes[name] = float(engine::LenientNumber(value));
    return attributes;
}

// Expects a key that is not in the bag yet: a repeated one would replace the attributes but stand
// in the list twice.
void WeaponDataManager::SaveWeaponData(const std::string& weaKey, const engine::Json& weaponHas)
{
    SaveManager::me->dic_WeaKey_Att[weaKey] = GetDataToSetWeaAtt(weaponHas);
    list_BagHaveWeapons.push_back(weaKey);
}

}  // namespace MyGame
