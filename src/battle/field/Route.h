#pragma once
#include <vector>

#include "engine/core/Ref.h"

namespace MyGame {

using Route = std::vector<engine::Ref<engine::Object>>;  // the points that an enemy walks, first to last

}  // namespace MyGame
