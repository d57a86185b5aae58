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
    const struct {
        bool b_applies;
        float bonus;
    } situations[] = {
        {enemy.b_slowStart, _upslowDeEnm},   {enemy.b_fushiStart, _upFuShiDeEnm},
        {enemy.b_bleedStart, _upBleedDeEnm}, {enemy.b_du, _upBleedDeEnm},
        {enemy.b_stunStart, _upStunDeEnm},   {enemy.b_burningStart, _upFireDeEnm},
        {enemy.thisIsBoss, _bossKiler_Up},   {enemy.b_lingGMarkStart, enemy._upLingGMarkUpDmg},
    };
    float sum = 0;
    for (const auto& situation : situations)
        if (situation.b_applies) sum += situation.bonus;

    const float left = enemy._hp / enemy._allhp;
    if (left <= 0.5f) sum += _talentBuff_LieShaBN;
    if (left <= 0.3f) sum += _talentBuff_AnShaF1;
    if (left >= 0.75f) sum += _talentBuff_XianFa + _buff_xianFa;
    return sum;
}

float TankAI::GetDamage(const BodyBox& target, const ShotValues& shot) const
{
    if (shot.b_isHeal) return shot.b_damageYS * (1 + _upDamageP + _upDamageYSP);
    const engine::Ref<EnemyAI> enemy = target ? target->object->Get<EnemyAI>() : nullptr;
    if (!enemy) return 0;

    const bool b_physical = shot.b_damageWL >= shot.b_damageYS;
    const float ofAll = _upDamageP + GameManager::_allTankDamageUp + GameManager::_frmAutoBattleAtkUp;
    const float bonus = SituationBonus(*enemy) + ofAll + (b_physical ? _upDamageWLP : _upDamageYSP);
    const float more = enemy->b_slowStart ? float(buff_stunAddDmg) : 0;
    const float damage = (more + (b_physical ? shot.b_damageWL : shot.b_damageYS)) * (1 + bonus);

    const float ignored = b_physical ? _pojiaWLP : _pojiaYSP;
    const float defence = enemy->TrueDefen(b_physical) * std::max(0.05f, 1 - ignored);
    const float reduction = b_physical ? enemy->_defenWLPer : enemy->_defenYSPer;
    return std::max(0.f, EnemyAI::GetCutHuJiaDmg(damage, defence) * (1 - reduction));
}

}  // namespace MyGame
