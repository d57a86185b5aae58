#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class UI_ChHead;

// All roles of the game: the season team, and the others. A tap on an owned one opens it.
class UI_ChBag : public engine::Component {
public:
    static engine::Ref<UI_ChBag> me;

    // One more copy of a role: SaveManager::AddRole books it, and its card follows. The second also introduces it.
    static engine::Callback<int> Action_CreatNewRole;
    static engine::Callback<int> Action_CreatRoleAndShow;

    // The player chooses whose place in the team UI_TeamEdit::readyToTeamChKey takes; the second names that card.
    static engine::Callback<> Action_ChangeRoleMode;
    static engine::Callback<UI_ChHead&> Action_ChangeRole;

    bool iAmOpen = false;
    engine::Ref<engine::Object> grid_inTeam, grid_inBag;

    void BtnSetInMy();   // opens the bag
    void BtnSetColse();  // and closes it; a changed team and changed talents are sent

    void CreatNewHero(int _tankLine);
    void CreatRoleAndShow(int chKey);
    void ResetChHead(int _tankLine);  // its chips
    void BagGridSorting();
    engine::Object& QualityGrid(int _chKey) const;  // where its card belongs

    void ChangeRoleMode();
    void ChangeRole(UI_ChHead& downChHead);
    void BtnCancelChange();
    void MaskOpen();
    void MaskClose();

private:
    engine::Ref<engine::Object> obj_changeModeMask;  // what the player sees while choosing
    engine::Ref<engine::Object> obj_fromSummons;     // says what the locks on cards mean

    void OnCreated() override;
    void OnStarted() override;
    engine::Routine BuildGridsIE();
    void Put(UI_ChHead& head) const;
    void TeamGridSorting();
    void ShowGranted(int chKey);
    void EndChangeMode();

    static const engine::Class<UI_ChBag> listed;
};

}  // namespace MyGame
