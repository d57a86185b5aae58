#pragma once
#include "engine/core/Component.h"

namespace MyGame {

class UI_Loading;

// The settings of a battle, its pause, and the ways out.
class SettingPanel : public engine::Component {
public:
    static engine::Ref<SettingPanel> me;

    void OpenPanel();  // the battle goes on meanwhile
    void ClosePanel();

    void OpenPausePannel();  // the battle waits while it is open
    void ClosePausePannel();
    void CloseAll();  // also a giving up that is under way

    void ToFailure();  // the player gives up
    void Failure();

    void ReadyLoadLoading();  // the loading panel is made ready, unseen
    void RetrunToLobby();     // it is loaded anew

private:
    engine::Ref<engine::Object> pausePannle;
    engine::Ref<UI_Loading> loadingPannle;
    engine::RoutineHandle co_failure, co_toLobby;

    void OnCreated() override { me = *this; }
    engine::Routine IdleFailureIE();
    engine::Routine CallLoadingToLobby();
    static const engine::Class<SettingPanel> listed;
};

}  // namespace MyGame
