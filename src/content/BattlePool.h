#pragma once
#include "engine/pool/ObjectPool.h"

namespace MyGame {

// Enemies, their bars, effects and floating numbers come out of this. None in a scene without a battle.
inline engine::Ref<engine::ObjectPool> BattlePool() { return engine::ObjectPool::Named("battlePool"); }

}  // namespace MyGame
