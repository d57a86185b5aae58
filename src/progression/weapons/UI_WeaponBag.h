#pragma once
#include <string>

#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

class UI_WeaponHead;

// Lists the player's weapons. Nothing in the lobby leads here yet.
class UI_WeaponBag : public engine::Component {
public:
    static engine::Ref<UI_WeaponBag> me;

    // Opens it for a role that can use these types of weapons, "2|5": they come first, the best of them in front.
    void CallMe(const std::string& tankWeaTypeID);
    void CloseMe();      // hides the heads
    void BtnCloseSet();  // and closes the panel
    void CheckHaveWeapon(bool b_have);

    // The player gets a new weapon and is told; its attributes are as the backend sends them. Only the second gives
    // it a head. A key that the player has already is refused.
    void CreatOneWeapon(const std::string& weaKey, const engine::Json& weaponHas);
    void CreatLocalWeapon(const engine::Json& weaHas, const std::string& weaKey);
    UI_WeaponHead& CreatHeadAndDetail(const std::string& weaKey, bool redPoint);

private:
    engine::Ref<engine::Object> bagGrid;
    engine::Ref<UI_WeaponHead> uI_WeaponHead;  // template
    engine::Ref<engine::Object> btn_notHaveToGetWay;

    void OnCreated() override { me = *this; }
    void OnStarted() override { CreatInBagWeaponHead(); }
    void CreatInBagWeaponHead();

    static const engine::Class<UI_WeaponBag> listed;
};

}  // namespace MyGame
