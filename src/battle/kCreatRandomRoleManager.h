#pragma once
#include <array>
#include <map>
#include <vector>

#include "data/Enemies.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {
class Image;
class Slider;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

class cRoleLevelBox;
class cSelectRandomUp;

// What the player earns and spends in one battle. Kills bring summon points and experience; points pay for new
// roles and for changing them, each level of experience brings a pick.
class kCreatRandomRoleManager : public engine::Component {
public:
    static engine::Ref<kCreatRandomRoleManager> me;  // on the summon button

    // For those who may run without it.
    static engine::Callback<> AC_InitSet;  // a battle begins
    static engine::Callback<> AC_RefreshLevelBox;
    // An enemy has died. _upGet multiplies what it brings; a boss lets its experience wait for a while.
    static engine::Callback<EnemyType, int, bool> AC_GetFrmEneyDead;
    static int _EnemyTypeToCPoint(EnemyType enemyType);  // points for one

    void CreatRadomRole();  // the summon button

    // ---- prices, counted in summons. The caller asks first, then pays.

    static constexpr int levelUpNeedPoint = 2;                                          // a level from the box
    static int _RandomChangeNeedCount(int _battleStar) { return 2 * _battleStar + 2; }  // another role instead

    bool B_CanPay(int summons) const { return _cPoint >= summons * _needCPoint; }
    bool B_CanHaveOne() const { return B_CanPay(1); }
    void MinusCount(int summons);

    void ClearPannel();  // the battle is over: no picks any more

    // ---- this battle's picks

    static std::map<int, std::vector<int>> dic_chKey_getSkills;  // talents taken, by role line
    static std::map<int, int> selectionCount;                    // how often a line was offered
    static std::map<int, std::array<int, 3>> positionHistory;    // and at which place
    static constexpr int _baseMaxRoleLevel = 30;

    engine::Ref<engine::Object> vector_havePoint;  // the counter of points
    engine::Ref<MyGame::cSelectRandomUp> cSelectRandomUp;
    engine::Ref<MyGame::cRoleLevelBox> cRoleLevelBox;

private:
    engine::Ref<engine::Image> fillImage;
    engine::Ref<engine::Text> tx_CreatRoleCount;
    engine::Ref<engine::Slider> slider_level;
    engine::Ref<engine::Text> tx_level;

    int _needCPoint = 0;  // points for one summon
    int _cPoint = 0;
    int _nowLevel = 0;
    int _levelEXP = 0;         // since the last level
    float _lastCheckTime = 0;  // of the hint to summon

    void OnCreated() override;
    void OnFrame() override;

    void InitSet();
    void AddChPoint(int _add);
    void GetFrmEneyDead(EnemyType enemyType, int _upGet, bool b_frmBossDead);
    engine::Routine IE_GetCPoint(int _addPoint);
    engine::Routine AddEXP_IE(int _add);
    void AddEXP(int _add);
    int NextLevelEXP() const;
    void LevelUP();
    void SetShow();
    void SetShow_EXP();
    void RefreshLevelBox();
    void CheckGuideHand();
    engine::Vec2 GetSummonPos() const;

    static const engine::Class<kCreatRandomRoleManager> listed;
};

}  // namespace MyGame
