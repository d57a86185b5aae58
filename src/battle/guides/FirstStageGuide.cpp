#include "battle/guides/FirstStageGuide.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/picks/cSelectRandomUp.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_Dialogue.h"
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
static constexpr std::array guideMergeTeams{16, 20};

static void ReportFirst(const char* feature)
{
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->OnFirstTimeAction(feature);
}

void FirstStageGuide::OnCreated()
{
    me = *this;
    EnemyOpen::b_isFirstGuide = true;
    _guideStartTime = engine::GameTime();
    CloseTip();
    SwitchSummonButton(false);
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->OnTutorialStepComplete(0);
    ReportFirst("tutorial_start");
    StartRoutine(TeachIE());
}

void FirstStageGuide::OnDestroyed()
{
    if (_step < over && AppAnalyticsExamples::me)
        AppAnalyticsExamples::me->TrackTutorialInterruption(_step, float(engine::GameTime() - _guideStartTime));
}

void FirstStageGuide::BreakOff()
{
    Release();
    object->Destroy();
}

// The battle is the player's again.
void FirstStageGuide::Release()
{
    me = nullptr;
    EnemyOpen::b_isFirstGuide = false;
    GameManager::ReleaseBattle(*this);
    GameManager::gameManager->StopGuideHandAction();
    SwitchSummonButton(true);
}

int FirstStageGuide::GetRoleID() { return _i < guideTeams.size() ? guideTeams[_i++] : -1; }

int FirstStageGuide::GetMergeRoleID() { return _iMerge < guideMergeTeams.size() ? guideMergeTeams[_iMerge++] : -1; }

// ==== the lessons

engine::Routine FirstStageGuide::TeachIE()
{
    co_await Seconds(4);
    co_await engine::Until([] { return !UI_Dialogue::me->dialoging; });
    CallGuanJiaTip("L_firstGuide01");
    ReportFirst("tutorial_begin");
    _step = enemies;

    co_await Ended(StartRoutine(EnemiesIE()));
    NextStep();
    co_await Ended(StartRoutine(SummonIE()));
    NextStep();
    ReportFirst("summon_complete");
    co_await Ended(StartRoutine(MergeIE()));
    NextStep();
    co_await Ended(StartRoutine(MoveIE()));
    NextStep();
    co_await Ended(StartRoutine(PickIE()));
    NextStep();
    ReportFirst("tutorial_complete");
    if (AppAnalyticsExamples::me)
        AppAnalyticsExamples::me->TrackTutorialCompletion(float(engine::GameTime() - _guideStartTime), int(_i),
                                                          int(_iMerge));

    CallGuanJiaTip("L_firstGuide11");
    Release();
    co_await Seconds(4.5f);
    engine::Animator::Fire(*object, "Close");
    object->DestroyAfter(2);
}

void FirstStageGuide::NextStep()
{
    ++_step;
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->OnTutorialStepComplete(_step);
}

// Lets the player see who is coming.
engine::Routine FirstStageGuide::EnemiesIE()
{
    for (float seen = 0; seen <= 2; co_await NextFrame())
        if (EnemyOpen::_enemyLife > 0) seen += engine::RealFrameTime();
}

engine::Routine FirstStageGuide::SummonIE()
{
    static constexpr std::array tips{"L_firstGuide02", "L_firstGuide03", "L_firstGuide04", "L_firstGuide05"};
    GameManager::HoldBattle(*this);
    SwitchSummonButton(true);
    ReportFirst("first_summon");
    for (; _i < tips.size(); co_await NextFrame()) {
        CallGuanJiaTip(tips[_i]);
        PointAt(*kCreatRandomRoleManager::me->object);
    }
    SwitchSummonButton(false);
    GameManager::gameManager->StopGuideHandAction();
}

static std::optional<std::pair<Ref<TankAI>, Ref<TankAI>>> FirstPair()
{
    const auto& tanks = GameManager::list_inBattleTanks;
    for (auto one = tanks.begin(); one != tanks.end(); ++one) {
        if (!GameManager::B_IsMergeable(**one)) continue;
        const auto other = std::find_if(one + 1, tanks.end(), [&](const Ref<TankAI>& tank) {
            return GameManager::B_IsMergeable(*tank) && GameManager::B_CanMerge(**one, *tank);
        });
        if (other != tanks.end()) return std::pair(*one, *other);
    }
    return std::nullopt;
}

