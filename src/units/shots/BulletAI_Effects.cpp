// What a shot leaves behind on those it hits. Durations are real seconds there and game seconds here.
#include <algorithm>

#include "battle/GameManager.h"
#include "engine/core/Random.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

// A chance of 0 is turned away first, since a draw of exactly 0 would pass the <= test.
static bool Lucky(float chance) { return chance > 0 && engine::RandomFloat(0, 1) <= chance; }

// ---- on enemies

void BulletAI::SetDeBuff(EnemyAI& enemy)
{
    // Only a role's shot leaves debuffs, and only on an enemy that still has hp. HitTarget, Bounce
    // and Boom therefore call this before SetDamage: after a deadly hit nothing would be left
    // behind.
    if (!tankAI || enemy._hp <= 0 || !enemy.object->IsActive()) return;
    // The role's attack as it is at the landing; corrosion and poison in Weaken use the one saved
    // when the shot was sent off.
    const float damage = tankAI->GetAllDamage();
    HoldAndBurn(enemy);
    TryToFell(enemy, damage);
    Weaken(enemy);
    DeBuffOfTalents(enemy, damage);
    if (b_enmeyRoundPush) enemy.Call_DeBuff_EnemyRoundPush(whoAtk, _enmeyRoundPushDistance, _enmeyRoundPushDuration);
}

// A _buff_deBuffUp of 0.5 makes 1.5 times as long; a negative one does not shorten anything.
float BulletAI::Longer() const { return 1 + std::max(_buff_deBuffUp, 0.f); }

void BulletAI::HoldAndBurn(EnemyAI& enemy)
{
    // One real second, already lengthened: with _buff_deBuffUp 0.5 a debuff of 6 lasts 9 real
    // seconds. Calls that take realSecond alone are not lengthened.
    const float second = Longer() * realSecond;
    SlowDown(enemy, _slowTime * second);
    if (b_zhuaBuWang) enemy.SetSlow(0.02f, buff_zhuaBuWang_Duration * Longer(), false);
    if (_talentBuff_JinPao > 0) {
        enemy.Call_DeBuff_DownDefenBurningP(_talentBuff_JinPao, 6 * second, "jinpao");
        enemy.Call_DeBuff_DownDefenFuShiP(_talentBuff_JinPao, 6 * second, "jinpao");
    }
    if (_burningDamage > 0)
        enemy.Call_DeBuff_Burning(_burningDamage, _burningTime * second, _burning_boomDmg, tankAI->chKey);
    if (flyTrue) enemy.SetFlying();
    if (jituiTrue) enemy.Call_JituiAtk(*whoAtk, buff_jituiStunTime * realSecond, 2.5f);
    if (debuff_chuansong) enemy.Call_DeBuff_ChuanSong();
    if (_downEnemyWLPer > 0) enemy.Call_DeBuff_DownDamage(_downEnemyWLPer, _downDuration * second);
}

void BulletAI::TryToFell(EnemyAI& enemy, float damage)
{
    if (thunderTrue) enemy.DeBuff_Thunder(_thunderFloat, damage, tankAI);
    FinishOff(enemy);
    if (enemy.b_freezStart && Lucky(_talentBuff_JiSui)) {
        enemy.DeBuff_Thunder(100, damage, tankAI);
        tankAI->CreatEffect("Effect_EF_hit_IceThunder", 2, enemy.object->Position());
    }
}

void BulletAI::Weaken(EnemyAI& enemy)
{
    const float second = Longer() * realSecond;
    const int key = tankAI->chKey;
    if (!enemy.silent && Lucky(_buff_slientEny)) enemy.Call_DeBuff_Silent(6 * realSecond);
    if (_buff_downHeal > 0) enemy.Call_DeBuff_DownHeal(_buff_downHeal, 3 * realSecond);
    if (corrosionTrue_noLayer)
        enemy.Call_DeBuff_Corrosion(debuff_corrosion_per, _tankSavedZhenShiDamage, debuff_corrosion_Duration * second,
                                    key);
    if (poisoningTrue)
        enemy.Call_DeBuff_DU(debuff_poisoningTrue_per, 8 * realSecond, _tankSavedZhenShiDamage, Wound::poison, key,
                             debuff_duAndHealDown_Value);
    if (debuff_downDefenWL_Per > 0)
        enemy.Call_DeBuff_DownDefenWL(debuff_downDefenWL_Per, debuff_downDefenWL_Duration * second,
                                      "debuff_downDefenWL");
    if (debuff_downDefenYS_Per > 0)
        enemy.Call_DeBuff_DownDefenYS(debuff_downDefenYS_Per, debuff_downDefenYS_Duration * second,
                                      "debuff_downDefenYS");
    if (debuff_loseEye_Per > 0) enemy.Call_DeBuff_LoseEye(debuff_loseEye_Per, debuff_loseEye_Dron * second);
}

