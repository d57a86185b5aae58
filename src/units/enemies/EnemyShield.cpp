#include "units/enemies/EnemyShield.h"

#include "battle/GameManager.h"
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
    static const engine::Name bulletTag("Bullet");
    if (collider.object->tag != bulletTag || !myEnmeyAI || myEnmeyAI->b_iAmDead || myEnmeyAI->b_iAmHide) return;
    const engine::Ref<BulletAI> shot = collider.Get<BulletAI>();
    if (!shot || shot->b_frmEnemy || shot->tankPlace != Place::Table) return;

    GameManager::gameManager->CreatEffect("EF_hit_enemyShield", 1, shot->object->Position(), 1);
    shot->StopMoveAndDestory();
}

}  // namespace MyGame
