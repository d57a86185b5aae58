// Small effects of talents and traits, each at its moment: an attack starts, its blow falls, a skill ends, a hit is
// taken.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/hud/Dashboard.h"
#include "battle/hud/TextBloodManager.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/text/Numbers.h"
#include "ui/LG.h"
#include "units/Seconds.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

bool TankAI::TryActivateSkill(std::string_view name, float chance)
{
    // A chance of zero ends it before procs is asked, so callers need not test whether they have
    // the talent.
    return chance > 0 && procs.Try(name, ActivePer(chance), _onceAtkCount);
}

// ---- time passes

void TankAI::TalentBuffUp_ChongNQ()
{
    if (!chongNTrue || _talentBuff_ChongNQ <= 0) return;
    _chongNTime += realStep;
    // Counts on while the buff runs. As 8 is less than 12, the next start comes before the last
    // one has ended.
    if (_chongNTime <= 8) return;
    _chongNTime = 0;

    constexpr float duration = 12;  // real seconds
    CreatEffect("Effect_EF_buff_ChongNQ", duration, *object);
    TextAniTalent("L_b_chongne");
    // The effect takes real seconds but the buff does not, hence the factor on this line alone.
    Call_Buff_UpRange(_talentBuff_ChongNQ, duration * realSecond, "ChongNQ");
}

// ---- a plain attack starts

void TankAI::GroBuffAtk_BiMing()
{
    if (!groBuff_BiMingTrue || !TryActivateSkill("BiMing", groBuff_BiMingTrue_Value)) return;
    TextAniTalent("L_b_kuobeiqi");
    // Lasts as long as one attack interval, so it is meant for this attack and not for the next
    // ones.
    Call_Buff_UpDamage(0.5f, NextAtkTime(), "BiMing");
}

void TankAI::TalentBuffAtk_YiXue()
{
    if (!TryActivateSkill("YiXueProp", _talentBuff_YiXueProp)) return;
    const float heal = 0.08f * _allhp;
    SetHeal(heal);
    // Counts what was offered: 80 for a full health of 1000, even if SetHeal cuts it at full
    // health.
    Dashboard::SaveStatData_Heal(*this, engine::Whole(heal));
}

void TankAI::TalentBuffSkill_ShenSX()
{
    if (TryActivateSkill("ZhongJi", _talentBuff_ZhongJi))
        Call_Buff_UpCountDamage(int(GetAllDamage() / 2), 1, "ZhongJi");
}

// The skill that makes frozen enemies burst also makes plain attacks stronger, by the number of enemies in range.
void TankAI::Skill_UpNormalDmg()
{
    // The amount is worked out in Buff_RangeEnemyUpNormalDamage when the list of enemies changes,
    // and only read here.
    if (buff_LianHuanSB_Per > 0) Call_Buff_UpDamage(_buff_allNormalDmg, NextAtkTime(), "normalUp");
}

void TankAI::Buff_KuangNu()
{
    if (buff_KuangNuTrue) Call_Buff_UpCrit(1, NextAtkTime(), "KuangNu");
}

// Each attack raises the chance of a critical hit until there is one.
void TankAI::TalentBuffAtk_BLBenNeng(bool b_up)
{
    if (_talentBuff_BaoLieBenN <= 0) return;
    // The sum of all raises is kept, so one call with false takes back exactly what was added:
    // three raises of 0.05 come off as 0.15.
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
        // At 0.25 the first miss leaves 250, the second 500. What is left below zero by an earlier
        // success is not carried on.
        _heapLeidianInt = chance + std::max(_heapLeidianInt, 0);
        return;
    }
    // Makes two in a row unlikely: after a roll of 900, a chance of 250 cannot reach 1000 the next
    // time. That miss then sets the heap back to 250.
    _heapLeidianInt = -roll;
    AgainAtk("L_b_lianji", 0.15f);
}

void TankAI::DevBuffAtk_JuFeng()
{
    constexpr int everySoMany = 6;
    // The counter goes up only with the talent, as the first test ends the line otherwise.
    if (_talentBuff_JuFeng <= 0 || ++_heapJufengAtkCount < everySoMany) return;
    _heapJufengAtkCount = 0;
    // Grows with every sixth attack: at 0.25 the fourth try, on attack 24, is certain.
    _heapJufengInt += int(_talentBuff_JuFeng * 1000);
    if (_heapJufengInt + engine::RandomInt(1, 1000) < 1000) return;
    _heapJufengInt = 0;
    AgainAtk("L_Genius_52", 0.2f);
}

