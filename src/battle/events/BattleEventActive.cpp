#include "battle/events/BattleEventActive.h"

#include "battle/field/GetWaypointManager.h"
#include "data/Layers.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"

namespace MyGame {

const engine::Class<BattleEventActive> BattleEventActive::listed =
    engine::Class<BattleEventActive>("BattleEventActive")
        .Field("IAmReverse", &BattleEventActive::IAmReverse)
        .Field("IAmNewGame", &BattleEventActive::IAmNewGame)
        .Field("ShowObj", &BattleEventActive::ShowObj)
        .Optional("ShowTweenObj", &BattleEventActive::ShowTweenObj);

void BattleEventActive::OnStarted()
{
    ShowObj->SetActive(false);
    if (ShowTweenObj) ShowTweenObj->SetEnabled(false);
    StartRoutine(AwaitDirectionIE());
}

engine::Routine BattleEventActive::AwaitDirectionIE()
{
    co_await engine::Until([] { return GetWaypointManager::me->_isReverseID != 0; });
    canActive = IAmReverse == (GetWaypointManager::me->_isReverseID < 0);
}

void BattleEventActive::OnEnter(engine::Collider& other)
{
    if (!IAmNewGame || isDoing || other.b_trigger || other.object->layer != engine::Layers::Enemy) return;
    isDoing = true;
    ShowObj->SetActive(true);
    if (ShowTweenObj) ShowTweenObj->SetEnabled(true);
}

}  // namespace MyGame