void BulletAI::DeBuffOfTalents(EnemyAI& enemy, float damage)
{
    const float longer = Longer(), second = longer * realSecond;
    if (Lucky(_devBuff_MaiChongF1)) enemy.BoomMe(damage * _devBuff_MaiChongF2, 3.5f * longer, "Effect/EF_hit_MaiChong");
    if (_talentBuff_KaiTangYJ > 0) enemy.Call_DeBuff_KaiTangYJ(damage * _talentBuff_KaiTangYJ, 12 * second);
    const bool b_walks = !enemy.startAttack && !enemy.stopMove;
    if (_talentBuff_ShenTouDJ > 0 && b_walks)
        enemy.Call_DeBuff_DownDefenYS(_talentBuff_ShenTouDJ, 6 * second, "ShenTou");
    // Needs an enemy with b_slowStart set and then freezes it: 0.01 with true is the pair SlowDown
    // also passes for freezing.
    if (_talentBuff_ShuangYZ > 0 && enemy.b_slowStart) enemy.SetSlow(0.01f, _talentBuff_ShuangYZ * second, true);
    if (_talentBuff_JingZhunZJ > 0) {
        enemy.CreatEffect("EF_hit_leiTingSmallTalent", 1.5f, enemy.object->Position());
        enemy.SetSlow(0, _talentBuff_JingZhunZJ * longer, false);
        PutThorns(enemy, _talentBuff_JingZhunZJ * second);
    }
}

void BulletAI::SlowDown(EnemyAI& enemy, float seconds)
{
    // Two values of _slowPercent are marks and are compared exactly: 0.01 freezes, 0 stuns.
    // Something like 0.02 counts as ordinary slowing.
    const bool b_freezes = _slowPercent == 0.01f, b_stuns = _slowPercent == 0;
    if (b_freezes && buff_LianHuanSB_Per > 0) enemy._freezLianHuanBaoDMG = tankAI->GetAllDamage() * buff_LianHuanSB_Per;
    if (b_freezes || b_stuns || _talentBuff_slow <= 0) {
        enemy.SetSlow(_slowPercent, seconds, b_freezes);
        if (b_stuns) PutThorns(enemy, seconds);
        return;
    }

    // The role slows whatever it hits; only a shot that slows more takes its place.
    const float ofRole = 1 - _talentBuff_slow;
    // The factor is what is left of the speed, so the smaller one slows more. With
    // _talentBuff_slow 0.3 the role leaves 0.7: a shot of 0.5 wins, one of 0.8 does not, and one
    // of 0.05 is passed over because it is not above 0.1. The floor of 0.1 in the call keeps the
    // result clear of the marks for freezing and stunning; it is set for 4, whatever `seconds`
    // says.
    const float factor = _slowPercent > 0.1f ? std::min(ofRole, _slowPercent) : ofRole;
    enemy.SetSlow(std::max(factor, 0.1f), 4, false);
}

void BulletAI::PutThorns(EnemyAI& enemy, float seconds)
{
    if (_talentBuff_CiGu <= 0) return;
    enemy.Call_DeBuff_TimeSetDamage(tankAI->GetAllDamage() * _talentBuff_CiGu, seconds, tankAI->chKey);
}

// An assassin has two chances against the weak, the second one only against the weakest.
void BulletAI::FinishOff(EnemyAI& enemy)
{
    // With 250 of 1000 hp left, 0.25 allows the first chance alone. At 0.15 the second is tried
    // when the first fails, so at most one share is dealt. From HitTarget, Bounce and Boom this
    // runs before SetDamage, so the hit itself is not yet taken off _hp.
    const float left = enemy._hp / enemy._allhp;
    float share = 0;
    if (left <= 0.3f && _buff_sunsha_Per10F > 0 && tankAI->TalentBuff_AnShaActive(false))
        share = _buff_sunsha_Per10F;
    else if (left <= 0.2f && _buff_sunsha_Per5F > 0 && tankAI->TalentBuff_AnShaActive(true))
        share = _buff_sunsha_Per5F;
    if (share <= 0) return;
    enemy.CreatEffect("Effect/EF_ready_anSha", 1, enemy.model->Position());
    enemy.SetDamage(share * tankAI->GetDamage(enemy.MyBox(), *this), tankAI, HitType::normal);
}

// More than a question, for it changes the role's layers. An enemy above 30% hp adds a rally
// layer; a weaker one removes the layer, raises _critDamageP and adds 1, a full 100 points, to the
// chance. RollCrit therefore calls it once for a hit, before _critDamageP is read.
float BulletAI::WithBuff(const EnemyAI& enemy)
{
    if (!zheFenDamageTrue) return -enemy._defenCritP;
    if (enemy._hp > 0.3f * enemy._allhp) {
        tankAI->AddBuffLayer(TankAI::rallyLayer, 1);
        return -enemy._defenCritP;
    }
    tankAI->RemoveBuffLayer(TankAI::rallyLayer);
    _critDamageP += buff_zhenFenAddCritDmgP;
    return 1 - enemy._defenCritP;
}

