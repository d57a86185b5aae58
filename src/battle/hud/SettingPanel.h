#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The pause of a battle, with its settings and the ways out.
class SettingPanel : public engine::Component {
public:
    static engine::Ref<SettingPanel> me;

    void OpenPausePannel();  // the battle waits while it is open
    void ClosePausePannel();
    void BtnGiveUp();  // asks first
    void ToFailure();

    void RetrunToLobby();  // it is loaded anew

private:
    engine::Ref<engine::Object> pausePannle;

    void OnCreated() override { me = *this; }
    engine::Routine FailureIE();
    static const engine::Class<SettingPanel> listed;
};

}  // namespace MyGame
