#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TankAI;

// Leads a new player through the first battle: summon, merge, move a role, take a pick. The battle waits where the
// player has something to do. It stands on the advisor's tip and goes with it when all is learned.
class FirstStageGuide : public engine::Component {
public:
    static engine::Ref<FirstStageGuide> me;  // only while EnemyOpen::b_isFirstGuide is set

    void BreakOff();  // the battle is over, or begins anew
    void TrackGuideInterruption(const std::string& reason) const;

    // The roles that summons and merges bring meanwhile; -1 when chance may decide again.
    int GetRoleID();
    int GetMergeRoleID();
    std::vector<int> OfferedRoles() const;  // by the picks

    // A role that the player has taken out of the team would never find a twin after the lessons.
    int StandInFor(int line) const;

    bool b_changeOver = false;  // a role was moved to another slot

    // What the player is asked for needs no points, or the lesson might never end.
    bool B_WantsSummon() const { return _step == summon; }
    bool B_WantsMove() const { return _step == move && !b_changeOver; }

private:
    enum Step { intro = -1, enemies, summon, merge, move, waitForPick, pick, over };
    int _step = intro;
    size_t _i = 0;       // into the list of summons
    size_t _iMerge = 0;  // and of merges
    std::map<int, int> standIns;
    int _summonCount = 0;  // roles after the first lesson
    int _mergeCount = 0;   // how often their number has changed in the second
    double _guideStartTime = 0;

    engine::Ref<engine::Text> tx_des;
    std::string nowDes;  // the term on show

    void OnCreated() override;
    void OnDestroyed() override;

    void ChooseStandIns();
    engine::Routine TeachIE();
    engine::Routine Step0_Start();
    engine::Routine Step1_Summon();
    engine::Routine Step2_Merge();
    engine::Routine Step3_ChangePosition();
    engine::Routine Step4_SelectRole();
    float Elapsed() const;  // game seconds
    void Release();

    void CallGuanJiaTip(const std::string& des);
    void CloseTip();
    static constexpr engine::Vec2 aboveItsWord{0, 26};
    static void PointAt(const engine::Object& button, engine::Vec2 fromCentre = aboveItsWord, float startScale = 1.8f);
    void PointFromTo(const engine::Object& role, const engine::Object& target);
    engine::Vec2 handFrom{0}, handTo{0};

    static const engine::Class<FirstStageGuide> listed;
};

}  // namespace MyGame
