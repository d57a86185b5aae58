#pragma once
#include "engine/core/Object.h"

// The game's layers, beside the engine's own.
namespace engine::Layers {

constexpr uint8_t MapCube = 8, Authoring = 9, Tank = 12, Enemy = 13, Area = 14, Cannon = 15, LobbyModels = 20;

}  // namespace engine::Layers
