/*
 * Turns the touch of an enemy into damage. A penetrating charge hurts the toucher at once; any
 * other only sets onMine, and MineAwake, run each frame, shows the blast, lets Atk hit everyone in
 * reach and then retires the charge. RobotAI may also set onMine itself. RestMe must run before a
 * charge is used again.
 */
#include "battle/effects/Mine.h"

#include <algorithm>

#include "battle/GameManager.h"
#include "battle/effects/RobotAI.h"
#include "content/BattlePool.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

const engine::Class<Mine> Mine::listed =
    engine::Class<Mine>("Mine").Field("skillEffect", &Mine::skillEffect).Field("helpNewGame", &Mine::helpNewGame);

void Mine::OnEnter(engine::Collider& other)
{
    if (!GameManager::EnemyInRange(other)) return;
    if (b_penetrate)
        Penetrate(other);
    else
        onMine = true;
}

void Mine::Penetrate(engine::Collider& body)
{
    const engine::Ref<engine::Collider> met = body;
    if (std::ranges::find(list_penetrateOverEnmys, met) != list_penetrateOverEnmys.end()) return;
    list_penetrateOverEnmys.push_back(met);

    EnemyAI& enemy = *body.Get<EnemyAI>();
    enemy.SetDamage(EnemyAI::GetCutHuJiaDmg(_damage, enemy._defenWL + enemy._addDefenWL), nullptr,
                    GameManager::typeEnemyDamage_Nor);
}

void Mine::MineAwake()
{
    // The mark is cleared as it is read, so one touch gives one blast.
    if (!std::exchange(onMine, false)) return;

    GameManager& field = *GameManager::gameManager;
    const float blastSize = robotGameObj ? _upRange : 1 + _upRange;  // that of a laid mine is 0
    if (!skillEffect.empty()) field.CreatEffect(skillEffect, 3, object->Position(), blastSize);
    Atk();
    // A carried charge goes back with its robot, so it is neither returned by itself nor taken off
    // the field's or the role's count.
    if (robotGameObj) {
        robotGameObj->Dead();
        return;
    }
    if (tankAI) tankAI->mineCount = std::max(tankAI->mineCount - 1, 0);
    field.MinusMineToDic(object);
    BattlePool()->GiveBack(object);
}

// Robots hurt in nobody's name.
void Mine::Atk()
{
    const engine::Ref<TankAI> attacker = robotGameObj ? nullptr : tankAI;
    // With _upRange 0.5 the reach is 4.5 units.
    const BodyBoxes reached = GameManager::GetRangeTarget(*object, 3 * (1 + _upRange), UnitSide::enemies);
    if (_slowPercent <= 0) _slowPercent = 0.01f;  // 0 would stun

    for (const BodyBox& body : reached) {
        const engine::Ref<EnemyAI> enemy = EnemyOf(body);
        if (!enemy || enemy->_allhp <= 0) continue;

        // For 1000 hit points, _damage 50 and _upDamageP 0.2 this is (100 + 50) * 1.2 = 180; a
        // _debuffEnemyUpDmg of 0.5 makes it 270 for an enemy that suffers from something.
        float damage = helpNewGame ? (0.1f * enemy->_allhp + _damage) * (1 + _upDamageP) : _damage;
        if (_debuffEnemyUpDmg > 0 && enemy->B_debuffDoing()) damage *= 1 + _debuffEnemyUpDmg;
        if (b_isUserSkill)
            enemy->SetDamageFrmUserSkill(damage, int(reached.size()));
        else
            enemy->SetDamage(damage, attacker, GameManager::typeEnemyDamage_Nor);
        // A factor of 1 means no slowing.
        if (_slowPercent < 1) enemy->SetSlow(_slowPercent, _slowTime, false);
    }
}

// robotGameObj stays, because the robot sets it just once, when it is created.
void Mine::RestMe()
{
    onMine = b_penetrate = false;
    tankAI = nullptr;
    _damage = _upDamageP = _debuffEnemyUpDmg = _slowTime = _upRange = 0;
    _slowPercent = 1;
    list_penetrateOverEnmys.clear();
}

}  // namespace MyGame