// Ends without a second merge when the player has left nothing to merge.
engine::Routine FirstStageGuide::MergeIE()
{
    constexpr float untilRolesStand = 1;
    while (_iMerge < guideMergeTeams.size()) {
        const size_t done = _iMerge;
        co_await Seconds(untilRolesStand);
        if (!FirstPair() && AppAnalyticsExamples::me)
            AppAnalyticsExamples::me->TrackUserAction("tutorial", "merge_failed", "no_mergeable_units");
        if (!FirstPair()) break;

        for (; _iMerge == done; co_await NextFrame()) {
            const auto pair = FirstPair();
            if (!pair) continue;
            CallGuanJiaTip(done == 0 ? "L_firstGuide06" : "L_firstGuide07");
            PointFromTo(*pair->first->object, *pair->second->object);
        }
        GameManager::gameManager->StopGuideHandAction();
        ReportFirst("first_merge");
    }
    CloseTip();
    GameManager::ReleaseBattle(*this);
}

// The stronger one of the merged roles, or whoever is there.
static Ref<TankAI> RoleToMove()
{
    Ref<TankAI> found;
    for (const Ref<TankAI>& tank : GameManager::list_inBattleTanks)
        if (!tank->b_iAmHideTank && !tank->iAmSumon && (!found || tank->_myLine == guideMergeTeams.back()))
            found = tank;
    return found;
}

// Who has moved a role before the first wave was over knows it already.
engine::Routine FirstStageGuide::MoveIE()
{
    co_await engine::Until([] { return EnemyOpen::me->_waveOver > 0; });
    if (!b_changeOver) {
        GameManager::HoldBattle(*this);
        ReportFirst("position_adjustment");
    }
    const Ref<engine::Object> target = engine::World::Find("P=13");
    for (; !b_changeOver; co_await NextFrame()) {
        CallGuanJiaTip("L_firstGuide08");
        if (const Ref<TankAI> role = RoleToMove(); role && target) PointFromTo(*role->object, *target);
    }
    GameManager::gameManager->StopGuideHandAction();
    GameManager::ReleaseBattle(*this);
    SwitchSummonButton(true);
    CallGuanJiaTip("L_firstGuide09");
    Delay(4, [this] {
        if (nowDes == "L_firstGuide09") CloseTip();
    });
}

engine::Routine FirstStageGuide::PickIE()
{
    const cSelectRandomUp& offers = *kCreatRandomRoleManager::me->cSelectRandomUp;
    const auto b_open = [&offers] { return offers.object->IsActive() && offers.object->Anchored().x == 0; };
    co_await engine::Until(b_open);
    NextStep();
    ReportFirst("role_selection");

    constexpr float untilCardsAreRead = 1.2f;
    co_await Seconds(untilCardsAreRead);
    for (; b_open(); co_await NextFrame()) {
        CallGuanJiaTip("L_firstGuide10");
        PointAt(*offers.heads[1]->Find("Btn_Select"));
    }
}

// ==== the advisor and the hand

void FirstStageGuide::CallGuanJiaTip(const std::string& des)
{
    if (des == nowDes) return;
    nowDes = des;
    tx_des->text = LG::St(des);
    object->SetLast();
    UIManager::uiManager->SetChildOpenPannel(*object);
}

void FirstStageGuide::CloseTip() { UIManager::uiManager->SetChildClosePannel(*object); }

void FirstStageGuide::SwitchSummonButton(bool b_on)
{
    engine::Object& button = *kCreatRandomRoleManager::me->object;
    button.Get<engine::Button>()->SetEnabled(b_on);
    UIManager::SetImageGray(*button.Find("fillImage")->Get<engine::Image>(), !b_on);
}

// Every new role sends the hand away, so both are asked for again with each frame.
void FirstStageGuide::PointAt(const engine::Object& button)
{
    GameManager& field = *GameManager::gameManager;
    if (!field.B_UpgradePannelIsOpen())
        field.ShowGuideHandAction(engine::LocalPoint(*field.obj_guide_hand->Parent(), engine::CentreOnScreen(button)),
                                  1.8f);
}

void FirstStageGuide::PointFromTo(const engine::Object& role, const engine::Object& target)
{
    GameManager& field = *GameManager::gameManager;
    if (field.B_UpgradePannelIsOpen()) return;
    const engine::Vec2 from = field.WorldToUIPosition(role.Position()), to = field.WorldToUIPosition(target.Position());
    if (GameManager::b_guideHandDoing && from == handFrom && to == handTo) return;

    handFrom = from;
    handTo = to;
    field.ShowGuideHandAction(from, to);
}

}  // namespace MyGame
