#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A show on the map, such as a bridge that comes down. The first enemy in its trigger starts it, once.
class BattleEventActive : public engine::Component {
public:
    bool canActive = false;  // enemies walk the way round that it was made for; the show does not mind

private:
    bool IAmReverse = false;
    bool IAmNewGame = false;                     // without this it never starts
    ObjectRef ShowObj;                           // appears
    engine::Ref<engine::Animator> ShowTweenObj;  // plays
    bool isDoing = false;

    void OnStarted() override;
    void OnEnter(engine::Collider& other) override;
    engine::Routine AwaitDirectionIE();

    static const engine::Class<BattleEventActive> listed;
};

}  // namespace MyGame
