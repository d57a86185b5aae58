#pragma once
#include <algorithm>
#include <array>
#include <map>
#include <vector>

#include "data/Enemies.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class cRoleLevelBox;
class cSelectRandomUp;

// What the player earns and spends in one battle. Kills bring summon points and experience; points pay for new
// roles and for changing them, each level of experience brings a pick.
class kCreatRandomRoleManager : public engine::Component {
public:
    static engine::Ref<kCreatRandomRoleManager> me;  // on the summon button

    // These may be called where it is missing too.
    static engine::Callback<> AC_InitSet;  // a battle begins
    static engine::Callback<> AC_RefreshLevelBox;
    // An enemy has died. _upGet multiplies what it brings; the experience of a boss comes later.
    static engine::Callback<EnemyType, int, bool> AC_GetFrmEneyDead;
    static int _EnemyTypeToCPoint(EnemyType enemyType);  // points for one

    void CreatRadomRole();  // the summon button

    // ---- prices are counted in summons. The caller asks first, then pays.

    static constexpr int levelUpNeedPoint = 2;                                          // a level from the box
    static int _RandomChangeNeedCount(int _battleStar) { return 2 * _battleStar + 2; }  // another role instead

    bool B_CanPay(int summons) const { return _cPoint >= summons * _needCPoint; }
    bool B_CanHaveOne() const { return B_CanPay(1); }
    void MinusCount(int summons) { AddChPoint(-std::min(_cPoint, summons * _needCPoint)); }

    // ---- the picks of this battle

    static std::map<int, std::vector<int>> dic_chKey_getSkills;  // talents taken, by role line
    static std::map<int, int> selectionCount;                    // how often a line was offered
    static std::map<int, std::array<int, 3>> positionHistory;    // and at which place
    static constexpr int _baseMaxRoleLevel = 30;                 // of a role, in battle
    void ClearPannel();                                          // the battle is over

    engine::Ref<MyGame::cSelectRandomUp> cSelectRandomUp;
    engine::Ref<MyGame::cRoleLevelBox> cRoleLevelBox;
    engine::Ref<engine::Object> vector_havePoint;  // the counter of points

private:
    engine::Ref<engine::Image> fillImage;
    engine::Ref<engine::Text> tx_CreatRoleCount;
    engine::Ref<engine::Slider> slider_level;
    engine::Ref<engine::Text> tx_level;

    int _needCPoint = 0;  // points for one summon
    int _cPoint = 0;
    int _nowLevel = 1;
    int _levelEXP = 0;          // since the last level
    double _lastCheckTime = 0;  // when the hint to summon was last thought about

    void OnCreated() override;
    void OnFrame() override;

    void InitSet();
    void AddChPoint(int _add);
    void SetShow();

    void GetFrmEneyDead(EnemyType enemyType, int _upGet, bool b_frmBossDead);
    engine::Routine IE_GetCPoint(int _addPoint);
    void AddEXP(int _add);
    int NextLevelEXP() const;
    void LevelUP();
    void SetShow_EXP();

    void RefreshLevelBox();
    void CheckGuideHand();

    static const engine::Class<kCreatRandomRoleManager> listed;
};

}  // namespace MyGame
