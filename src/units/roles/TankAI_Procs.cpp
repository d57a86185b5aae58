// Small effects of talents and traits, each at its moment: an attack starts, its blow falls, a skill ends, a hit is
// taken.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/text/Numbers.h"
#include "ui/LG.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

bool TankAI::TryActivateSkill(std::string_view name, float chance)
{
    return chance > 0 && procs.Try(name, chance * (1 + _upTriSkillPer), _onceAtkCount);
}

// ---- a plain attack starts

void TankAI::AttackStartProcs()
{
    if (TryActivateSkill("YiXueProp", _talentBuff_YiXueProp)) SetHeal(0.08f * _allhp);
    if (_talentBuff_BaoLieBenN > 0) TalentBuffAtk_BLBenNeng(true);
    if (TryActivateSkill("ZhongJi", _talentBuff_ZhongJi))
        Call_Buff_UpCountDamage(int(GetAllDamage() / 2), 1, "ZhongJi");
    if (buff_LianHuanSB_Per > 0) Call_Buff_UpDamage(_buff_allNormalDmg, 1.1f * RateTimeFormula(), "normalUp");
}

// Each attack raises the chance of a critical hit until there is one.
void TankAI::TalentBuffAtk_BLBenNeng(bool b_up)
{
    const float change = b_up ? _talentBuff_BaoLieBenN : -_critSave_BaoLieBN;
    _critSave_BaoLieBN += change;
    _crit += change;
}

// ---- its blow has fallen: maybe the next one follows at once

void TankAI::DevBuffAtk_LeiDian()
{
    if (_devBuff_Leidian <= 0) return;
    const int roll = engine::RandomInt(1, 1000), chance = int(_devBuff_Leidian * 1000);
    if (_heapLeidianInt + chance + roll < 1000) {
        _heapLeidianInt = chance + std::max(_heapLeidianInt, 0);
        return;
    }
    _heapLeidianInt = -roll;
    AgainAtk("L_b_lianji", 0.15f);
}

void TankAI::DevBuffAtk_JuFeng()
{
    constexpr int everySoMany = 6;
    if (_talentBuff_JuFeng <= 0 || ++_heapJufengAtkCount < everySoMany) return;
    _heapJufengAtkCount = 0;
    _heapJufengInt += int(_talentBuff_JuFeng * 1000);
    if (_heapJufengInt + engine::RandomInt(1, 1000) < 1000) return;
    _heapJufengInt = 0;
    AgainAtk("L_Genius_52", 0.2f);
}

void TankAI::AgainAtk(const char* term, float shareOfInterval)
{
    Delay(1.1f * shareOfInterval * RateTimeFormula(), [this, term] {
        TextAniTalent(term);
        _timer = _ratetime;
    });
}

// ---- any shot

// A second hit a moment later, on three or more.
void TankAI::Call_TalentBuff_ErCiShangH()
{
    if (_talentBuff_ErCiShangH > 0 && shootList.size() >= 3)
        StartRoutine(HitAgain(shootList, _talentBuff_ErCiShangH * GetAllDamage()));
}

engine::Routine TankAI::HitAgain(BodyBoxes targets, float damage)
{
    co_await engine::Seconds(1.4f);
    for (const BodyBox& body : targets) {
        const engine::Ref<EnemyAI> enemy = EnemyOf(body);
        if (!enemy) continue;
        enemy->SetCutHuJia_SetDamage(damage, receivedTankData.zhu, chKey, false);
        GameManager::gameManager->CreatEffect("Effect/EF_hit_fuTouAtk", 1, enemy->object->Position(), 1);
    }
}

// Lightning that jumps from enemy to enemy.
void TankAI::DevBuffAtk_LingDZZ()
{
    if (_devBuff_LingDZZF1 <= 0 || !bulletEmpty || !TryActivateSkill("LingDZZF1", 0.35f)) return;
    const BodyBox target = !shootList.empty() && shootList.front() ? shootList.front()
                           : B_HaveEnemyInMyRange()                ? enemylist.front()
                                                                   : nullptr;
    if (!target) return;
    TextAniTalent("L_b_liansuo");
    BulletAI& lightning = *bulletEmpty->CopyAt(bulletStartPositon->Position()).Get<BulletAI>();
    lightning.atkID = int(HitKind::bounce);
    lightning.b_isSkillPingPong = true;
    lightning.SetTarget(target->object, _devBuff_LingDZZF1 * GetAllDamage(), 0, 0, object);
}

