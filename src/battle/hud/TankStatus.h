#pragma once
#include "data/Roles.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class MapCube;
class TankAI;

// The head card of one role in battle. It stays with the role from slot to slot, and stands for it in a drag.
// Players don't see it: the field keeps it at scale 0.
class TankStatus : public engine::Component {
public:
    int _tankLine = 0;
    TankDataClass dataTank;
    engine::Ref<TankAI> tankAI;
    engine::Ref<MapCube> saveMapcube;  // where the role stands, or is parked

    // While it is locked the role can neither be dragged nor stand up again. It opens by itself.
    bool b_buttonLock = false;
    float _changelockTime = 0;            // real seconds that a lock lasts
    engine::Ref<engine::Image> lockMask;  // its fill is the share of them that is left

    void ClickMe();
    bool B_TeamSetting() const;  // a click puts the role into the team that is being edited
    bool B_Active() const;       // a click shows the role: it is out of the fight
    void ShowStar() {}           // the marks over the role do that

    engine::Ref<engine::Image> im_head;
    engine::Ref<engine::Text> tx_level;

private:
    engine::Ref<engine::Image> im_quality_B;
    engine::Ref<engine::Text> lockCount;
    engine::Ref<engine::Button> btnObj_upMeToTeam;
    float timer = 0;  // real seconds of the present lock

    void OnStarted() override;
    void OnFrame() override;

    static const engine::Class<TankStatus> listed;
};

}  // namespace MyGame