void TankAI::AgainAtk(const char* term, float shareOfInterval)
{
    // A share of the interval and not a fixed time, so it still fits when the role attacks faster.
    Delay(shareOfInterval * NextAtkTime(), [this, term] {
        TextAniTalent(term);
        // A full timer makes the next attack due.
        _timer = _ratetime;
    });
}

// ---- any shot

// A second hit a moment later, on three or more.
void TankAI::Call_TalentBuff_ErCiShangH()
{
    if (_talentBuff_ErCiShangH <= 0 || shootList.size() < 3) return;
    GameManager::gameManager->HitInputEnemy(shootList, _talentBuff_ErCiShangH * GetAllDamage(), receivedTankData.zhu,
                                            1.4f, chKey, "Effect/EF_hit_fuTouAtk");
}

// Lightning that jumps from enemy to enemy.
void TankAI::DevBuffAtk_LingDZZ()
{
    // The roll comes last, so that it is not made when there is no shot to copy.
    if (_devBuff_LingDZZF1 <= 0 || !bulletEmpty || !TryActivateSkill("LingDZZF1", 0.35f)) return;
    BodyBox target = shootList.empty() ? nullptr : shootList.front();
    // With no target from the last shot, the first one in range that still exists is taken.
    for (size_t i = 0; !target && i < enemylist.size(); ++i) target = enemylist[i];
    if (!target) return;
    TextAniTalent("L_b_liansuo");
    BulletAI& lightning = *bulletEmpty->CopyAt(bulletStartPositon->Position()).Get<BulletAI>();
    lightning.b_damageWL = _damageWL;  // its own target takes an ordinary hit
    lightning.b_damageYS = _damageYS;
    lightning.atkID = HitKind::bounce;
    lightning.b_isSkillPingPong = true;
    lightning.SetTarget(target->object, _devBuff_LingDZZF1 * GetAllDamage(), 0, 0, object);
}

void TankAI::HealAllPartner()
{
    // Measured by each partner's own full health: 0.05 of 2000 and a fixed 50 give 150. SetHeal
    // turns away the fallen and the hidden.
    if (buff_healAllPartner_Per <= 0) return;
    for (const engine::Ref<TankAI>& partner : GameManager::list_inBattleTanks)
        if (partner && partner->PlaceInGround())
            partner->SetHeal(partner->_allhp * buff_healAllPartner_Per + float(buff_healAllPartner_Int));
}

// ---- a shot was a critical hit

void TankAI::Buff_FrmCrit(float _damage)
{
    if (buff_critToDmgUp_Per > 0) Call_Buff_UpDamage(buff_critToDmgUp_Per, 6.9f, "critToDmgUp");
    if (!TryActivateSkill("XiXG", _talentBuff_XiXG)) return;

    // With a hit of 400 and a full health of 1600 this is 100.
    const float heal = 0.05f * (_damage + _allhp);
    SetHeal(heal);
    Dashboard::SaveStatData_Heal(*this, engine::Whole(heal));
    TextBloodManager::me->TextAni(LG::St("L_b_xuexingbf") + std::to_string(engine::Whole(heal)), model->Position(),
                                  GameManager::colorTalent, 2);
}

// It fires another one, at the farthest enemy. If that is critical too the chain goes on, but less and less likely.
void TankAI::Call_Skill_CritAtkOther()
{
    const float loss = buff_critAtkOneDownPer;
    // The longest chain: a loss of 0.25 allows 4 shots. Without a loss it is 0, which also avoids
    // a division by zero, and no shot is fired.
    const int most = loss > 0 ? engine::Whole(1 / loss) : 0;
    // The chain is at its end. The count starts again, so the next critical hit can begin a new
    // one.
    if (_critAtkOtherCount >= most) {
        _critAtkOtherCount = 0;
        return;
    }
    ++_critAtkOtherCount;
    const BodyBox target = GameManager::GetLongDisTarget(*object, *targetlist, enemylist);
    if (!target) return;

    // At 0.25 the shots lose 25, 50, 75 and 100 percent of the chance. The share is capped at 1,
    // so that no more than the whole chance is taken.
    const float lost = std::min(1.f, loss * float(_critAtkOtherCount)) * _crit;
    // Lowered for this one shot only and given back below, so the shot has to take its chance from
    // _crit inside SetDataToBullet. A return in between would make the loss permanent.
    _crit -= lost;
    b_damageWL = _damageWL;
    b_damageYS = _damageYS;
    SetDataToBullet(target, {.kind = ShotKind::attack, .atkID = bullet_AtkID});
    _crit += lost;
}

