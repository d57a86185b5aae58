/*
 * Keeps the summon points and the experience of one battle. InitSet loads the prices from the
 * tuning table and must run before anything is earned or paid. A kill enters through
 * GetFrmEneyDead, which hands points to a routine and experience to AddEXP, at once or delayed; a
 * full level ends in a pick from cSelectRandomUp. Once the counter has been reset, earning and
 * spending both go through AddChPoint, so the display and the buttons that depend on the balance
 * follow each change. OnFrame separately decides when to point a hand at the summon button.
 */
#include "battle/picks/kCreatRandomRoleManager.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/guides/UI_BossItemShow.h"
#include "battle/picks/cRandomTalentSkill.h"
#include "battle/picks/cRoleLevelBox.h"
#include "battle/picks/cSelectRandomUp.h"
#include "data/Enemies.h"
#include "data/Numbers.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::Ref;

Ref<kCreatRandomRoleManager> kCreatRandomRoleManager::me;
engine::Callback<> kCreatRandomRoleManager::AC_InitSet;
engine::Callback<> kCreatRandomRoleManager::AC_RefreshLevelBox;
engine::Callback<EnemyType, int, bool> kCreatRandomRoleManager::AC_GetFrmEneyDead;
std::map<int, std::vector<int>> kCreatRandomRoleManager::dic_chKey_getSkills;
std::map<int, int> kCreatRandomRoleManager::selectionCount;
std::map<int, std::map<int, int>> kCreatRandomRoleManager::positionHistory;

const engine::Class<kCreatRandomRoleManager> kCreatRandomRoleManager::listed =
    engine::Class<kCreatRandomRoleManager>("kCreatRandomRoleManager")
        .Static("me", &kCreatRandomRoleManager::me)
        .Static("dic_chKey_getSkills", &kCreatRandomRoleManager::dic_chKey_getSkills)
        .Static("selectionCount", &kCreatRandomRoleManager::selectionCount)
        .Static("positionHistory", &kCreatRandomRoleManager::positionHistory)
        .Field("_cPoint", &kCreatRandomRoleManager::_cPoint)
        .Field("_nowLevel", &kCreatRandomRoleManager::_nowLevel)
        .Field("_levelEXP", &kCreatRandomRoleManager::_levelEXP)
        .Field("fillImage", &kCreatRandomRoleManager::fillImage)
        .Field("tx_CreatRoleCount", &kCreatRandomRoleManager::tx_CreatRoleCount)
        .Field("slider_level", &kCreatRandomRoleManager::slider_level)
        .Field("tx_level", &kCreatRandomRoleManager::tx_level)
        .Field("vector_havePoint", &kCreatRandomRoleManager::vector_havePoint)
        .Field("cSelectRandomUp", &kCreatRandomRoleManager::cSelectRandomUp)
        .Field("cRoleLevelBox", &kCreatRandomRoleManager::cRoleLevelBox)
        .Operation("CreatRadomRole", &kCreatRandomRoleManager::CreatRadomRole);

// Any fraction in the table is cut off, so a _count of 2.9 gives 2.
static int Tuning(int line) { return int(SaveManager::me->dataMyM[line]._count); }

void kCreatRandomRoleManager::OnCreated()
{
    me = *this;
    AC_InitSet.Bind(*this, &kCreatRandomRoleManager::InitSet);
    AC_GetFrmEneyDead.Bind(*this, &kCreatRandomRoleManager::GetFrmEneyDead);
    AC_RefreshLevelBox.Bind(*this, &kCreatRandomRoleManager::RefreshLevelBox);
}

void kCreatRandomRoleManager::InitSet()
{
    constexpr int summonsAtStart = 6;
    // Has to come first: a routine left from the last battle could otherwise still add points or
    // experience to the new counters.
    ClearPannel();
    _needCPoint = Tuning(MyLine::summonPrice);
    _needExp = Tuning(MyLine::battleLevelBase);
    _oneLevelAddExp = Tuning(MyLine::battleLevelGrowth);
    _nowLevel = 1;
    _levelEXP = 0;
    dic_chKey_getSkills.clear();
    selectionCount.clear();
    positionHistory.clear();

    cRoleLevelBox->InitMe();
    cSelectRandomUp->ClearADCount();
    cSelectRandomUp->cRandomTalentSkill->ClearADCount();
    // The old balance is dropped directly, so that the grant below starts from nothing. With a
    // price of 20 it gives 6 * 20 = 120 points, and the counter shows 6. The price must be loaded
    // by then, or the grant would be worked out with the old one.
    _cPoint = 0;
    AddChPoint(summonsAtStart * _needCPoint);
    SetShow_EXP();
}

