// When a role attacks, and whether with a skill. The clips of its model strike the blows.
#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "ui/AudioControl.h"
#include "units/Seconds.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// ---- the timer of plain attacks

float TankAI::RateTimeFormula() const
{
    return SaveManager::RateTimeFormula(_ratetime, _upRatetimeP + _upRatetimeP_Get);
}

float TankAI::NextAtkTime() const { return 1.1f * RateTimeFormula(); }

void TankAI::UPRateTimeToAttack()
{
    _timer += realStep;
    const float interval = RateTimeFormula();
    if (_timer < interval) return;

    // While no attack can start, the timer falls back to 1 short of the interval: an interval of
    // 1.5 leaves it at 0.5, and the next try comes once 1 more has been added, not on the very
    // next step.
    if (CheckListError() || b_skillTime)
        _timer = interval - 1;
    else
        FireImpl();
}

void TankAI::Fire()
{
    if (SaveManager::gamePause || b_skillTime || CheckListError())
        _timer = 0;
    else
        FireImpl();
}

void TankAI::FireImpl()
{
    _fixSkillTimeCount = 0;
    myAnimator->SetFloat("CSpeed", 1 / FixActionRate());

    // A pending b_countIsMaxCallSkill skips the draw in CallSkillAndID(), so readySkill stays as
    // it was and must already be set. A positive timer is saved before it is cleared, and the
    // clearing has to precede StartSkill(), because a skill without a clip sets the timer again
    // within that call.
    const bool b_skill = b_countIsMaxCallSkill || CallSkillAndID();
    b_countIsMaxCallSkill = false;
    if (b_skill && _timer > 0) _timerSave = _timer;
    _timer = 0;
    if (b_skill) {
        StartSkill();
        return;
    }

    GroBuffAtk_BiMing();
    TalentBuffAtk_YiXue();
    TalentBuffAtk_BLBenNeng(true);
    TalentBuffSkill_ShenSX();
    Skill_UpNormalDmg();
    ResetTriggerAll();
    SetAction("Atk");
}

// ---- skills

SkillChance TankAI::ChanceOf(float _tiFloat) const
{
    SkillChance chance{
        .chance = _tiFloat, .skills = 0, ._upTriSkillPer = _upTriSkillPer, ._addTriSkillPer = _addTriSkillPer};
    for (const SkillSlot& slot : slots) {
        if (!slot.B_ByChance()) continue;
        ++chance.skills;
        chance.together += slot._tiFloat;
    }
    return chance;
}

// One of the skills that go by chance is drawn, and then has to come.
bool TankAI::CallSkillAndID()
{
    std::array<SkillSlot*, 3> callSkillIDList{};
    int skills = 0;
    for (SkillSlot& slot : slots)
        if (slot.B_ByChance()) callSkillIDList[skills++] = &slot;
    if (skills == 0) return false;

    SkillSlot& slot = *callSkillIDList[engine::RandomInt(0, skills)];
    // Only the drawn slot gets a try; if its luck fails, no other slot follows and FireImpl()
    // makes a plain attack. With b_mustTriSkill set, Try() isn't called at all.
    if (!b_mustTriSkill && !slot.luck.Try(ChanceOf(slot._tiFloat))) return false;
    readySkill = &slot;
    return true;
}

void TankAI::StartSkill()
{
    b_skillAgain = false;
    Play_SkillAudio();
    if (readySkill->noAni)
        NoAnitTriggerSkill();
    else
        SkillAction();
}

void TankAI::NoAnitTriggerSkill()
{
    TriggerSkill();
    SkillAniEnd(true);
}

void TankAI::SkillAction()
{
    ResetTriggerAll();
    b_skillTime = true;
    SetAction("Skill1");
}

// A skill that comes by time, in between the attacks.
void TankAI::ForcedCallSkill()
{
    if (b_freeze || CheckListError()) return;
    _fixSkillTimeCount = 0;
    _timerSave = _timer;
    _timer = -NextAtkTime();
    StartSkill();
}

void TankAI::CompareTime(SkillSlot& slot)
{
    if (slot._maxTime <= 0 || b_countIsMaxCallSkill) return;
    if (&slot == &slots.front() && IAmMineRoleAndCountMax()) return;

    // The three bonuses add up and are capped at one half: with _maxTime 10 and bonuses of 0.7 in
    // all, the limit is 5, not 3.
    const float sooner = std::min(_upSkillEFP + _upSkillEFPXiaoLv + _upSkillEFPJianHua, 0.5f);
    const float limit = slot._maxTime * (1 - sooner);
    slot._nowTime += realStep;
    if (slot._nowTime >= limit) {
        // A skill that falls due during another one loses 1 of its time and asks again after that
        // much more. When HaveEnemyOrIsBuff() is false nothing is taken off, so the skill is
        // called as soon as that turns true.
        if (b_skillTime) {
            slot._nowTime -= 1;
            return;
        }
        if (HaveEnemyOrIsBuff()) {
            readySkill = &slot;
            ForcedCallSkill();
            slot._nowTime = 0;
        }
    }
    ZsSliderTime(slot._nowTime, limit);
}

