#pragma once
#include <map>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class cRoleLevelBox;
class cSelectRandomUp;
enum class EnemyType : int;

// What the player earns and spends in one battle. Kills bring summon points and experience; points pay for new
// roles and for changing them, each level of experience brings a pick.
class kCreatRandomRoleManager : public engine::Component {
public:
    static engine::Ref<kCreatRandomRoleManager> me;  // on the summon button
    void SwitchButton(bool b_on);

    // These may be called where it is missing too.
    static engine::Callback<> AC_InitSet;  // a battle begins
    static engine::Callback<> AC_RefreshLevelBox;
    // An enemy has died. _upGet multiplies what it brings; the experience of a boss comes later.
    static engine::Callback<EnemyType, int, bool> AC_GetFrmEneyDead;
    static int _EnemyTypeToCPoint(EnemyType enemyType);  // points for one
    static int _EnemyTypeToEXP(EnemyType enemyType);

    void CreatRadomRole();  // the summon button

    // ---- prices are counted in summons. The caller asks first, then pays.

    bool B_CanPay(int summons) const { return _cPoint >= summons * _needCPoint; }

    bool B_CanHaveOne() const { return B_CanPay(1); }
    void MinusCount() { Pay(1); }            // a summon
    void MinusCount_ChangePos() { Pay(1); }  // a move or a swap

    bool B_CanUpOneLevelRole() const;  // a level from the box
    void MinusCount_LevelBox();

    // Another role instead of one with this star.
    static int _RandomChangeNeedCount(int _battleStar) { return 2 * _battleStar + 2; }
    int _RandomChangeNeedPoint(int _battleStar) const { return _needCPoint * _RandomChangeNeedCount(_battleStar); }
    bool B_CanRadomChangeRole(int _battleStar) const { return _cPoint >= _RandomChangeNeedPoint(_battleStar); }
    void MinusCount_RandomChangeRole(int _battleStar) { Pay(_RandomChangeNeedCount(_battleStar)); }

    void AddChPoint(int _add);
    int Points() const { return _cPoint; }

    // ---- the picks of this battle

    static std::map<int, std::vector<int>> dic_chKey_getSkills;  // talents taken, by role line
    static std::map<int, int> selectionCount;                    // how often a line was offered
    static std::map<int, std::map<int, int>> positionHistory;    // and in which offer slot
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
    int _levelEXP = 0;                      // since the last level
    int _needExp = 0, _oneLevelAddExp = 0;  // the next level takes the first, and the second for each one reached
    double _lastCheckTime = 0;              // when the hint to summon was last thought about

    void OnCreated() override;
    void OnFrame() override;

    void InitSet();
    // What a lesson asks for is had also without the points.
    void Pay(int summons);
    void SetShow();

    void GetFrmEneyDead(EnemyType enemyType, int _upGet, bool b_frmBossDead);
    engine::Routine IE_GetCPoint(int _addPoint);
    engine::Routine AddEXP_IE(int _add);
    void AddEXP(int _add);
    int NextLevelEXP() const;
    void LevelUP();
    void SetShow_EXP();

    void RefreshLevelBox();
    void CheckGuideHand();
    engine::Vec2 GetSummonPos() const;

    static const engine::Class<kCreatRandomRoleManager> listed;
};

}  // namespace MyGame