// ---- a skill has ended

void TankAI::SkillEndActiveTalentSkill()
{
    // The burst is tried only if the skill does not run again, so the two never start together
    // from here.
    if (!TalentBuffAtk_ErCiChuFa()) DevBuff_AtkThree();
    Buff_SkillEndUpRate();
}

// Twice is enough. Good luck makes the chance certain, and the role would do nothing else any more.
bool TankAI::TalentBuffAtk_ErCiChuFa()
{
    // The roll is last, so it is not made when a second run is not possible anyway.
    if (b_skillAgain || !readySkill || !TryActivateSkill("ErCiChuFa", _talentBuff_ErCiChuFa)) return false;
    TextAniTalent("L_b_zaicijineng");
    _fixSkillTimeCount = 0;
    StartSkill();
    b_skillAgain = true;
    return true;
}

void TankAI::DevBuff_AtkThree()
{
    if (!TryActivateSkill("AtkThreePer", _devBuff_AtkThreePer)) return;
    TextAniTalent("L_b_sanlianji");
    Call_Skill_AtkMoreCount(0.3f, 3);
}

void TankAI::Buff_SkillEndUpRate()
{
    if (buff_skillEndUpRate_Per <= 0) return;
    Call_Buff_UpAtkSpeed(buff_skillEndUpRate_Per, buff_skillEndUpRate_Duration * realSecond, "SkillEndRate");
}

// A burst of attacks, each weaker than the one before.
void TankAI::Call_Skill_AtkMoreCount(float _attenuate, int count)
{
    // One burst at a time. Two would share _saveMoreAtkUpDmg, and the first to end would give back
    // the losses of both.
    if (!moreAttacks) moreAttacks = StartRoutine(Skill_AtkMoreCount(_attenuate, count));
}

engine::Routine TankAI::Skill_AtkMoreCount(float _attenuate, int count)
{
    // Keeps DoMove and DoIdle from changing the action during the burst.
    b_skillTime = true;
    // Put back by one interval for each blow, so that no plain attack falls due in between: 3
    // blows at an interval of 1 start at -3.
    _timer = -_ratetime * float(count);
    for (; count > 0; --count) {
        constexpr int noneNow = -1000;
        // Set again before each blow, because DevBuffAtk_LeiDian writes a new value when it
        // misses. So low a heap keeps it from adding attacks of its own.
        _heapLeidianInt = noneNow;
        ResetATKCountNotActive();
        co_await engine::Until([] { return !SaveManager::gamePause; });  // no blow falls in a pause
        Atk(0);
        co_await engine::Seconds(0.3f);
        // After the blow, so the first has full strength: with 0.3 they fall at 0, -0.3 and -0.6,
        // and 0.9 is owed at the end.
        _upDamageP -= _attenuate;
        _saveMoreAtkUpDmg += _attenuate;
    }
    // Before EndNextToIdle, so that damage and skill time are back to normal when the role starts
    // idling.
    EndMoreAttacks();
    _fixSkillTimeCount = 0;
    EndNextToIdle();
}

void TankAI::EndMoreAttacks()
{
    // Gives back what was really taken, so it is right after any number of blows, and a second
    // call changes nothing here.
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
    // Comes before the counterattack, so that its shot can already use the extra damage.
    Call_Buff_UpCountDamage(int(_zhuDamage * _talentBuff_LqHuiJi), 1, "LqHuiJi");
    if (B_HaveEnemyInMyRange()) BackAttackNoAction();
}

void TankAI::BackAttackNoAction()
{
    b_damageWL = _damageWL;
    b_damageYS = _damageYS;
    // Shoots without setting an action, so whatever the role is doing goes on.
    SetTargetAndShoot(0, ShotKind::attack);
    UpDMGCount_Add();
}

void TankAI::TalentBuffAtk_JinJiBZ()
{
    if (_talentBuff_JinJiBZ <= 0) return;
    constexpr float duration = 3;  // real seconds
    CreatEffect("Effect_EF_buff_jinjibaoza", duration, *object);
    // The fixed 25 helps weak roles: 200 damage at 0.1 gives 45.
    Call_Buff_UpHPRecover(GetAllDamage() * _talentBuff_JinJiBZ + 25, duration * realSecond, "JinJiBZ");
}

