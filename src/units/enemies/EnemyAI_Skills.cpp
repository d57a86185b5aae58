// The skills of enemies: halos around them, what they cast when it is charged, what a wound or their death sets off.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "data/Enemies.h"
#include "units/Seconds.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

namespace {
// _typeID of a line of DataEnemySkill.
enum EnemySkillType {
    haloOfSpeed = 1,
    haloOfHealing = 2,
    haloOfPoison = 3,
    haloOfArmour = 6,
    haloOfFog = 19,
    castFreeze = 4,
    castQuake = 5,
    castRoar = 8,
    castSummon = 13,
    weakFaster = 9,
    weakStronger = 10,
    weakQuicker = 11,
    deadSpawn = 12,
    deadBlast = 14,
    deadBlinding = 18,
    ignoresRoars = 7,
    blockShield = 16,
};
}  // namespace

constexpr float shortReach = 0.65f, wideReach = 1.5f * shortReach;  // shares of its range

void EnemyAI::GetSkill(int _skillID)
{
    if (_skillID == 0) return;
    const PassiveSkillDataClass& skill = SaveManager::me->dataEnemySkillM[_skillID];
    switch (skill._typeID) {
        case haloOfSpeed:
        case haloOfHealing:
        case haloOfPoison:
        case haloOfArmour:
        case haloOfFog:
            halos.push_back(&skill);
            haveHalo = true;
            ShowHalo(skill._typeID);
            break;
        case castFreeze:
        case castQuake:
        case castRoar:
        case castSummon:
            triggerSkill = &skill;
            _triggerTime = skill._typeID == castSummon ? skill._float : float(skill._int);
            _autoTime = _triggerTime;               // ready from the start
            if (_triggerTime > 0) CreatZsSlider();  // else it comes only in place of an attack
            break;
        case weakFaster:
        case weakStronger:
        case weakQuicker:
            minHpSkill = &skill;
            break;
        case deadSpawn:
        case deadBlast:
        case deadBlinding:
            deadSkill = &skill;
            break;
        case ignoresRoars:
            buffKuangHuaTrue = true;
            break;
        case blockShield:
            _blockCount = _blockCountSave = skill._int;
            break;
        default:
            if (skill._typeID < 0 || skill._typeID > haloOfFog) haveHalo = false;
    }
}

void EnemyAI::ShowHalo(int type)
{
    constexpr struct {
        int type;
        const char* effect;
    } looks[] = {
        {haloOfSpeed, "Effect/EF_buff_jiashuM"},
        {haloOfHealing, "Effect/EF_buff_huifuM"},
        {haloOfPoison, "Effect/EF_buff_dusuM"},
        {haloOfFog, "Effect/EF_buff_miwuM"},
    };
    for (const auto& look : looks)
        if (look.type == type) haloEffect = CreatHaloEffect(look.effect);
}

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
    if (b_freezStart || b_stunStart || b_flyStart) {
        _autoTime -= 1;
        return;
    }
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
    if (!triggerSkill || _hp <= 0) return;
    const float value = triggerSkill->_float;
    switch (triggerSkill->_typeID) {
        case castFreeze:
            FreezeFarthestRole(value);
            break;
        case castQuake:
            CreatEffect("Effect/EF_ready_zhenDangBoss", 1, object->Position());
            for (const Ref<TankAI>& role : RolesInRange(receviedData->_range * 3 * shortReach))
                role->Call_DeBuff_Stun(value * realSecond);
            break;
        case castRoar:
            CreatEffect("Effect/EF_buff_langHouM", 1, object->Position());
            if (_triggerTime <= 0) {  // a war cry in place of a blow is for its own
                Call_Buff_UpDamage(value * realSecond);
                break;
            }
            for (const Ref<EnemyAI>& enemy : EnemiesInRange(receviedData->_range * wideReach))
                enemy->Call_Buff_UpDamage(value * realSecond);
            break;
        case castSummon:
            Summon(triggerSkill->_special, triggerSkill->_int);
            break;
    }
}

