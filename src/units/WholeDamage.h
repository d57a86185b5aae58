#pragma once
#include <algorithm>

namespace MyGame {

// Damage as it is counted and shown. A blow that is meant to kill anything may be more than an int holds.
inline int WholeDamage(float damage) { return int(std::clamp(damage, -2e9f, 2e9f)); }

}  // namespace MyGame
