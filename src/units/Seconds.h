#pragma once
#include "battle/GameManager.h"
#include "engine/core/Clock.h"

namespace MyGame {

// The real seconds that one physics step of a battle takes.
constexpr float realStep = float(engine::stepLength) * GameManager::realPerGame;

}  // namespace MyGame
