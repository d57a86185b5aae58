#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

class UI_WeaponHead;

// Lists the player's weapons. Made by UIManager::CallOnceUI("MP_WeaponBag").
class UI_WeaponBag : public engine::Component {
public:
    static engine::Ref<UI_WeaponBag> me;

    // Opens it for a role that can use these types of weapons, "2|5": they come first, the best of them in front.
    void CallMe(const std::string& tankWeaTypeID);
    void CloseMe();

    // The player gets a new weapon and is told; its attributes are as the backend sends them.
    void CreatOneWeapon(const std::string& weaKey, const engine::Json& weaponHas);

private:
    engine::Ref<engine::Object> bagGrid;
    engine::Ref<UI_WeaponHead> uI_WeaponHead;  // template
    engine::Ref<engine::Object> mark_empty;

    void OnCreated() override;
    UI_WeaponHead& CreatHead(const std::string& weaKey);

    static const engine::Class<UI_WeaponBag> listed;
};

}  // namespace MyGame
