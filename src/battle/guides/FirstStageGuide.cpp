#include "battle/guides/FirstStageGuide.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "battle/picks/cSelectRandomUp.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "data/Roles.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_Dialogue.h"
#include "ui/popups/UI_RoleChat.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::NextFrame;
using engine::Ref;
using engine::Seconds;

Ref<FirstStageGuide> FirstStageGuide::me;

const engine::Class<FirstStageGuide> FirstStageGuide::listed = engine::Class<FirstStageGuide>("FirstStageGuide")
                                                                   .Static("me", &FirstStageGuide::me)
                                                                   .Field("_step", &FirstStageGuide::_step)
                                                                   .Field("tx_des", &FirstStageGuide::tx_des);

// Two pairs, so that there is something to merge.
static constexpr std::array guideTeams{16, 14, 16, 14};
// Handed out in the order of the merges, not by pair: the first merge brings 16 and the second 20,
// whichever pair the player joins first.
static constexpr std::array guideMergeTeams{16, 20};
// Must contain every role of the two lists above, because ChooseStandIns goes through this list
// alone.
static constexpr std::array offeredRoles{16, 20, 14};  // all of them

static void ReportFirst(const char* feature)
{
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->OnFirstTimeAction(feature);
}

static void ReportStep(int step)
{
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->OnTutorialStepComplete(step);
}

static void SwitchSummonButton(bool b_on) { kCreatRandomRoleManager::me->SwitchButton(b_on); }

void FirstStageGuide::OnCreated()
{
    me = *this;
    // Stays set until Release clears it together with me.
    EnemyOpen::b_isFirstGuide = true;
    _guideStartTime = engine::GameTime();
    CloseTip();
    SwitchSummonButton(false);
    ReportStep(0);
    ReportFirst("tutorial_start");
    StartRoutine(TeachIE());
}

void FirstStageGuide::OnDestroyed()
{
    // After a full run _step is over, so only a guide that goes away early is reported as
    // interrupted.
    if (_step < over && AppAnalyticsExamples::me) AppAnalyticsExamples::me->TrackTutorialInterruption(_step, Elapsed());
}

void FirstStageGuide::TrackGuideInterruption(const std::string& reason) const
{
    if (!AppAnalyticsExamples::me) return;
    AppAnalyticsExamples::me->TrackUserAction("tutorial", "interrupted", reason);
    AppAnalyticsExamples::me->TrackUserJourney("tutorial_interruption", reason, int(Elapsed()));
}

float FirstStageGuide::Elapsed() const { return float(engine::GameTime() - _guideStartTime); }

void FirstStageGuide::BreakOff()
{
    // Has to come before the destruction: OnDestroyed only reports, and would leave the battle
    // held and the summon button off.
    Release();
    object->Destroy();
}

// The battle is the player's again.
void FirstStageGuide::Release()
{
    me = nullptr;
    EnemyOpen::b_isFirstGuide = false;
    // When the lessons have run to their end, the steps have already let go. After BreakOff, a
    // hold from the middle of a lesson may still be there.
    GameManager::ReleaseBattle(*this);
    GameManager::gameManager->StopGuideHandAction();
    SwitchSummonButton(true);
}

int FirstStageGuide::GetRoleID()
{
    if (_i == 0) ChooseStandIns();  // the player may have been in the lobby meanwhile
    return _i < guideTeams.size() ? StandInFor(guideTeams[_i++]) : -1;
}

int FirstStageGuide::GetMergeRoleID()
{
    return _iMerge < guideMergeTeams.size() ? StandInFor(guideMergeTeams[_iMerge++]) : -1;
}

std::vector<int> FirstStageGuide::OfferedRoles() const
{
    std::vector<int> roles;
    for (const int line : offeredRoles) roles.push_back(StandInFor(line));
    return roles;
}

int FirstStageGuide::StandInFor(int line) const { return ValueOr(standIns, line, line); }

void FirstStageGuide::ChooseStandIns()
{
    std::vector<int> free = TeamDataManager::SeasonTeam();
    std::erase_if(free, [](int line) {
        // An offered role cannot stand in for another, or two different lines of the lesson would
        // become the same role.
        return std::ranges::count(offeredRoles, line) > 0 || SaveManager::me->dataTankM[line].place != Place::Table;
    });
    for (const int line : offeredRoles) {
        // With 14 missing and {3, 9} free, 14 becomes 9, and 3 is left for the next missing role.
        // When none is free, the role stands for itself.
        if (TeamDataManager::me->B_InTeam(line) || free.empty()) continue;
        standIns[line] = free.back();
        free.pop_back();
    }
}

// ==== the lessons