void TankAI::TalentBuffAtk_TieGu()
{
    if (_talentBuff_TieGu > 0) Call_Buff_UpDefen(_talentBuff_TieGu, 8 * realSecond, 0, "TieGu");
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
    constexpr float pause = 8 * realSecond;
    // This buff changes no field and serves as the pause between two recoveries. If it cannot
    // start, the hit brings nothing. The trait is tested first, so no pause begins without it.
    if (buff_hitHpRateUp_Per <= 0 || !StartBuff({.name = "HitHpRateUpCD_doing", .b_keepsOn = true}, pause)) return;
    Call_Buff_UpHPRecover(_allhp * buff_hitHpRateUp_Per, buff_hitHpRateUp_Duration * realSecond, "hitHpRateUp");
}

// ---- enemies come and go

void TankAI::EnemyCountChanged()
{
    // Has to be called after each change of enemylist, since the three below store what they work
    // out and do not look again.
    const int count = int(enemylist.size());
    TalentBuffSkill_CaiJue(count);
    Buff_RangeEnemyUpNormalDamage(count);
    Buff_RangeEnemyUpSkillPer(count);
}

void TankAI::TalentBuffSkill_CaiJue(int count)
{
    if (_talentBuff_CaiJue <= 0) return;
    // The old share comes off before the new one goes on, or the shares would pile up. The cap is
    // 0.3: 8 enemies at 0.05 would make 0.4.
    _crit_Get -= _saveRaEnUpCrit;
    _saveRaEnUpCrit = std::min(_talentBuff_CaiJue * float(count), 0.3f);
    _crit_Get += _saveRaEnUpCrit;
}

void TankAI::Buff_RangeEnemyUpNormalDamage(int count) { _buff_allNormalDmg = buff_LianHuanSB_Per * float(count); }

void TankAI::Buff_RangeEnemyUpSkillPer(int count)
{
    // Set both ways, so it is false again once too few enemies are left.
    b_mustTriSkill = b_enemyCouUpSkillPer && count >= _buff_enemyCouUpSkillNeedCou;
}

bool TankAI::TalentBuff_AnShaActive(bool b_per5F)
{
    // Two names, so the two chances are tried apart from each other.
    return b_per5F ? TryActivateSkill("AnSha5F", _buff_sunsha_Per5F)
                   : TryActivateSkill("AnSha10F", _buff_sunsha_Per10F);
}

// ---- the player uses a skill of the battle

void TankAI::AwakeTraitsSkill()
{
    constexpr float duration = 10;  // real seconds
    if (_traitsBuff_rateUp > 0) {
        CreatEffect("Effect_EF_buff_speedStream", duration, *object);
        Call_Buff_UpAtkSpeed(_traitsBuff_rateUp, duration * realSecond, "_traitsBuff_rateUp");
    }
    if (_traitsBuff_RangeUp > 0) {
        CreatEffect("Effect_EF_buff_ChongNQ", duration, *object);
        Call_Buff_UpRange(_traitsBuff_RangeUp, duration * realSecond, "_traitsBuff_RangeUp");
    }
    // Only healing asks for a place on the ground. The two buffs above also go to roles on the
    // bench.
    if (_traitsBuff_Heal > 0 && PlaceInGround()) SetHeal(_allhp * _traitsBuff_Heal);
}

// ---- hits on all in range. An enemy's death may change the list meanwhile.

// Without a damage it is the blow after a block.
void TankAI::HitRangeEnemy(float _damage)
{
    // Also applies when a talent's own damage comes out as zero, so callers should pass a number
    // above zero if they do not want this blow.
    if (_damage <= 0) _damage = _buff_backAtk * GetAllDamage();
    // Settled once for all enemies by the stronger of the two kinds of damage. Equal values count
    // as physical.
    const bool b_physical = _damageWL >= _damageYS;
    // Goes over a copy, because a death can take an entry out of enemylist and break the loop.
    for (const BodyBox& body : BodyBoxes(enemylist))
        if (const engine::Ref<EnemyAI> enemy = EnemyOf(body))
            enemy->SetDamage(GetCutHuJiaDmg(_damage, enemy->TrueDefen(b_physical)), nullptr, HitType::normal);
}

void TankAI::RangeAtkEnemy_TrueDmg(float _damage)
{
    TextAniTalent("L_b_fanwei");
    // A copy here, too. No armour is taken off, and each enemy loses at least 1 even if the damage
    // is smaller.
    for (const BodyBox& body : BodyBoxes(enemylist))
        if (const engine::Ref<EnemyAI> enemy = EnemyOf(body))
            enemy->SetDamage_chKey(std::max(_damage, 1.f), chKey, false, false);
}

}  // namespace MyGame
