#pragma once
#include <cstdint>

#include "engine/core/Math.h"

namespace MyGame {

// An opaque colour, written as in scene files: 0xFF8637.
constexpr engine::Colour Rgb(uint32_t hex)
{
    return {float(hex >> 16) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, 1};
}

}  // namespace MyGame
