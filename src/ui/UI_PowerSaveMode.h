#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Slider;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// A dark screen over a battle that may run by itself: no pictures, no sound, little power.
class UI_PowerSaveMode : public engine::Component {
public:
    void CallMe();
    void Back();

private:
    engine::Ref<engine::Object> pannel_powerSaveMode;
    std::vector<engine::Ref<engine::Object>> canvasOFF;  // whose canvas or camera is switched off meanwhile
    std::vector<engine::Ref<engine::Component>> switchedOff;
    bool b_saveAudioON = false;
    float _timer = 0;

    engine::Ref<engine::Text> tx_nowTime, tx_haveGold, tx_havePiJiu, tx_remainPower, tx_battleStatus;
    engine::Ref<engine::Slider> slider_power;
    engine::Ref<engine::Object> obj_doingAction;  // the battle still runs

    void OnFrame() override;
    void Refresh();

    static const engine::Class<UI_PowerSaveMode> listed;
};

}  // namespace MyGame
