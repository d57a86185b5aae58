/*
 * Draws every number from one shared 64-bit Mersenne Twister, so each draw or reseed changes what
 * all later callers get.
 */
#include "engine/core/Random.h"

#include <random>

namespace engine {

static std::mt19937_64 source(1);

void SeedRandom(uint64_t seed) { source.seed(seed); }

int RandomInt(int from, int below)
{
    if (below <= from) return from;
    // The span is taken in 64 bits: -2000000000 to 2000000000 would overflow an int.
    return int(from + int64_t(source() % uint64_t(int64_t(below) - from)));
}

float RandomFloat(float from, float to)
{
    constexpr uint32_t steps = (1u << 24) - 1;  // what a float tells apart
    return from + (to - from) * (float(source() & steps) / steps);
}

}  // namespace engine