void TankAI::HealAllPartner()
{
    if (buff_healAllPartner_Per <= 0) return;
    for (const engine::Ref<TankAI>& partner : GameManager::list_inBattleTanks)
        if (partner && partner->PlaceInGround())
            partner->SetHeal(partner->_allhp * buff_healAllPartner_Per + float(buff_healAllPartner_Int));
}

// ---- a shot was a critical hit

void TankAI::Buff_FrmCrit()
{
    constexpr float duration = 3 * GameManager::orginTimeScale;
    if (buff_critToDmgUp_Per > 0) Call_Buff_UpDamage(buff_critToDmgUp_Per, duration, "critToDmgUp");
}

// It fires another one, at the farthest enemy. If that is critical too the chain goes on, but less and less likely.
void TankAI::Call_Skill_CritAtkOther()
{
    const float loss = buff_critAtkOneDownPer;
    const int most = loss > 0 ? engine::Whole(1 / loss) : 0;
    if (_critAtkOtherCount >= most) {
        _critAtkOtherCount = 0;
        return;
    }
    ++_critAtkOtherCount;
    const BodyBox target = GameManager::GetLongDisTarget(*object, *targetlist, enemylist);
    if (!target) return;

    const float lost = std::min(1.f, loss * float(_critAtkOtherCount)) * _crit;
    _crit -= lost;
    b_damageWL = _damageWL;
    b_damageYS = _damageYS;
    SetDataToBullet(target, {.kind = ShotKind::attack, .atkID = bullet_AtkID});
    _crit += lost;
}

// ---- a skill has ended

void TankAI::SkillEndActiveTalentSkill()
{
    if (readySkill && TryActivateSkill("ErCiChuFa", _talentBuff_ErCiChuFa)) {
        TextAniTalent("L_b_zaicijineng");
        _fixSkillTimeCount = 0;
        StartSkill();
    } else if (TryActivateSkill("AtkThreePer", _devBuff_AtkThreePer)) {
        TextAniTalent("L_b_sanlianji");
        Call_Skill_AtkMoreCount(0.3f, 3);
    }
    if (buff_skillEndUpRate_Per > 0)
        Call_Buff_UpAtkSpeed(buff_skillEndUpRate_Per, buff_skillEndUpRate_Duration * GameManager::orginTimeScale,
                             "SkillEndRate");
}

// A burst of attacks, each weaker than the one before.
void TankAI::Call_Skill_AtkMoreCount(float _attenuate, int count)
{
    if (!moreAttacks) moreAttacks = StartRoutine(Skill_AtkMoreCount(_attenuate, count));
}

engine::Routine TankAI::Skill_AtkMoreCount(float _attenuate, int count)
{
    b_skillTime = true;
    _timer = -_ratetime * float(count);
    for (; count > 0; --count) {
        constexpr int noneNow = -1000;
        _heapLeidianInt = noneNow;
        ResetATKCountNotActive();
        Atk(0);
        co_await engine::Seconds(0.3f);
        _upDamageP -= _attenuate;
        _saveMoreAtkUpDmg += _attenuate;
    }
    EndMoreAttacks();
    _fixSkillTimeCount = 0;
    EndNextToIdle();
}

void TankAI::EndMoreAttacks()
{
    _upDamageP += _saveMoreAtkUpDmg;
    _saveMoreAtkUpDmg = 0;
    _heapLeidianInt = 0;
    b_skillTime = false;
}

// ---- a hit is taken, dodged or blocked

void TankAI::TalentBuff_ZhenDang()
{
    if (_talentBuff_ZhenDang <= 0 || !TryActivateSkill("ZhenDang", 0.25f)) return;
    TextAniTalent("L_b_zhendang");
    CreatEffect("Effect_EF_ready_zhenDang", 2.5f, model->Position());
    HitRangeEnemy(_zhuDamage * _talentBuff_ZhenDang);
}

