#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A weapon in the bag. A tap shows it.
class UI_WeaponHead : public engine::Component {
public:
    std::string weaKey;
    int _qualityID = 0;
    int _typeID = 0;
    bool b_lockMe = false;  // not for the role that the bag was opened for

    void ShowWeapon(const std::string& key);
    void ResetLockStatus();
    void ResetShowJingLianLevelImage();
    void ShowRedPoint(bool b_new);
    void ToOpen();
    void ToLock();

    engine::Ref<engine::Image> weaponIcon, qualityBG;

private:
    engine::Ref<engine::Image> qualityBGDi;  // behind all of it
    engine::Ref<engine::Text> tx_title, tx_cost, tx_level;
    std::vector<engine::Ref<engine::Object>> im_jing;  // marks of refinement
    engine::Ref<engine::Object> redPoint, grayOBJ, im_lock;

    void OnClick();

    static const engine::Class<UI_WeaponHead> listed;
};

}  // namespace MyGame