engine::Routine FirstStageGuide::TeachIE()
{
    co_await Seconds(4);
    co_await engine::Until([] { return !UI_Dialogue::me->dialoging; });
    CallGuanJiaTip("L_firstGuide01");
    ReportFirst("tutorial_begin");

    // The order matters: the merge lesson takes over the battle as the summon lesson holds it, and
    // the move lesson points at the roles that the merges have made.
    co_await Ended(StartRoutine(Step0_Start()));
    co_await Ended(StartRoutine(Step1_Summon()));
    co_await Ended(StartRoutine(Step2_Merge()));
    co_await Ended(StartRoutine(Step3_ChangePosition()));
    co_await Ended(StartRoutine(Step4_SelectRole()));

    // Set before the object goes, or OnDestroyed would report a finished guide as interrupted.
    _step = over;
    ReportStep(6);
    ReportFirst("tutorial_complete");
    if (AppAnalyticsExamples::me)
        AppAnalyticsExamples::me->TrackTutorialCompletion(Elapsed(), _summonCount, _mergeCount);
    CallGuanJiaTip("L_firstGuide11");
    // The tip stays open for a while after this, but me is already null, so the rest of the game
    // no longer finds the guide.
    Release();
    co_await engine::RealSeconds(4.5f);  // the battle's clock would be too fast for the reader
    engine::Animator::Fire(*object, "Close");
    object->DestroyAfter(2);
}

// Lets the player see who is coming.
engine::Routine FirstStageGuide::Step0_Start()
{
    _step = enemies;
    // Adds up real time only in frames where _enemyLife is above zero. The two seconds need not be
    // in one piece: 1.5 seconds, a pause and a little over half a second will do.
    for (float seen = 0; seen <= 2; co_await NextFrame())
        if (EnemyOpen::_enemyLife > 0) seen += engine::RealFrameTime();
    ReportStep(1);
}

static int RolesOnField() { return int(GameManager::list_inBattleTanks.size()); }

engine::Routine FirstStageGuide::Step1_Summon()
{
    static constexpr std::array tips{"L_firstGuide02", "L_firstGuide03", "L_firstGuide04", "L_firstGuide05"};
    _step = summon;
    // This hold outlasts the step. Step2_Merge releases it.
    GameManager::HoldBattle(*this);
    SwitchSummonButton(true);
    ReportFirst("first_summon");
    // The number of roles picks the tip: none gives L_firstGuide02, three give L_firstGuide05, and
    // the fourth ends the loop before the index leaves the array.
    for (; RolesOnField() < int(tips.size()); co_await NextFrame()) {
        CallGuanJiaTip(tips[RolesOnField()]);
        PointAt(*kCreatRandomRoleManager::me->object);
    }

    _summonCount = RolesOnField();
    // No more summons during the merge lesson, which counts roles to see its progress. The button
    // comes back at the end of Step3_ChangePosition, or with Release.
    SwitchSummonButton(false);
    GameManager::gameManager->StopGuideHandAction();
    ReportStep(2);
    ReportFirst("summon_complete");
}

static std::optional<std::pair<Ref<TankAI>, Ref<TankAI>>> FirstPair()
{
    const auto& tanks = GameManager::list_inBattleTanks;
    // Searches only behind the present role, so each pair is looked at once and no role is paired
    // with itself.
    for (auto one = tanks.begin(); one != tanks.end(); ++one) {
        if (!GameManager::B_IsMergeable(**one)) continue;
        const auto other = std::find_if(one + 1, tanks.end(), [&](const Ref<TankAI>& tank) {
            return GameManager::B_IsMergeable(*tank) && GameManager::B_CanMerge(**one, *tank);
        });
        if (other != tanks.end()) return std::pair(*one, *other);
    }
    return std::nullopt;
}

// Until two roles are left, or the player has left nothing to merge.
engine::Routine FirstStageGuide::Step2_Merge()
{
    constexpr float untilRolesStand = 1;
    _step = merge;
    double settled = 0;
    // Remembers the count last seen. From four roles, the first merge makes it three and changes
    // the tip, and the second makes it two and ends the lesson.
    for (int roles = RolesOnField();; co_await NextFrame()) {
        if (roles != RolesOnField()) {
            roles = RolesOnField();
            // For one game second after each change no new pair is shown and the lesson does not
            // end.
            settled = engine::GameTime() + untilRolesStand;
            GameManager::gameManager->StopGuideHandAction();
            if (++_mergeCount == 1) ReportFirst("first_merge");
        }
        if (engine::GameTime() < settled) continue;
        if (roles < 3) break;

        const auto pair = FirstPair();
        // Three or more roles without a pair cannot get down to two by merging. The battle is
        // held, so waiting on would leave the player stuck.
        if (!pair) {
            if (AppAnalyticsExamples::me)
                AppAnalyticsExamples::me->TrackUserAction("tutorial", "merge_failed", "no_mergeable_units");
            break;
        }
        CallGuanJiaTip(roles > 3 ? "L_firstGuide06" : "L_firstGuide07");
        PointFromTo(*pair->first->object, *pair->second->object);
    }
    CloseTip();
    GameManager::gameManager->StopGuideHandAction();
    // Reached from both ways out of the loop, so the hold from Step1_Summon does not outlive this
    // lesson.
    GameManager::ReleaseBattle(*this);
}

