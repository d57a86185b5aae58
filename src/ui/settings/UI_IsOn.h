#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Enum.h"

namespace MyGame {

// What a switch changes. The numbers are saved.
NAMED_ENUM(SettingType, allSilent, damageNumbers, flipLocked, shortSummon, soundOff, musicOff);

// A switch of the settings. It keeps its state over a restart. Of each kind in use, one has to be active
// from the beginning, which puts the state into effect. The login scene has two without a toggle, for sound and music.
class UI_IsOn : public engine::Component {
public:
    void SetIsOn();    // the toggle was changed
    void ShowSaved();  // by another switch of this kind

private:
    SettingType _typeID{};
    engine::Ref<engine::Toggle> toggle;

    bool b_started = false;

    void OnStarted() override;
    void OnSwitchedOn() override;

    static const engine::Class<UI_IsOn> listed;
};

}  // namespace MyGame
