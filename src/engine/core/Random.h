#pragma once
#include <cstdint>

// The game's one source of chance: the same seed gives the same game. (Secrets have their own source.)
namespace engine {

void SeedRandom(uint64_t seed);
int RandomInt(int from, int below);       // `below` itself never comes; `from` when the range is empty
float RandomFloat(float from, float to);  // both ends may come

}  // namespace engine
