/*
 * Ends shots that fly into a shield. OnStarted looks for the bearer among the parents if none was
 * set, and OnEnter acts only while that enemy is in battle. BulletInRange then picks the shots to
 * stop, and DesroryBullest shows a hit where the shot is and ends it.
 */
#include "units/enemies/EnemyShield.h"

#include "battle/GameManager.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"
#include "units/enemies/EnemyAI.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

const engine::Class<EnemyShield> EnemyShield::listed =
    engine::Class<EnemyShield>("EnemyShield").Optional("myEnmeyAI", &EnemyShield::myEnmeyAI);

void EnemyShield::OnStarted()
{
    for (ObjectRef above = object->Parent(); above && !myEnmeyAI; above = above->Parent())
        myEnmeyAI = above->Get<EnemyAI>();
}

void EnemyShield::OnEnter(engine::Collider& collider)
{
    if (!myEnmeyAI || !myEnmeyAI->IsInBattle()) return;
    if (BulletInRange(collider)) DesroryBullest(collider);
}

bool EnemyShield::BulletInRange(const engine::Collider& collider)
{
    static const engine::Name TagBullet("Bullet");
    if (collider.object->tag != TagBullet) return false;
    const engine::Ref<BulletAI> shot = collider.Get<BulletAI>();
    return shot && !shot->b_frmEnemy && shot->tankPlace == Place::Table;
}

// Needs a collider that BulletInRange has accepted, as its BulletAI is used without a check.
void EnemyShield::DesroryBullest(const engine::Collider& collider)
{
    GameManager::gameManager->CreatEffect("EF_hit_enemyShield", 1, collider.object->Position(), 1);
    collider.Get<BulletAI>()->StopMoveAndDestory();
}

}  // namespace MyGame
