#pragma once
#include <cstddef>

// A crowd of enemies does not fit into the processor's near cache, and then every pointer that is followed is waited
// for. So the loops over all of them ask for what comes later: one link of the chain for each of the next entries.
namespace engine {

constexpr std::size_t cacheLine = 64;

// Any address will do, also null.
inline void Prefetch(const void* memory, std::size_t bytes = 1)
{
    for (std::size_t at = 0; memory && at < bytes; at += cacheLine)
        __builtin_prefetch(static_cast<const char*>(memory) + at);
}

}  // namespace engine
