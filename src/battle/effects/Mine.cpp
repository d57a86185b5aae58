#include "battle/effects/Mine.h"

#include <algorithm>

#include "battle/GameManager.h"
#include "battle/effects/RobotAI.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"
#include "engine/pool/ObjectPool.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

const engine::Class<Mine> Mine::listed =
    engine::Class<Mine>("Mine").Field("skillEffect", &Mine::skillEffect).Field("helpNewGame", &Mine::helpNewGame);

void Mine::OnEnter(engine::Collider& other)
{
    if (GameManager::EnemyInRange(other)) SetOff();
}

void Mine::SetOff()
{
    if (onMine) return;
    onMine = true;
    Delay(0, [this] { MineAwake(); });
}

void Mine::MineAwake()
{
    GameManager& field = *GameManager::gameManager;
    if (!skillEffect.empty()) field.CreatEffect(skillEffect, 3, object->Position(), 1 + _upRange);
    Atk();
    if (robot) {
        robot->Dead();
        return;
    }
    if (tankAI) tankAI->mineCount = std::max(tankAI->mineCount - 1, 0);
    std::erase(field.list_creatMine, object);
    engine::ObjectPool::Named("battlePool")->GiveBack(object);
}

// Robots hurt in nobody's name.
void Mine::Atk()
{
    const engine::Ref<TankAI> attacker = robot ? nullptr : tankAI;
    for (const BodyBox& body : GameManager::GetRangeTarget(*object, 3 * (1 + _upRange), 1)) {
        const engine::Ref<EnemyAI> enemy = body->object->Get<EnemyAI>();
        if (!enemy || enemy->_allhp <= 0) continue;

        float damage = _damage + (helpNewGame ? 0.1f * enemy->_allhp : 0);
        if (enemy->B_debuffDoing()) damage *= 1 + _debuffEnemyUpDmg;
        enemy->SetDamage(damage, attacker, GameManager::typeEnemyDamage_Nor);
        if (_slowPercent < 1) enemy->SetSlow(std::max(_slowPercent, 0.01f), _slowTime, false);
    }
}

void Mine::RestMe()
{
    CancelDelays();
    onMine = false;
    tankAI = nullptr;
    _damage = _debuffEnemyUpDmg = _slowTime = _upRange = 0;
    _slowPercent = 1;
}

}  // namespace MyGame