// From the second merged role to the end of the bench, or else to the first merged one. None unless both are there.
static std::optional<std::pair<ObjectRef, ObjectRef>> MoveToShow()
{
    const auto firstOf = [](int line) -> ObjectRef {
        for (const Ref<TankAI>& tank : GameManager::list_inBattleTanks)
            if (!tank->b_iAmHideTank && !tank->iAmSumon && tank->_myLine == line) return tank->object;
        return nullptr;
    };
    const ObjectRef role = firstOf(FirstStageGuide::me->StandInFor(guideMergeTeams.back()));
    ObjectRef target = firstOf(FirstStageGuide::me->StandInFor(guideMergeTeams.front()));
    if (!role || !target) return std::nullopt;

    // Looks only at bench slots that are on. If none has P=13 in its name, the target stays the
    // other merged role.
    for (const Ref<MapCube>& slot : MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent))
        if (slot->object->GetName().find("P=13") != std::string::npos) target = slot->object;
    return std::pair(role, target);
}

// Who has moved a role before the first wave was over knows it already.
engine::Routine FirstStageGuide::Step3_ChangePosition()
{
    _step = move;
    co_await engine::Until([] { return EnemyOpen::me->_waveOver > 0; });
    // If a role was moved during the wait, the battle is not held, the reports are left out and
    // the loop below ends at once.
    if (!b_changeOver) {
        GameManager::HoldBattle(*this);
        ReportStep(3);
        ReportFirst("position_adjustment");
        // Logged here and not in the loop, which would repeat it each frame. The lesson goes on
        // without a hand, since moving a role by any other way still ends it.
        if (!MoveToShow()) engine::Log("FirstStageGuide: no hand for the move, the merged roles are not both there");
    }
    for (; !b_changeOver; co_await NextFrame()) {
        CallGuanJiaTip("L_firstGuide08");
        // Worked out anew each frame, because the player can move or merge the roles while the
        // hand is on show.
        if (const auto way = MoveToShow()) PointFromTo(*way->first, *way->second);
    }

    GameManager::ReleaseBattle(*this);
    CallGuanJiaTip("L_firstGuide09");
    CloseTip();
    GameManager::gameManager->StopGuideHandAction();
    SwitchSummonButton(true);
    ReportStep(4);
}

engine::Routine FirstStageGuide::Step4_SelectRole()
{
    const cSelectRandomUp& offers = *kCreatRandomRoleManager::me->cSelectRandomUp;
    _step = waitForPick;
    co_await engine::Until([&offers] { return offers.B_IsOpen(); });
    _step = pick;
    ReportStep(5);
    ReportFirst("role_selection");

    constexpr engine::Vec2 belowCards{0, -664}, besideItsWord{96, -34};
    GameManager::gameManager->StopGuideHandAction();
    const double cardsAreRead = engine::GameTime() + 1.2;
    for (; offers.B_IsOpen(); co_await NextFrame()) {
        // Whoever picks within the 1.2 seconds sees neither the tip nor the hand, and the lesson
        // ends all the same.
        if (engine::GameTime() < cardsAreRead) continue;
        CallGuanJiaTip("L_firstGuide10");
        object->SetAnchored(belowCards);
        // Points at the second card, so the offer must have at least two heads.
        PointAt(*offers.heads[1]->Btn_Select->object, besideItsWord, 1);
    }
}

// ==== the advisor and the hand

void FirstStageGuide::CallGuanJiaTip(const std::string& des)
{
    // Lets the lessons ask for their tip each frame without opening the panel again. CloseTip
    // leaves nowDes as it is, so the same term does not reopen a closed tip; another one has to
    // come between.
    if (des == nowDes) return;
    nowDes = des;
    tx_des->text = LG::St(des);
    object->SetLast();
    UIManager::uiManager->SetChildOpenPannel(*object);
}

void FirstStageGuide::CloseTip() { UIManager::uiManager->SetChildClosePannel(*object); }

// Every new role sends the hand away, so both are asked for again with each frame.
void FirstStageGuide::PointAt(const engine::Object& button, engine::Vec2 fromCentre, float startScale)
{
    GameManager& field = *GameManager::gameManager;
    const bool b_refusalIsRead = bool(kCreatRandomRoleManager::me->vector_havePoint->GetBelow<UI_RoleChat>());
    // No hand while the upgrade panel or a chat bubble under vector_havePoint is open. The next
    // frame asks again.
    if (field.B_UpgradePannelIsOpen() || b_refusalIsRead) return;
    // The hand is placed in the space of its parent, so the button's screen position is converted
    // into that space first.
    const engine::Vec2 centre = engine::LocalPoint(*field.obj_guide_hand->Parent(), engine::CentreOnScreen(button));
    field.ShowGuideHandAction(centre + fromCentre, startScale);
}

void FirstStageGuide::PointFromTo(const engine::Object& role, const engine::Object& target)
{
    GameManager& field = *GameManager::gameManager;
    if (field.B_UpgradePannelIsOpen()) return;
    const engine::Vec2 from = field.WorldToUIPosition(role.Position()), to = field.WorldToUIPosition(target.Position());
    // Called each frame, but passes on only a changed way or a hand that has stopped. Exact
    // comparison is enough, since roles and a view at rest give the same numbers again.
    if (GameManager::b_guideHandDoing && from == handFrom && to == handTo) return;

    handFrom = from;
    handTo = to;
    field.ShowGuideHandAction(from, to);
}

}  // namespace MyGame