// ---- on partners

void BulletAI::SetBuff(TankAI& role)
{
    if (!tankAI || !role.IsRunning()) return;  // merged away while the shot was on its way
    RaiseAttributes(role);
    if (buff_Unrivaled) role.Call_Buff_WuDi(buff_wudi_Duration * realSecond, in_triggerID);
    if (buff_CuntAddDamage > 0) role.Call_Buff_UpCountDamage(buff_CuntAddDamage, buff_CuntAddCount, "Buff_CuntAddDmg");
    if (buff_recover_Value > 0) {
        // The bonus applies to the second part alone: 1000 hp, buff_recover_Value 20 and
        // _upHealDamage 0.5 give 10 + 30 = 40.
        const float heal = 0.01f * role.AllHp() + buff_recover_Value * (1 + _upHealDamage);
        role.Call_Buff_UpHPRecover(heal, buff_recover_Duration * realSecond, "yiHeal");
    }

    if (tauntTrue) role.Call_Buff_ForceTaunt();
    if (weakTrue) role.Call_Buff_WeakHalo(weakTrue_Duration, buff_weak_Value, "Buff_WeakHalo");
    // These halos are flags without a duration; nothing here takes them off again.
    if (chuNuTrue) role.buff_chuNuHalo = true;
    if (zhenFenTrue) role.buff_zhenFenHalo = true;
    if (antiTrue) {
        role.buff_antiHalo = true;
        role.buff_antiTrue_Value = buff_antiTrue_Value;
    }

    if (b_bushMine) role.Call_Buff_BushMine(bushMine_damagePer, bushMine_onceCount);
    if (makeRobotTrue) role.Call_Sunmon_Robot(buff_robotDmg, buff_robotType);
}

void BulletAI::RaiseAttributes(TankAI& role)
{
    const std::string line = std::to_string(tankAI->_myLine), skill = std::to_string(in_triggerID);

    // While a buff runs, another one of its name does nothing; those of other names add up.
    const struct {
        // The table works because these methods share one signature; a method with other arguments
        // needs its own call, as further down.
        void (TankAI::*call)(float, float, const std::string&);
        float value, duration;
        std::string name;
    } named[] = {
        {&TankAI::Call_Buff_UpDamage, buff_damageUP_Per, buff_damageUP_Duration, "buff_UpDamage" + line},
        {&TankAI::Call_Buff_UpAtkSpeed, buff_atkSpeedUP_Per, buff_atkSpeedUP_Duration, "buff_UpRate" + line},
        {&TankAI::Call_Buff_UpCrit, buff_critUP_Per, buff_critUP_Duration, "buff_critUP"},
        {&TankAI::Call_Buff_UpCritDmg, std::max(buff_critDmgUP_Per, 0.f), buff_critDmgUP_Duration, "buff_critDmgUP"},
        {&TankAI::Call_Buff_UpRange, buff_rangeUP_Per, buff_rangeUP_Duration, "buff_rangeUp" + skill},
        {&TankAI::Call_Buff_ShieldAll, std::max(buff_shieldAll_Value, 0.f), buff_shieldAll_Duration, "shield"},
        {&TankAI::Call_Buff_UpSkillEFP, std::max(buff_skillEFP_Per, 0.f), buff_skillEFP_Duration, "Buff_UpSkillEFP"},
    };
    // 0 means that the shot does not carry the buff. A negative damage, attack speed, crit or
    // range still goes through, while the entries wrapped in std::max become 0 and are skipped.
    for (const auto& buff : named)
        if (buff.value != 0) (role.*buff.call)(buff.value, buff.duration * realSecond, buff.name);

    const struct {
        float value, duration;
        int type;
        const char* name;
    } defences[] = {
        {buff_defenUP_Per, buff_defenUP_Duration, 0, "buff_defenUP"},
        {buff_defenWLUP_Per, buff_defenWLUP_Dron, 1, "buff_defenWLUP"},
        {buff_defenYSUP_Per, buff_defenYSUP_Dron, 2, "buff_defenYSUP"},
    };
    for (const auto& defence : defences)
        if (defence.value != 0)
            role.Call_Buff_UpDefen(defence.value, defence.duration * realSecond, defence.type, defence.name);

    // From here on in_triggerID is passed in place of a name.
    if (buff_dodgeUP_Per != 0)
        role.Call_Buff_UpDodge(buff_dodgeUP_Per, buff_dodgeUP_Duration * realSecond, in_triggerID);
    if (buff_hpUP_Per != 0) role.Call_Buff_UpHp(buff_hpUP_Per, buff_hpUP_Duration * realSecond, in_triggerID);
    if (buff_block_prob > 0) role.Call_Buff_Block(buff_block_prob, buff_block_Duration * realSecond, in_triggerID);
}

}  // namespace MyGame
