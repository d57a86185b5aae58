// The skills of enemies: halos around them, what they cast when it is charged, what a wound or their death sets off.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "data/Enemies.h"
#include "units/Seconds.h"
#include "units/enemies/EnemyAI.h"
#include "units/enemies/EnemySkills.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

// Files the row under its kind for later use, or applies it at once when it always holds. Rows are
// kept by pointer, so the table must stay in place while enemies use it. An id of 0 means no
// skill.
void EnemyAI::GetSkill(int _skillID)
{
    constexpr int lastType = 19;
    if (_skillID == 0) return;
    const PassiveSkillDataClass& row = SaveManager::me->dataEnemySkillM[_skillID];
    const EnemySkill* skill = EnemySkill::Find(row._typeID);
    if (!skill) {
        // Types such as 15 or 17, within the limits but not in the table, change nothing. One
        // outside 0 to 19 switches the halos off until another halo is added.
        if (row._typeID < 0 || row._typeID > lastType) haveHalo = false;
        return;
    }

    switch (skill->kind) {
        case EnemySkill::Kind::halo:
            halos.push_back(&row);
            haveHalo = true;
            if (skill->effect) haloEffect = CreatHaloEffect(skill->effect);
            break;
        case EnemySkill::Kind::charged:
            triggerSkill = &row;
            // For this type _int is already the number of enemies to call, so the seconds come
            // from _float.
            _triggerTime = skill->type == EnemySkill::callsEnemies ? row._float : float(row._int);
            _autoTime = _triggerTime;               // ready from the start
            if (_triggerTime > 0) CreatZsSlider();  // else it comes only in place of an attack
            break;
        case EnemySkill::Kind::wounded:
            minHpSkill = &row;
            break;
        case EnemySkill::Kind::dying:
            deadSkill = &row;
            break;
        case EnemySkill::Kind::always:
            skill->apply(*this, row);
            break;
    }
}

// Takes only rows whose type GetSkill has found, as the result of Find isn't checked here.
void EnemyAI::UseSkill(const PassiveSkillDataClass& row) { EnemySkill::Find(row._typeID)->apply(*this, row); }

std::vector<Ref<TankAI>> EnemyAI::RolesInRange(float range) const
{
    std::vector<Ref<TankAI>> roles;
    for (const BodyBox& body : GameManager::GetRangeTarget(*object, range, UnitSide::roles))
        if (const Ref<TankAI> role = TankOf(body)) roles.push_back(role);
    return roles;
}

// ---- a skill that charges

void EnemyAI::AutoSkill()
{
    if (_triggerTime <= 0) return;
    _autoTime += realStep;
    if (_autoTime < _triggerTime) return;
    // It can't cast now and tries again once the 1 is made up: with a _triggerTime of 10 it falls
    // from 10 back to 9.
    if (b_freezStart || b_stunStart || b_flyStart) {
        _autoTime -= 1;
        return;
    }
    // From here on only the cast is started; the effect itself comes with TriggerSkill.
    _autoTime = 0;
    StopMoveAndAtk();
    b_casting = true;
    BossWudiToTrue();
    Play_Audio(skillAudio);
    SetTrigger("Skill1");
}

void EnemyAI::BossWudiToTrue()
{
    if (thisIsBoss) b_wudi = true;
}

void EnemyAI::BossWudiToFalse()
{
    if (thisIsBoss) b_wudi = false;
}

void EnemyAI::TriggerSkill()
{
    // It may have fallen between the start of the cast and this call.
    if (triggerSkill && _hp > 0) UseSkill(*triggerSkill);
}

void EnemyAI::FreezeFarthestRole(float seconds)
{
    std::vector<ObjectRef> roles;
    for (const Ref<TankAI>& role : GameManager::list_inBattleTanks)
        if (role && !role->DeadHp() && !role->IAmHideTank()) roles.push_back(role->object);
    const ObjectRef farthest = GameManager::FindFarthestTransform(roles, *object);
    if (farthest) farthest->Get<TankAI>()->Call_DeBuff_Frezz(seconds * realSecond, false);
}

