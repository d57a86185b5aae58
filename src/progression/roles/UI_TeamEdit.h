#pragma once
#include <map>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class UI_ChHead;
class UI_TankAttShow;

// The selected role: what it can do, what its next step costs, and the step itself. UI_RoleSet is the panel around
// it, UI_ChBag the list that roles are selected from.
class UI_TeamEdit : public engine::Component {
public:
    static engine::Ref<UI_TeamEdit> me;

    int selectChKey = -1;                             // the selected role, -1 for none
    int readyToTeamChKey = -1;                        // waits for the player to choose whose place in the team it takes
    std::map<int, engine::Ref<UI_ChHead>> chHeadDic;  // the card of each role in the bag

    // The selected role has been drawn anew: whoever shows something else of it follows.
    engine::Event<> roleShown;

    void SetLeftDetail(int chKey);  // shows a role
    void UpdateUI(int chKey);       // draws it anew
    void ResetAtt(int chKey);       // only its attributes

    void LevelUp();
    void Breakthrough();
    void BtnReadyToTeam();  // back to the bag, to choose whom it replaces

    bool B_RoleIsMax(int _roleLevel, int _chKey) const;
    UI_ChHead& SetHeadDetail(int chkey);  // the card of a role, made when there is none yet

private:
    engine::Ref<UI_ChHead> headPrefab;
    engine::Ref<UI_TankAttShow> attPannel;
    engine::Ref<engine::Object> efLevelUps;  // sparks at each level
    engine::Ref<engine::Object> needGroup;   // what the next step costs
    engine::Ref<engine::Object> mark_levelMax;
    engine::Ref<engine::Text> tx_nextLevel, tx_needGold, tx_needChip, tx_breakthroughNeed;
    engine::Ref<engine::Slider> slider_chip;
    engine::Ref<engine::Object> obj_canUpGreenPoint;  // there are enough chips
    engine::Ref<engine::Graphic> btn_upgradeButton, btn_breakthroughButton;
    int hidingEffect = 0;  // the delayed call

    void OnCreated() override { me = *this; }
    void ShowNextStep();
    bool B_LevelUpNotEnouth() const;
    void Spend(int item, int count, int chips) const;
    void CallLevelUpEffect();

    static const engine::Class<UI_TeamEdit> listed;
};

}  // namespace MyGame
