// Robots and mines that a role sends against the enemies.
#include <algorithm>

#include "battle/GameManager.h"
#include "battle/effects/Mine.h"
#include "engine/core/Routine.h"
#include "engine/physics/Physics.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// ---- robots

void TankAI::Call_Sunmon_Robot(float damage, int _robotType) { StartRoutine(Call_Sunmon_RobotIE(damage, _robotType)); }

engine::Routine TankAI::Call_Sunmon_RobotIE(float damage, int _robotType)
{
    for (int i = 0; i < buff_robotCount; ++i) {
        // The first robot comes at once and each further one 1.2 seconds later, so three take 2.4
        // seconds. The count is read again each time round, so a change during the wait still
        // matters.
        if (i > 0) co_await engine::Seconds(1.2f);
        if (_robotType == 0) GameManager::CreatSkeleton(damage, 1 + _talentBuff_KeXueHGY, *this);
        if (_robotType == 1) GameManager::CreatRobotRocket(damage, 1 + _talentBuff_KeXueHGY, *this);
    }
}

// ---- mines

// Those boxes beside the enemies' way that it can reach.
BodyBoxes TankAI::GroundBoxes() const
{
    static const engine::Name ground = "NpcGround";
    BodyBoxes groundBoxList;
    if (!b_serchGound) return groundBoxList;
    // A role with a short range still reaches 10. The distance test below goes by the position of
    // the box's object, which must lie closer than this.
    const float reach = std::max(_radiusSave, 10.f);
    for (const auto& body : engine::Physics::InSphere(object->Position(), reach))
        if (body->object->tag == ground && glm::distance(body->object->Position(), object->Position()) < reach)
            if (const BodyBox box = body->Get<engine::BoxCollider>()) groundBoxList.push_back(box);
    return groundBoxList;
}

void TankAI::Call_Buff_BushMine(float _damagePer, int _addCount)
{
    // _addCount means extra mines: 0 lays one and 2 lays up to three. The limit is asked before
    // each, as every mine laid raises mineCount.
    for (int i = 0; i <= _addCount && !IAmMineRoleAndCountMax(); ++i) {
        const engine::Ref<Mine> mine = GameManager::gameManager->SetMine("Skill_Mine", *this);
        if (!mine) return;
        mine->tankAI = *this;
        // A talent of 0.2, _zhuDamage 100 and _damagePer 0.5 give 1.2 * 100 * 0.5 = 60.
        mine->_damage = (1 + _talentBuff_KeXueHGY) * _zhuDamage * _damagePer;
        mine->_debuffEnemyUpDmg = _talentBuff_ruodianBaoPo;
        mine->_slowPercent = mine->_slowTime = 0.5f;
        mine->helpNewGame = true;
        ++mineCount;
    }
}

}  // namespace MyGame