// ==== points

void kCreatRandomRoleManager::CreatRadomRole()
{
    // A lesson that wants a summon opens the way even when the points fall short; Pay then takes
    // what is there.
    const Ref<FirstStageGuide> lesson = FirstStageGuide::me;
    if (!B_CanHaveOne() && !(lesson && lesson->B_WantsSummon())) return;

    GameManager& field = *GameManager::gameManager;
    const int line = field._GetRandomRoleKeyFrmTeam(-1, true);
    // Paid only once the role stands on the field: a negative line or a refused placing costs
    // nothing.
    if (line >= 0 && field.CreatNewRoleToPlace(line)) MinusCount();
}

void kCreatRandomRoleManager::SwitchButton(bool b_on)
{
    Get<engine::Button>()->SetEnabled(b_on);
    UIManager::SetImageGray(*fillImage, !b_on);
}

bool kCreatRandomRoleManager::B_CanUpOneLevelRole() const { return B_CanPay(cRoleLevelBox::levelUpNeedPoint); }

void kCreatRandomRoleManager::MinusCount_LevelBox() { Pay(cRoleLevelBox::levelUpNeedPoint); }

void kCreatRandomRoleManager::Pay(int summons)
{
    // Takes no more than there is, so the balance cannot fall below zero here. With 15 points and
    // a price of 20, Pay(1) takes 15 and leaves 0.
    AddChPoint(-std::min(_cPoint, summons * _needCPoint));
    if (!B_CanHaveOne()) GameManager::gameManager->StopGuideHandAction();  // it may ask for a summon
}

// Sets no lower limit itself: whoever passes a negative amount has to keep the balance from going
// under zero, as Pay does.
void kCreatRandomRoleManager::AddChPoint(int _add)
{
    _cPoint += _add;
    SetShow();
}

void kCreatRandomRoleManager::SetShow()
{
    // A price of zero, as before InitSet, counts as no summons instead of dividing by it. At a
    // price of 20, 15 points give 0.75: the text says 0 and the image is three quarters full. 50
    // points give 2.5: the text says 2 and the image stays at full.
    const float summons = _needCPoint > 0 ? float(_cPoint) / _needCPoint : 0;
    tx_CreatRoleCount->text = std::to_string(int(summons));
    fillImage->amount = std::min(1.f, summons);
    RefreshLevelBox();
    GameManager::gameManager->RefreshChangeRandomRoleBtn();
}

void kCreatRandomRoleManager::RefreshLevelBox() { cRoleLevelBox->RefreshMe(); }

// ==== what kills bring

int kCreatRandomRoleManager::_EnemyTypeToCPoint(EnemyType enemyType)
{
    // In the default case the number of the enemy type is the offset into the table, so type 2
    // reads the line killPoints + 2. The order of EnemyType and the order of those lines have to
    // change together.
    switch (enemyType) {
        case EnemyType::Summon:
        case EnemyType::Fly:
        case EnemyType::SuperBoss:
            return 0;
        case EnemyType::BossDamageType:
            return Tuning(MyLine::killPoints + 5);
        default:
            return Tuning(MyLine::killPoints + int(enemyType));
    }
}

// Not the mirror of the points: Fly and SuperBoss bring experience but no points, BossDamageType
// brings points but no experience.
int kCreatRandomRoleManager::_EnemyTypeToEXP(EnemyType enemyType)
{
    switch (enemyType) {
        case EnemyType::Summon:
        case EnemyType::BossDamageType:
            return 0;
        case EnemyType::Fly:
        case EnemyType::SuperBoss:
            return Tuning(MyLine::killExperience);
        default:
            return Tuning(MyLine::killExperience + int(enemyType));
    }
}

void kCreatRandomRoleManager::GetFrmEneyDead(EnemyType enemyType, int _upGet, bool b_frmBossDead)
{
    // A kill worth nothing starts no routine. With _upGet 2 and 3 points for the type, one routine
    // pays out 6.
    if (const int points = _upGet * _EnemyTypeToCPoint(enemyType)) StartRoutine(IE_GetCPoint(points));

    const int experience = _upGet * _EnemyTypeToEXP(enemyType);
    if (b_frmBossDead)
        StartRoutine(AddEXP_IE(experience));
    else
        AddEXP(experience);
}

