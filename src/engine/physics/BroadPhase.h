#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

// The quick look at who is near whom. Its file is compiled for speed: it sees every pair in every step.
namespace engine {

// A point and two balls around it: the shape lies inside the outer one and fills the inner one.
struct Ball {
    float x = 0, y = 0, z = 0;
    float outer = 0, inner = 0;
};

// So many are looked at in one go. Lists are filled up to a whole number of bunches.
constexpr std::size_t bunch = 16;
constexpr std::size_t WholeBunches(std::size_t count) { return (count + bunch - 1) / bunch * bunch; }

// One array per coordinate, which processors like best.
struct Balls {
    std::vector<float> x, y, z, outer, inner;

    void Resize(std::size_t size);
    void Set(std::size_t slot, const Ball& ball);
    void Remove(std::size_t slot);  // near to nobody from now on
    Ball At(std::size_t slot) const { return {x[slot], y[slot], z[slot], outer[slot], inner[slot]}; }
};

enum Proximity : uint8_t { apart, unsure, touching };  // unsure: only the exact shapes tell

// Fills whole bunches.
void LookAround(const Ball& ball, const Balls& others, std::size_t count, uint8_t* answers);

}  // namespace engine
