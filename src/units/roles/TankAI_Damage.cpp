// What a role's hit does to an enemy.
#include <algorithm>

#include "battle/GameManager.h"
#include "engine/physics/Collider.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// How much stronger the hit is against what has befallen the enemy.
float TankAI::SituationBonus(const EnemyAI& enemy) const
{
    // Bonuses are added to each other, not multiplied. Bleeding and b_du share one bonus, which
    // counts twice when both apply.
    const struct {
        bool b_applies;
        float bonus;
    } situations[] = {
        {enemy.b_slowStart, _upslowDeEnm},   {enemy.b_fushiStart, _upFuShiDeEnm},
        {enemy.b_bleedStart, _upBleedDeEnm}, {enemy.b_du, _upBleedDeEnm},
        {enemy.b_stunStart, _upStunDeEnm},   {enemy.b_burningStart, _upFireDeEnm},
        {enemy.thisIsBoss, _bossKiler_Up},   {enemy.b_lingGMarkStart, enemy._upLingGMarkUpDmg},
    };
    float sum = _userSkillDmgUp;
    for (const auto& situation : situations)
        if (situation.b_applies) sum += situation.bonus;

    // The lower steps pile up: at 0.25 both the 0.5 and the 0.3 bonus apply, while between 0.5 and
    // 0.75 none does. The limits themselves belong to the steps.
    const float left = enemy._hp / enemy._allhp;
    if (left <= 0.5f) sum += _talentBuff_LieShaBN;
    if (left <= 0.3f) sum += _talentBuff_AnShaF1;
    if (left >= 0.75f) sum += _talentBuff_XianFa + _buff_xianFa;
    return sum;
}

float TankAI::GetDamage(const BodyBox& target, const ShotValues& shot)
{
    // A heal is done before the target is looked up, so it needs no enemy and leaves
    // _damageGo_zhenshi as it was.
    if (shot.b_isHeal) return shot.b_damageYS * (1 + _upDamageP + _upDamageYSP);
    const engine::Ref<EnemyAI> enemy = target ? target->object->Get<EnemyAI>() : nullptr;
    if (!enemy) return 0;

    // The larger value decides the kind of the whole hit, and the smaller is dropped: 100 against
    // 40 is a physical hit of 100. A tie is physical.
    const bool b_physical = shot.b_damageWL >= shot.b_damageYS;
    const float ofAll = _upDamageP + GameManager::_allTankDamageUp + GameManager::_frmAutoBattleAtkUp;
    const float bonus = SituationBonus(*enemy) + ofAll + (b_physical ? _upDamageWLP : _upDamageYSP);
    const float more = enemy->b_slowStart ? float(buff_stunAddDmg) : 0;
    // The flat extra goes in before the factor: 100 plus 20 with a bonus of 0.5 gives 180. The
    // member keeps this value from before any defence.
    _damageGo_zhenshi = (more + (b_physical ? shot.b_damageWL : shot.b_damageYS)) * (1 + bonus);

    const float ignored = b_physical ? _pojiaWLP : _pojiaYSP;
    // At least a twentieth of the defence always remains: ignoring 1.2 of 200 still leaves 10.
    const float defence = enemy->TrueDefen(b_physical) * std::max(0.05f, 1 - ignored);
    const float reduction = b_physical ? enemy->_defenWLPer : enemy->_defenYSPer;
    // The converted part is taken out first, so only the rest meets the defence. A reduction above
    // 1 ends at 0 instead of healing the enemy.
    return std::max(0.f, GetCutHuJiaDmg(DamageConversion(_damageGo_zhenshi), defence) * (1 - reduction));
}

float TankAI::GetCutHuJiaDmg(float _myDamage, float _enemyDefen)
{
    return EnemyAI::GetCutHuJiaDmg(_myDamage, _enemyDefen);
}

// ---- electric and thermal parts: a role has only one of them, the electric one first

float TankAI::GetCutSpecalDefenAndPenetP(float _damage, float _enemyDefenP, float _penetP)
{
    // With a defence of 0.5 and a penetration of 0.3, 100 becomes 80. The clamp lets at least a
    // quarter through and at most doubles the hit.
    return _damage * (1 - std::clamp(_enemyDefenP - _penetP, -1.f, 0.75f));
}

// What is left of a hit once its part is taken out.
float TankAI::DamageConversion(float _inDamage)
{
    const bool b_electric = _dianCi_Conver > 0;
    // A reference, so the cap of 0.95 below is written back into the role's own field. Of 100 at a
    // share of 0.3, 30 goes into the part and 70 is returned.
    float& share = b_electric ? _dianCi_Conver : _reNeng_Conver;
    if (share <= 0) return _inDamage;
    share = std::min(share, 0.95f);
    float& part = b_electric ? _damageGo_dianCi : _damageGo_reNeng;
    part = share * _inDamage;
    return _inDamage - part;
}

void TankAI::SetSpecialDamage(const BodyBox& target, float _allDmg)
{
    if (const engine::Ref<EnemyAI> enemy = EnemyOf(target)) AddUpSpecialDmg(_allDmg, *enemy);
}

void TankAI::AddUpSpecialDmg(float _inDamage, const EnemyAI& enemyAI)
{
    // This also wipes what DamageConversion has put there, so a caller that needs those parts must
    // read them first.
    _damageGo_dianCi = _damageGo_reNeng = 0;
    if (_dianCi_AddTo > 0)
        _damageGo_dianCi = GetCutSpecalDefenAndPenetP(_dianCi_AddTo * _inDamage * (1 + _dianCi_Up),
                                                      enemyAI._defenDianCiP, _dianCi_penetP);
    else if (_reNeng_AddTo > 0)
        _damageGo_reNeng = GetCutSpecalDefenAndPenetP(_reNeng_AddTo * _inDamage * (1 + _reNeng_Up),
                                                      enemyAI._defenReNengP, _reNeng_penetP);
}

}  // namespace MyGame
