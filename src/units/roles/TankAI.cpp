// Who a role is, its first moments on the field, and what it does in each step.
#include "units/roles/TankAI.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "battle/hud/TankStatus.h"
#include "data/Layers.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "rules/Cells.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::BoxCollider;

const engine::Class<TankAI> TankAI::listed = engine::Class<TankAI>("TankAI")
                                                 .Field("model", &TankAI::model)
                                                 .Field("maHandPoint", &TankAI::maHandPoint)
                                                 .Field("bulletStartPositon", &TankAI::bulletStartPositon)
                                                 .Field("hpPosition", &TankAI::hpPosition)
                                                 .Optional("enemyPoint", &TankAI::enemyPoint)
                                                 .Optional("offHandPoint", &TankAI::offHandPoint)
                                                 .Optional("readyEfPosition", &TankAI::readyEfPosition)
                                                 .Optional("selfEffect", &TankAI::selfEffect)
                                                 .Optional("_selfEffectLife", &TankAI::_selfEffectLife)
                                                 .Optional("_scalePer", &TankAI::_scalePer)
                                                 .Optional("b_useMyAnimator", &TankAI::b_useMyAnimator)
                                                 .Optional("iAmSumon", &TankAI::iAmSumon)
                                                 .Optional("_sumonLife", &TankAI::_sumonLife)
                                                 .Optional("buff_healUp", &TankAI::buff_healUp)
                                                 .Optional("targetScaleObj", &TankAI::targetScaleObj)
                                                 .Optional("targetLocalScale", &TankAI::targetLocalScale)
                                                 .Optional("targetLocalPosition", &TankAI::targetLocalPosition)
                                                 .Optional("tankTalkAudio", &TankAI::tankTalkAudio)
                                                 .Optional("readyHitAudio", &TankAI::readyHitAudio)
                                                 .Optional("skillTallkAudio", &TankAI::skillTallkAudio)
                                                 .Optional("skillTallkAudio2", &TankAI::skillTallkAudio2)
                                                 .Optional("waveStartTallk", &TankAI::waveStartTallk)
                                                 .Optional("waveOverTallk", &TankAI::waveOverTallk);

// ---- who it is

bool TankAI::PlaceInGround() const { return myMapCube && myMapCube->B_InGround(); }

// Without a slot it counts as hidden. On a slot with iAmEbase the flag is ignored, so the role
// goes on stepping there even while b_iAmHideTank is set.
bool TankAI::IAmHideTank() const { return !myMapCube || (b_iAmHideTank && !myMapCube->iAmEbase); }

// Having no hit points is not enough, the flag must be set too. A parked role with hit points left
// is hidden but not dead.
bool TankAI::B_IAmDead() const { return b_iAmHideTank && DeadHp(); }

// ---- its first moments

void TankAI::OnStarted()
{
    // Either early return leaves b_animatorInitOver unset, so OnStep gets no further than the
    // buffs and does not touch an animator that was not set up.
    if (!model) {
        engine::LogError("model 丢失!!!!!");  // "the model is missing"
        return;
    }
    if (!maHandPoint) {
        engine::LogError(object->GetName() + "的maHandPoint是空的,取消角色创建");  // "has no hand for its weapon"
        return;
    }

    myCollider = Get<BoxCollider>();
    myNoOnBoxC = NoOnBoxCollider();
    if (myNoOnBoxC) saveMyNoOnBoxCV3 = myNoOnBoxC->centre;
    Get<engine::SphereCollider>()->SetEnabled(false);  // until it stands
    AWSaveEnmeyPointV3();
    TargetScaleSet();

    // The first number in weaKey is the line of the weapon; without any, _weaLine stays as it is.
    // This has to be settled before the weapon is put into its hands below.
    if (const std::vector<int> weapon = Rules::Numbers(weaKey); !weapon.empty()) _weaLine = weapon.front();
    GetSetBullet();
    GetSetMyWeaponAndAnimator(_weaLine);
    if (!myAnimator->IsInitialised()) engine::LogWarning("还是 !myAnimator.isInitialized");  // "still not ready"
    meshRenderers = model->GetAllBelow<engine::MeshRenderer>(true);
    GetAniLength();
    _timer = _ratetime;  // the first attack comes at once
    StartRoutine(InitSkillTriggerDataIE());
    b_animatorInitOver = true;
    ResetTank(true);
}

// Takes the first box that is no trigger. The result is null if there is none, so whoever uses it
// has to check.
BodyBox TankAI::NoOnBoxCollider() const
{
    for (const BodyBox& box : object->GetAllBelow<BoxCollider>(true))
        if (!box->b_trigger) return box;
    return nullptr;
}

// ---- each step

void TankAI::OnStep()
{
    if (SaveManager::gamePause) return;
    // Comes ahead of the checks below, so buffs also run on while the role is hidden, dead or
    // frozen; only a pause holds them up.
    UpdateBuffs();
    if (!b_animatorInitOver || CheckAnimatorReError()) return;
    if (IAmHideTank()) {
        if (B_IAmDead()) RelifeSliderDeadTime();
        // Asked again because the call before may have revived it, and a role that stands again
        // must not be sent into its death animation.
        if (B_IAmDead()) CallDeadAction();  // it has to wait
        return;
    }

    // Frozen or in its jump it neither attacks nor walks, but the skill timers and the charging
    // below still get their step.
    if (!b_freeze && !b_jumpInDoing) {
        if (enemylist.empty())
            HealOrBuffToPartner();
        else
            Update_ToAtkAndTaunt();
        Update_Move();
    }
    for (SkillSlot& slot : slots) CompareTime(slot);
    Buff_EveryTimeLayerUp();
    TalentBuffUp_ChongNQ();
    if (iAmSumon) _sumonTime += engine::stepLength;
}

