#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A weapon in the bag. A tap shows it in UI_WeaponEdit.
class UI_WeaponHead : public engine::Component {
public:
    std::string weaKey;
    int _qualityID = 0;
    int _typeID = 0;
    bool b_lockMe = false;  // not for the role that the bag was opened for
    engine::Ref<engine::Image> weaponIcon, qualityBG;

    void ShowWeapon(const std::string& key);
    void ResetLockStatus();
    void SetQualityDi();
    void ResetShowJingLianLevelImage();  // JingLian: refinement
    void OpenRedPoint();
    void HideRedPoint();
    void ToOpen();
    void ToLock();
    void CallEF_Change();    // sparkles for a second
    void SetDeviceSlot() {}  // weapons carry no devices

    // While it is true the wait spinner turns.
    bool B_ServerSaving();

private:
    engine::Ref<engine::Image> qualityBGDi;  // behind all of it
    engine::Ref<engine::Text> tx_title, tx_cost, tx_level;
    std::vector<engine::Ref<engine::Object>> im_jing;  // marks of refinement
    engine::Ref<engine::Object> redPoint, grayOBJ, im_lock, ef_change;

    void OnClick();

    static const engine::Class<UI_WeaponHead> listed;
};

}  // namespace MyGame