// The new ones take over its place, route and _index, so they go on from where it stands and not
// from the start, with its level and wave bonuses.
void EnemyAI::Summon(int line, int count)
{
    GameManager::gameManager->CreatEnmey({._enemyLine = line,
                                          ._level = _level,
                                          ._hpUp_frmWave = _hpUp_frmWave,
                                          ._toHomeDamageUp_frmWave = _toHomeDamageUp_frmWave,
                                          .frmEnemyPos = object->Position(),
                                          .waypoints = waypoints,
                                          ._index = _index,
                                          ._count = count});
}

void EnemyAI::SkillAniEnd() { CheckHaveAtkTarget(); }

void EnemyAI::TriggerSkillNoAction()
{
    TriggerSkill();
    Delay(0.1f, [this] { SkillAniEnd(); });
}

// ---- halos

void EnemyAI::HaloUpdate()
{
    if (!haveHalo) return;
    _timhalo += realStep;
    if (_timhalo <= 0.5f) return;
    _timhalo = 0;
    SetHalo();
}

void EnemyAI::SetHalo()
{
    for (const PassiveSkillDataClass* halo : halos) UseSkill(*halo);
}

// With a face of "E" a halo reaches roles, with any other its fellow enemies. The method that
// doesn't fit returns an empty list, so the loops over it do nothing.
std::vector<Ref<TankAI>> EnemyAI::RolesInHalo(const PassiveSkillDataClass& halo) const
{
    if (halo.face != "E") return {};
    return RolesInRange(receviedData->_range * wideReach);
}

std::vector<Ref<EnemyAI>> EnemyAI::EnemiesInHalo(const PassiveSkillDataClass& halo) const
{
    if (halo.face == "E") return {};
    return EnemiesInRange(receviedData->_range * wideReach);
}

// ---- what enemies do for each other

// Another roar takes the place of the last one.
void EnemyAI::Call_Buff_UpDamage(float _per)
{
    if (!buffKuangHuaTrue) Buff_UpDamage(_per);
}

void EnemyAI::Buff_UpDamage(float _per)
{
    _upDamageP = _per;
    SumDamage();
    For(20, "UpDamage", [this] {
        _upDamageP = 0;
        SumDamage();
    });
}

void EnemyAI::Buff_Heal(float _per)
{
    if (_hp <= 0 || _hp == _allhp) return;
    // Reductions add up but can't turn healing into harm: 0.3 and 0.2 leave half, 0.7 and 0.6
    // leave nothing. With half left, a _per of 0.1 on 1000 hit points gives 50.
    const float share = std::max(1 - debuff_downHeal - debuff_downHealFrmDu, 0.f) * _per;
    _hp = std::min(_hp + share * _allhp, _allhp);
    HPColorToBack();
}

void EnemyAI::Call_Buff_SpeedUp(float _per, float _duration)
{
    // While one runs, another is ignored: it neither adds to the first nor prolongs it.
    if (Lasts("Buff_SpeedUp")) return;
    _upSpeedP = _per;
    SumSpeed();
    For(_duration * realSecond, "Buff_SpeedUp", [this] {
        _upSpeedP = 0;
        SumSpeed();
    });
}

void EnemyAI::Call_Buff_OffsetDefen(float _per, float _duration)
{
    if (Lasts("Buff_OffsetDefen")) return;
    _offsetDefen = std::min(_per, 0.9f);
    For(_duration * realSecond, "Buff_OffsetDefen", [this] { _offsetDefen = 0; });
}

void EnemyAI::Buff_HpRecoverUp(float _vlue, float _duration)
{
    if (Lasts("Buff_HpRecoverUp")) return;
    // The value to return to is captured as the lambda is made, so this must come before the
    // addition.
    For(_duration * realSecond, "Buff_HpRecoverUp", [this, before = _hpRecover] { _hpRecover = before; });
    _hpRecover += _vlue;
}

// ---- a wound

void EnemyAI::LessHpSkill()
{
    // With an _int of 30 it goes off below 30 % of the hit points, not at exactly 30.
    if (!minHpSkill || _hp / _allhp >= float(minHpSkill->_int) * 0.01f) return;
    // The pointer is emptied before the skill runs, so it comes once even if its effect leads back
    // here.
    UseSkill(*std::exchange(minHpSkill, nullptr));
}

// ---- its death

void EnemyAI::DeadSkill()
{
    // deadSkill isn't cleared, so every call sets it off again: call this once for each death.
    if (deadSkill) UseSkill(*deadSkill);
}

}  // namespace MyGame