// One by one, as their icons arrive.
engine::Routine kCreatRandomRoleManager::IE_GetCPoint(int _addPoint)
{
    co_await GameManager::wait2;
    // Each step goes through AddChPoint, so a point can be spent as soon as it is counted. Points
    // not yet counted are lost when ClearPannel stops the routine.
    for (int i = 0; i < _addPoint; ++i) {
        AddChPoint(1);
        co_await GameManager::waitReal015f;
    }
}

engine::Routine kCreatRandomRoleManager::AddEXP_IE(int _add)
{
    co_await engine::Seconds(5);
    // Checked only after the five seconds, so the experience waits for whichever ends later, the
    // delay or the open panel.
    co_await engine::Until([] { return !UI_BossItemShow::b_iAmOpen; });  // a pick would open under it
    AddEXP(_add);
}

void kCreatRandomRoleManager::AddEXP(int _add)
{
    _levelEXP += _add;
    // One call raises the level once at most, however large the gain, so two picks cannot open
    // from a single kill.
    if (_levelEXP >= NextLevelEXP())
        LevelUP();
    else
        SetShow_EXP();
}

// With a base of 10 and a growth of 5, level 1 needs 15 and level 2 needs 20. The result has to be
// above zero, because SetShow_EXP divides by it.
int kCreatRandomRoleManager::NextLevelEXP() const { return _needExp + _oneLevelAddExp * _nowLevel; }

// What was too much for the level is lost.
void kCreatRandomRoleManager::LevelUP()
{
    // Both counters change before the display is refreshed, so the slider starts empty against the
    // need of the new level.
    _levelEXP = 0;
    ++_nowLevel;
    SetShow_EXP();
    cSelectRandomUp->ShowRoleUpSelect();
}

void kCreatRandomRoleManager::SetShow_EXP()
{
    tx_level->text = std::to_string(_nowLevel);
    slider_level->SetValue(float(_levelEXP) / NextLevelEXP());
}

// Runs at the end of a battle and again from InitSet, so it has to work when there is nothing left
// to clear.
void kCreatRandomRoleManager::ClearPannel()
{
    StopAllRoutines();  // what kills still owe: a level would open a pick over the result
    cSelectRandomUp->cRandomTalentSkill->ClearMe();
    cSelectRandomUp->ClearMe();
}

// ==== the hint to summon, on the first level

void kCreatRandomRoleManager::OnFrame()
{
    constexpr double betweenHints = 10;
    if (!EnemyOpen::b_isHandGuideActive) return;
    // Renewed in every frame of that guide, so the ten seconds begin to count when it ends.
    if (EnemyOpen::b_isFirstGuide) _lastCheckTime = engine::GameTime();  // the last lesson speaks of something else
    if (engine::GameTime() - _lastCheckTime < betweenHints) return;
    // Set before the check, so a hint that is turned down also waits another ten seconds.
    _lastCheckTime = engine::GameTime();
    CheckGuideHand();
}

void kCreatRandomRoleManager::CheckGuideHand()
{
    constexpr int worthAHint = 3;
    // The price is tested first because at a price of zero B_CanPay would accept an empty balance.
    // At a price of 20 the hint needs 60 points.
    if (_needCPoint <= 0 || !B_CanPay(worthAHint) || SaveManager::gamePause) return;

    GameManager& field = *GameManager::gameManager;
    if (field.B_UpgradePannelIsOpen()) return;
    const std::vector<Ref<MapCube>> bench = MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent);
    const auto b_free = [](const Ref<MapCube>& slot) { return slot->B_TankisNULL(); };
    if (std::ranges::none_of(bench, b_free)) return;  // most summons would be refused

    engine::Object& hand = *field.obj_guide_hand;
    // The new parent must be set before GetSummonPos is called, as that converts the centre of the
    // button into the space of the hand's parent.
    hand.SetParent(cSelectRandomUp->object->Parent().Get());
    field.ShowGuideHandAction(GetSummonPos(), 1.8f);
    hand.SetFirst();
}

engine::Vec2 kCreatRandomRoleManager::GetSummonPos() const
{
    return engine::LocalPoint(*GameManager::gameManager->obj_guide_hand->Parent(), engine::CentreOnScreen(*object));
}

}  // namespace MyGame