// Without its animator no blow would ever fall. True: it had to be started anew.
bool TankAI::CheckAnimatorReError()
{
    if (myAnimator->IsInitialised()) return false;
    myAnimator->b_physics = true;
    if (!myAnimator->controller) engine::LogError("myAnimator.controller == null");
    if (!myAnimator->IsEnabled()) engine::LogError(" myAnimator.enabled = false;");
    // Switched off first, so that switching it on takes effect even if it was enabled already. The
    // role loses this step, and the next one checks the animator again.
    myAnimator->SetEnabled(false);
    myAnimator->SetEnabled(true);
    myAnimator->Rebind();
    return true;
}

// It stands up as soon as its head card is not locked.
void TankAI::RelifeSliderDeadTime()
{
    // A role without a head card has no lock to wait for and stands up at once.
    if (!myHeadBtn || !myHeadBtn->b_buttonLock) {
        myMapCube->TankRevival();
        _timer = _ratetime;  // it hits back at once: one that falls again and again would else never do so
        return;
    }
    if (!relifeSlider) return;
    // The bar fills as the lock runs off: with 0.25 of the mask left it shows 0.75.
    relifeSlider->SetValue(1 - myHeadBtn->lockMask->amount);
    // OnFrame skips hidden roles, so the bar has to be moved here; every tenth frame will do.
    if (engine::FrameCount() % 10 == 0) HpSliderPosMove(relifeSlider);
}

void TankAI::CallDeadAction()
{
    // OnStep calls this in each step while the role is dead. The last trigger shows that the
    // animation was started, so it is not started over.
    if (saveActionName == "Dead") return;
    if (b_skillTime) EndNextToIdle();
    ResetTriggerAll();
    SetAction("Dead");
    HideWeaPoint();
}

// Keeps a timer of its own, apart from the _timer of the attacks. Each full interval counts
// towards a skill that comes after so many attacks, and once that skill is due the next interval
// fires it, with no enemy in range.
void TankAI::HealOrBuffToPartner()
{
    if (myjob != Job::zhiYi) return;
    targetlist = &tankList;
    _timerCount += engine::stepLength;
    if (_timerCount <= RateTimeFormula()) return;

    _timerCount = 0;
    if (b_countIsMaxCallSkill)
        Fire();
    else
        StartCounting();
}

void TankAI::Update_ToAtkAndTaunt()
{
    // HealOrBuffToPartner may have left this on the partners, so it is turned back to the enemies
    // before anything below works with it.
    targetlist = &enemylist;
    if (engine::FrameCount() % 2 == 0) LookAtTargetUpdate();
    FixSkillTimeStop();
    UPRateTimeToAttack();
    if (engine::FrameCount() % 5 == 0) UPTaunt();
}

void TankAI::OnFrame()
{
    if (IAmHideTank()) return;
    HpSliderPosMove(hpSlider);
    MyMarkPosToMe();
    // The check for a life above 0 avoids a division by zero. After 25 of 100 seconds the bar
    // shows 0.75.
    if (iAmSumon && _sumonLife > 0 && zsSlider) zsSlider->SetValue(1 - _sumonTime / _sumonLife);
}

// ---- who is in range

bool TankAI::TargetIsEnemy(const engine::Collider& collider) { return collider.object->layer == engine::Layers::Enemy; }

bool TankAI::TargetIsFlyEnemy(const engine::Collider& collider)
{
    // A body on the enemy layer may lack an EnemyAI; it then counts as not flying.
    const engine::Ref<EnemyAI> enemy = TargetIsEnemy(collider) ? collider.Get<EnemyAI>() : nullptr;
    return enemy && enemy->runMode == RunMode::Fly;
}

bool TankAI::TargetIsTank(const engine::Collider& collider) { return collider.object->layer == engine::Layers::Tank; }

bool TankAI::EnemyInRange(const engine::Collider& collider)
{
    return TargetIsEnemy(collider) && !collider.b_trigger && collider.Get<EnemyAI>();
}

// Only those who help partners look for them.
bool TankAI::TankInRange(const engine::Collider& collider) const
{
    const bool b_helps = myjob == Job::zhiYi || myjob == Job::zhiBu || buff_chuNuHalo;
    return b_helps && TargetIsTank(collider) && !collider.b_trigger;
}

// Also its own body meets others here, but those are triggers.
void TankAI::OnEnter(engine::Collider& other)
{
    const bool b_enemy = EnemyInRange(other);
    if ((!b_enemy && !TankInRange(other)) || IAmHideTank()) return;
    // The lists hold boxes, so a collider of another shape is passed over.
    const BodyBox body = dynamic_cast<BoxCollider*>(&other);
    if (!body) return;

    if (!b_enemy) {
        if (std::ranges::find(tankList, body) == tankList.end()) tankList.push_back(body);
        return;
    }
    enemylist.push_back(body);
    FirstTaunt();
    EnemyCountChanged();
}

void TankAI::OnLeave(engine::Collider& other)
{
    // Goes by the layer alone, unlike OnEnter: a role that has fallen or stopped helping partners
    // since the body came in must still drop it from its list.
    const bool b_enemy = TargetIsEnemy(other);
    if (!b_enemy && !TargetIsTank(other)) return;
    BodyBoxes& list = b_enemy ? enemylist : tankList;
    const auto found = std::ranges::find(list, BodyBox(dynamic_cast<BoxCollider*>(&other)));
    if (found == list.end()) return;
    list.erase(found);
    if (b_enemy) EnemyCountChanged();
}

bool TankAI::B_HaveEnemyInMyRange() const { return !enemylist.empty() && enemylist.front(); }

}  // namespace MyGame
