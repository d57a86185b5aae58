#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "progression/roles/UI_ChHead.h"

namespace MyGame {

// All roles of the game: the season team, and the others. A tap on an owned one opens it.
class UI_ChBag : public engine::Component {
public:
    static engine::Ref<UI_ChBag> me;

    // Grants a role as SaveManager::AddRole does, and shows it as new.
    static engine::Callback<int> Action_CreatRoleAndShow;

    bool iAmOpen = false;

    void BtnSetInMy();   // opens the bag
    void BtnSetColse();  // and closes it; a changed team is sent

    // The player chooses whose place in the team UI_TeamEdit::readyToTeamChKey takes.
    void ChangeRoleMode();
    void ChangeRole(UI_ChHead& downChHead);  // this one's

private:
    engine::Ref<engine::Object> grid_inTeam, grid_inBag;
    engine::Ref<engine::Object> obj_changeModeMask;  // what the player sees while choosing
    engine::Ref<engine::Object> greenPoint_out;      // on the lobby's button: some role can grow

    void OnCreated() override;
    void OnStarted() override;
    engine::Routine BuildGridsIE();
    void Put(UI_ChHead& head, bool b_inTeam);
    void BagGridSorting();
    void EndChangeMode();
    void ResetChHead(int _tankLine);
    void ShowGreenPoint();
    void CreatRoleAndShow(int chKey);

    static const engine::Class<UI_ChBag> listed;
};

}  // namespace MyGame