// A clip may lack its events, or be cut short.
void TankAI::FixSkillTimeStop()
{
    // Works only while a skill runs or the timer is below zero. The step is divided by the same
    // rate whose reciprocal sets CSpeed, so the count keeps pace with the clip: a step of 0.02 at
    // rate 0.5 counts 0.04.
    if (moreAttacks || (_timer >= 0 && !b_skillTime)) return;
    _fixSkillTimeCount += float(engine::stepLength) / FixActionRate();
    if (_fixSkillTimeCount < _skillRatetime) return;

    _fixSkillTimeCount = 0;
    if (b_skillTime) {
        EndNextToIdle();
        return;
    }
    _timer = _ratetime;
}

float TankAI::FixActionRate() const
{
    constexpr int steadyWeapon = 5, steadyRole = 8;
    if (_weaTypeID == steadyWeapon) return 1;
    if (_myLine == steadyRole) return GameManager::orginTimeScale;

    // The clip is fitted to the interval: an interval of 1 and a clip of 2 give 0.5, hence CSpeed
    // 2. The floor of 0.2 keeps CSpeed from passing 5, before the factors for PlaceInGround() come
    // in.
    const float share = std::max(RateTimeFormula() / _myAtkClipLength, 0.2f);
    return PlaceInGround() ? share * GameManager::orginTimeScale * 0.9f : share;
}

// ---- what the clips call

void TankAI::Atk(int triggerID)
{
    if (SaveManager::gamePause || CheckListError()) return;
    if (!AlwaysUseSkill() && EnemyHpIsZero()) {
        ToReady();
        return;
    }
    if (b_countIsMaxCallSkill) {
        Fire();
        return;
    }
    // The shot of a skill ends in this branch, so the counting and the buff calls further down are
    // for plain attacks alone.
    if (triggerID != 0) {
        const TriggerIs kind = GetTriggerIs(triggerID);
        if (kind == TriggerIs::attackingAlwaysBuff || kind == TriggerIs::attackingAlwaysAtk) return;
        SetTargetAndShoot(triggerID, ShotKind::skill);
        BackAtt();
        return;
    }
    if (LoseEye()) return;

    if (IsAtkAlwaysAtk()) {
        SetAtkAlwaysAtk();
    } else {
        b_damageWL = _damageWL;
        b_damageYS = _damageYS;
        SetTargetAndShoot(0, ShotKind::attack);
    }
    UpDMGCount_Add();
    StartCounting();
    SetAtkBuff();
    DevBuffAtk_LeiDian();
    DevBuffAtk_JuFeng();
}

void TankAI::TriggerSkill()
{
    if (!readySkill) return;
    if (CheckListError() || (!AlwaysUseSkill() && EnemyHpIsZero())) {
        b_skillTime = false;
        _timer = _timerSave;
        return;
    }
    _timer = -_skillRatetime;
    SetOneBullet(*readySkill, false);
    Atk(readySkill->_triggerID);
    BackAtt();  // also when no shot has left, as in a pause: else the plain attacks would carry the skill on
}

void TankAI::SkillAniEnd(bool b_frmNoAction)
{
    myAnimator->ResetTrigger("Skill1");
    EndNextToIdle();
    if (!b_frmNoAction) SkillEndActiveTalentSkill();
}

void TankAI::EndNextToIdle()
{
    b_skillTime = false;
    // With nobody to shoot at, the wait resumes from the saved timer. Otherwise an attack clip is
    // asked for at once and the timer stands at the bare _ratetime, so an interval shortened by
    // bonuses has already run out.
    if (!B_HaveEnemyInMyRange() || receivedTankData.b_isNotAtk) {
        IdleAction();
        _timer = _timerSave;
        return;
    }
    SetAction("Atk");
    _timer = _ratetime;
}

// ---- actions

void TankAI::SetAction(const char* trigger)
{
    myAnimator->SetTrigger(trigger);
    saveActionName = trigger;
}

void TankAI::IdleAction() { SetAction("Idle"); }

void TankAI::ResetTriggerAll()
{
    myAnimator->ResetTriggers();
    saveActionName = {};
}

void TankAI::ToReady()
{
    if (b_skillTime)
        EndNextToIdle();
    else
        SetAction("Ready");
}

bool TankAI::AlwaysUseSkill() const
{
    return receivedTankData.b_isBuffRole || receivedTankData.b_alwaysUseSkill || receivedTankData.b_isNotAtk;
}

void TankAI::Play_SkillAudio()
{
    // The two voices take turns. The flag flips even when there is no clip, so a role with only
    // one speaks on every second skill.
    const ObjectRef& talk = b_needCallTalk2 ? skillTallkAudio2 : skillTallkAudio;
    if (talk) AudioControl::me->GoAuodioTalk(talk, _myLine);
    b_needCallTalk2 = !b_needCallTalk2;
}

}  // namespace MyGame
