#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Leads from the lobby into the battle and back. Both are one scene: a battle runs on, unheard and at the
// lobby's pace, while the player looks at the lobby.
class IdleModeManager : public engine::Component {
public:
    static engine::Ref<IdleModeManager> me;

    static bool b_inBattle;  // the player sees the battle

    // The battle that the player has begun, whichever view is shown.
    static bool B_BattleRuns();         // not over yet
    static bool B_ResultWaits();        // over, but the player has not left its result
    static bool B_BattleBehindLobby();  // either of them, while the lobby is shown
    void LeaveResult();                 // the lobby is loaded anew

    void BtnGoBattle();  // pays and starts one
    void BtnReturnToLobby() { HideBattleUIAndReturnLobby(); }
    void BtnReturnToBattle() { ShowBattleUIAndReturnBattle(); }

    // Takes enemies and roles away, one enemy in each physics step.
    void ResetTanksAndClearEnemys();
    static bool b_clearEnmyDoing;

    void BattleAudio_OFF(bool b_Off);

    engine::Ref<engine::Object> levelPlane;  // the ground, with the texture of the map

private:
    std::vector<engine::Ref<engine::Object>> inBattleGoShows;    // switched on when a battle starts
    std::vector<engine::Ref<engine::Object>> inBattleHideShows;  // the world of the lobby, off meanwhile

    bool b_battleBegun = false;  // until the player has left its result

    void OnCreated() override;
    void OnStarted() override;
    void NormalModeGoBattle();
    void ShowBattleUIAndReturnBattle();
    void HideBattleUIAndReturnLobby();
    void ShowBattle(bool b_show);
    engine::RoutineHandle co_clear;
    engine::Routine ResetTanksAndClearEnemysIE();
    engine::Routine IdelCoinUpDoingIE();
    static const engine::Class<IdleModeManager> listed;
};

}  // namespace MyGame
