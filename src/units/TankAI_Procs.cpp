// Small effects of talents and traits, each at its moment: an attack starts, its blow falls, a skill ends, a hit is
// taken.
#include <algorithm>

#include "account/SaveManager.h"
#include "battle/GameManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "ui/LG.h"
#include "units/BulletAI.h"
#include "units/EnemyAI.h"
#include "units/TankAI.h"

namespace MyGame {

// A proc runs when the role reaches its moment and does nothing while its talent value is zero.
// Some roll through TryActivateSkill, some save up a growing chance in a counter of the role, and
// some act outright. The gain goes on as a heal, a buff, a shot, an earlier attack or damage to
// enemies. EnemyOf gives none for a unit that has gone, so loops must test its result.
static engine::Ref<EnemyAI> EnemyOf(const BodyBox& body) { return body ? body->object->Get<EnemyAI>() : nullptr; }

bool TankAI::TryActivateSkill(std::string_view name, float chance)
{
    // A zero chance never reaches procs. Otherwise the bonus multiplies: 0.25 with an
    // _upTriSkillPer of 0.5 is tried as 0.375.
    return chance > 0 && procs.Try(name, chance * (1 + _upTriSkillPer), _onceAtkCount);
}

// ---- a plain attack starts

void TankAI::AttackStartProcs()
{
    if (TryActivateSkill("YiXueProp", _talentBuff_YiXueProp)) SetHeal(0.08f * _allhp);
    if (_talentBuff_BaoLieBenN > 0) TalentBuffAtk_BLBenNeng(true);
    if (TryActivateSkill("ZhongJi", _talentBuff_ZhongJi))
        Call_Buff_UpCountDamage(int(GetAllDamage() / 2), 1, "ZhongJi");
}

// Each attack raises the chance of a critical hit until there is one.
void TankAI::TalentBuffAtk_BLBenNeng(bool b_up)
{
    // _critSave_BaoLieBN is the part of _crit that came from here, so both must change together.
    // At 0.05 an attack, three attacks add 0.15, and b_up false takes off just that 0.15.
    const float change = b_up ? _talentBuff_BaoLieBenN : -_critSave_BaoLieBN;
    _critSave_BaoLieBN += change;
    _crit += change;
}

// ---- its blow has fallen: maybe the next one follows at once

void TankAI::DevBuffAtk_LeiDian()
{
    if (_devBuff_Leidian <= 0) return;
    // Each miss adds to the saved chance. With 0.25 the first attack needs a roll of 750, the next
    // 500, then 250.
    const int roll = engine::RandomInt(1, 1000), chance = int(_devBuff_Leidian * 1000);
    if (_heapLeidianInt + chance + roll < 1000) {
        _heapLeidianInt = chance + std::max(_heapLeidianInt, 0);
        return;
    }
    // A success leaves a debt as large as its roll. After 800 the next attack reaches at most -800
    // + 250 + 1000 = 450 and misses; that miss drops the debt and saves 250 again.
    _heapLeidianInt = -roll;
    AgainAtk("L_b_lianji", 0.15f);
}

void TankAI::DevBuffAtk_JuFeng()
{
    constexpr int everySoMany = 6;
    if (_talentBuff_JuFeng <= 0 || ++_heapJufengAtkCount < everySoMany) return;
    _heapJufengAtkCount = 0;
    // Grows before the roll and stays after a miss: with 0.25 the sixth attack needs 750, the
    // twelfth 500, the eighteenth 250, and the twenty-fourth is certain.
    _heapJufengInt += int(_talentBuff_JuFeng * 1000);
    if (_heapJufengInt + engine::RandomInt(1, 1000) < 1000) return;
    _heapJufengInt = 0;
    AgainAtk("L_Genius_52", 0.2f);
}

void TankAI::AgainAtk(const char* term, float shareOfInterval)
{
    // Doesn't strike from here, but fills the attack timer after a wait. A share of 0.15 of an
    // interval of 2 makes it 0.33.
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

// The targets come by value because the routine outlives its caller, and shootList may hold others
// after the wait. The damage is fixed at the start too.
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
    // The chance comes last, so it is not tried without the talent or the template. The talent's
    // value is the lightning's share of attack power, not its chance.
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

// ---- a skill has ended

void TankAI::SkillEndActiveTalentSkill()
{
    if (!readySkill || !TryActivateSkill("ErCiChuFa", _talentBuff_ErCiChuFa)) return;
    TextAniTalent("L_b_zaicijineng");
    _fixSkillTimeCount = 0;
    StartSkill();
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

void TankAI::TalentBuff_GeDangFJ()
{
    if (_talentBuff_FenLifyPer > 0) Call_Buff_UpHp(_talentBuff_FenLifyPer, 11.5f, "Buff_UpHp_1010");
}

// ---- enemies come and go

void TankAI::EnemyCountChanged()
{
    if (_talentBuff_CaiJue <= 0) return;
    // Takes its earlier share out first, or the bonus would pile up. With 0.05, four enemies give
    // 0.2 and eight give the cap of 0.3. Whoever sets _crit_Get anew must clear _saveRaEnUpCrit as
    // well.
    _crit_Get -= _saveRaEnUpCrit;
    _saveRaEnUpCrit = std::min(_talentBuff_CaiJue * enemylist.size(), 0.3f);
    _crit_Get += _saveRaEnUpCrit;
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

// No defence is taken off here, so the floor of 1 is set by hand. These hits carry the role's key,
// while those of HitRangeEnemy name no role.
void TankAI::RangeAtkEnemy_TrueDmg(float _damage)
{
    TextAniTalent("L_b_fanwei");
    for (const BodyBox& body : BodyBoxes(enemylist))
        if (const engine::Ref<EnemyAI> enemy = EnemyOf(body))
            enemy->SetDamage_chKey(std::max(_damage, 1.f), chKey, false, false);
}

}  // namespace MyGame