void TankAI::TalentBuffAtk_LingQiaoHuiJi()
{
    if (_talentBuff_LqHuiJi <= 0) return;
    Call_Buff_UpCountDamage(int(_zhuDamage * _talentBuff_LqHuiJi), 1, "LqHuiJi");
    if (!B_HaveEnemyInMyRange()) return;
    b_damageWL = _damageWL;
    b_damageYS = _damageYS;
    SetTargetAndShoot(0, ShotKind::attack);
}

void TankAI::Buff_DodMamageUp()
{
    if (buff_dodDmg_Per > 0) Call_Buff_UpCountDamage(int(_zhuDamage * buff_dodDmg_Per), 1, "dodDmg");
}

void TankAI::TalentBuff_GeDangFJ()
{
    constexpr int ofBlocks = 1010;
    if (_talentBuff_FenLifyPer > 0) Call_Buff_UpHp(_talentBuff_FenLifyPer, 11.5f, ofBlocks);
}

void TankAI::Buff_HitHpRateUp()
{
    constexpr float pause = 8 * GameManager::orginTimeScale;
    if (buff_hitHpRateUp_Per <= 0 || !StartBuff({.name = "hitHpRateUpCD", .b_keepsOn = true}, pause)) return;
    Call_Buff_UpHPRecover(_allhp * buff_hitHpRateUp_Per, buff_hitHpRateUp_Duration * GameManager::orginTimeScale,
                          "hitHpRateUp");
}

// ---- enemies come and go

void TankAI::EnemyCountChanged()
{
    const int count = int(enemylist.size());
    if (_talentBuff_CaiJue > 0) {
        _crit_Get -= _saveRaEnUpCrit;
        _saveRaEnUpCrit = std::min(_talentBuff_CaiJue * float(count), 0.3f);
        _crit_Get += _saveRaEnUpCrit;
    }
    _buff_allNormalDmg = buff_LianHuanSB_Per * float(count);
    b_mustTriSkill = b_enemyCouUpSkillPer && count >= _buff_enemyCouUpSkillNeedCou;
}

bool TankAI::TalentBuff_AnShaActive(bool b_per5F)
{
    return b_per5F ? TryActivateSkill("AnSha5F", _buff_sunsha_Per5F)
                   : TryActivateSkill("AnSha10F", _buff_sunsha_Per10F);
}

// ---- the player uses a skill of the battle

void TankAI::AwakeTraitsSkill()
{
    constexpr float duration = 23;
    if (_traitsBuff_rateUp > 0) {
        CreatEffect("Effect_EF_buff_speedStream", duration, model->Position());
        Call_Buff_UpAtkSpeed(_traitsBuff_rateUp, duration, "_traitsBuff_rateUp");
    }
    if (_traitsBuff_RangeUp > 0) {
        CreatEffect("Effect_EF_buff_ChongNQ", duration, model->Position());
        Call_Buff_UpRange(_traitsBuff_RangeUp, duration, "_traitsBuff_RangeUp");
    }
    if (_traitsBuff_Heal > 0 && PlaceInGround()) SetHeal(_allhp * _traitsBuff_Heal);
}

// ---- hits on all in range. An enemy's death may change the list meanwhile.

void TankAI::HitRangeEnemy(float _damage)
{
    const bool b_physical = _damageWL >= _damageYS;
    for (const BodyBox& body : BodyBoxes(enemylist))
        if (const engine::Ref<EnemyAI> enemy = EnemyOf(body))
            enemy->SetDamage(EnemyAI::GetCutHuJiaDmg(_damage, enemy->TrueDefen(b_physical)), nullptr, "normal");
}

void TankAI::RangeAtkEnemy_TrueDmg(float _damage)
{
    TextAniTalent("L_b_fanwei");
    for (const BodyBox& body : BodyBoxes(enemylist))
        if (const engine::Ref<EnemyAI> enemy = EnemyOf(body))
            enemy->SetDamage_chKey(std::max(_damage, 1.f), chKey, false, false);
}

}  // namespace MyGame
