#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// The weapons in the player's bag, by weapon key. Comes and goes with SaveManager, which keeps their attributes.
class WeaponDataManager : public engine::Component {
public:
    static engine::Ref<WeaponDataManager> me;

    std::vector<std::string> list_BagHaveWeapons;
    std::map<std::string, int> dic_weaKey_LockStatus;     // 1: locked
    std::map<std::string, int> dic_weaKey_JingLianLevel;  // refined so often, at most 3

    // A new weapon, as the backend describes it: its attributes by name.
    void SaveWeaponData(const std::string& weaKey, const engine::Json& weaponHas);

private:
    void OnCreated() override { me = *this; }
};

}  // namespace MyGame
