#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A dark screen over a battle that runs by itself: nothing is drawn or heard, which saves the battery.
class UI_PowerSaveMode : public engine::Component {
public:
    void CallMe();
    void Back();

private:
    engine::Ref<engine::Object> pannel_powerSaveMode;
    engine::Ref<engine::Text> tx_nowTime, tx_haveGold, tx_havePiJiu, tx_remainPower, tx_battleStatus;
    engine::Ref<engine::Slider> slider_power;
    engine::Ref<engine::Object> obj_doingAction;  // the battle is not over
    engine::Ref<engine::Text> tx_doing;           // whether it goes on
    engine::Ref<engine::Object> spinner;

    std::vector<engine::Ref<engine::Component>> switchedOff;  // canvases and cameras of the battle
    bool b_saveAudioON = false;                               // there was sound before
    float _timer = 0;                                         // game seconds since the last refresh
    bool b_battleWaits = false;                               // as last shown

    void OnDestroyed() override;
    void OnStarted() override;
    void OnFrame() override;
    void Refresh();

    static const engine::Class<UI_PowerSaveMode> listed;
};

}  // namespace MyGame
