#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The lobby's large button. It begins a battle, and leads back to the one that goes on behind the lobby, or to its
// result. Then a smaller button begins anew.
class UI_GoBattle : public engine::Component {
public:
    static engine::Ref<UI_GoBattle> me;

    void Refresh();
    void TellResult();                                       // the battle behind the lobby is over
    void ForgetResult();                                     // the player has seen it, maybe before the banner came
    static void NoteBattleLeft(const std::string& levelID);  // by the end of a session; the next lobby tells so

private:
    engine::Ref<engine::Object> btn_goBattle, btn_returnToBattle, beginAnew;
    engine::Ref<engine::Text> tx_goal, tx_goalDetail;  // on btn_returnToBattle

    bool b_battleWaits = false;  // for the player, as last shown

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    void OnFrame() override;
    static const engine::Class<UI_GoBattle> listed;
};

}  // namespace MyGame
