#pragma once
#include <map>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

struct ItemCount;
class UI_ChHead;
class UI_TankAttShow;

// The role screen, which holds the bag (UI_ChBag) and the panel of one role (UI_RoleSet). It knows the selected role:
// what it can do, what its next step costs, and the step itself.
class UI_TeamEdit : public engine::Component {
public:
    static engine::Ref<UI_TeamEdit> me;

    int selectChKey = -1;                             // the selected role, -1 for none
    int readyToTeamChKey = -1;                        // waits for the player to choose whose place in the team it takes
    std::map<int, engine::Ref<UI_ChHead>> chHeadDic;  // the card of each role in the bag
    engine::Ref<engine::Object> LeftPannel, ChBagPannel;
    engine::Ref<engine::Object> greenPoint_out;  // on the lobby's button: some role has had enough chips to grow

    // ---- the screen as a whole; the lobby opens the bag without it
    bool iAmOpen = false;
    void BtnOpenSet();
    void BtnCloseSet();
    void ResetAniAndPannle();  // no role is selected

    // ---- the selected role
    void SetLeftDetail(int chKey);  // shows a role
    void UpdateUI(int chKey);       // draws it anew
    void ResetAtt(int chKey);       // only its attributes

    void LevelUp();
    void Breakthrough();
    void BtnReadyToTeam();  // back to the bag, to choose whom it replaces
    bool B_RoleIsMax(int _roleLevel, int _chKey) const;

    // ---- cards
    UI_ChHead& SetHeadDetail(int chkey);  // the card of a role, made when there is none yet
    void ResetHeadLevel(int chKey);       // shows its level and chips anew
    void ResetHeadSlider(int chKey);      // only the chips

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
    engine::Ref<engine::Button> btn_close;
    int hidingEffect = 0;  // the delayed call

    void OnCreated() override;
    void OnStarted() override;

    // What the next step costs: a level, or a breakthrough.
    void UpdateButtonStates();
    void ResetNeedExp();
    void ResetBreakthroughNeed();
    void ShowNeed(const ItemCount& need, int needChip, engine::Text& price, engine::Graphic& button);

    bool B_LevelUpNotEnouth() const;
    void Spend(int item, int count, int chips) const;
    void CallLevelUpEffect();

    static const engine::Class<UI_TeamEdit> listed;
};

}  // namespace MyGame