void EnemyAI::FreezeFarthestRole(float seconds)
{
    std::vector<ObjectRef> roles;
    for (const Ref<TankAI>& role : GameManager::list_inBattleTanks)
        if (role && !role->DeadHp() && !role->IAmHideTank()) roles.push_back(role->object);
    const ObjectRef farthest = GameManager::FindFarthestTransform(roles, *object);
    if (!farthest) return;
    TankAI& role = *farthest->Get<TankAI>();
    role.CreatEffect("Effect_EF_hit_bossIce", seconds, farthest->Position());
    role.Call_DeBuff_Frezz(seconds * realSecond, false);
}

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
    for (const PassiveSkillDataClass* halo : halos) SetHalo(*halo);
}

void EnemyAI::SetHalo(const PassiveSkillDataClass& skill)
{
    constexpr float untilNextPulse = 0.49f;
    const float value = skill._float, reach = receviedData->_range * wideReach;
    if (skill.face == "E") {
        for (const Ref<TankAI>& role : RolesInRange(reach)) {
            if (skill._typeID == haloOfFog) role->Call_DeBuff_LoseEye(value, 2);
            if (skill._typeID == haloOfPoison && role->PlaceInGround())
                role->SetDamage(value * (_damageWL + _damageYS), false, 2, false);
        }
        return;
    }
    for (const Ref<EnemyAI>& enemy : EnemiesInRange(reach)) {
        if (skill._typeID == haloOfSpeed) enemy->Call_Buff_SpeedUp(value, untilNextPulse);
        if (skill._typeID == haloOfHealing) enemy->Buff_Heal(value);
        if (skill._typeID == haloOfArmour) enemy->Call_Buff_OffsetDefen(value, untilNextPulse);
    }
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
    const float share = std::max(1 - debuff_downHeal - debuff_downHealFrmDu, 0.f) * _per;
    _hp = std::min(_hp + share * _allhp, _allhp);
    HPColorToBack();
}

void EnemyAI::Call_Buff_SpeedUp(float _per, float _duration)
{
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
    For(_duration * realSecond, "Buff_HpRecoverUp", [this, before = _hpRecover] { _hpRecover = before; });
    _hpRecover += _vlue;
}

// ---- a wound

void EnemyAI::LessHpSkill()
{
    if (!minHpSkill || _hp / _allhp >= float(minHpSkill->_int) * 0.01f) return;
    const PassiveSkillDataClass& skill = *std::exchange(minHpSkill, nullptr);
    switch (skill._typeID) {
        case weakFaster:
            CreatEffect("Effect/EF_buff_speedUpM", 1, *object);
            _saveSpeed *= 1 + skill._float;
            SumSpeed();
            break;
        case weakStronger:
            _saveDamageWL *= 1 + skill._float;
            _saveDamageYS *= 1 + skill._float;
            SumDamage();
            _defenYS *= 1 + skill._float;
            break;
        case weakQuicker:
            _upRatetimeP += skill._float;
            break;
    }
}

// ---- its death

void EnemyAI::DeadSkill()
{
    if (!deadSkill) return;
    const float value = deadSkill->_float;
    switch (deadSkill->_typeID) {
        case deadSpawn:
            if (!b_iamSunmon && int(value) > 0) Summon(int(value), deadSkill->_int);
            break;
        case deadBlast:  // frightens more than it hurts: enemies have no elemental attack
            CreatEffect("Effect/EF_ready_zibaoM", 0.8f, model->Position(), true);
            for (const Ref<TankAI>& role : RolesInRange(8)) role->SetDamage(value * _damageYS, false, 2, false);
            break;
        case deadBlinding:
            GameManager::gameManager->CreatEffect("EF_ready_zibaoLong", 4, model->Position(), 1);
            for (const Ref<TankAI>& role : RolesInRange(7)) role->Call_DeBuff_LoseEye(value, 6);
            break;
    }
}

}  // namespace MyGame
