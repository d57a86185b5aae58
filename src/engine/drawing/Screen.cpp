/*
 * Converts the window's pixels to canvas units, with the scale at which 750 by 1334 units fit both
 * ways.
 */
#include "engine/drawing/Screen.h"

#include <algorithm>

namespace engine {

constexpr float unitsHigh = 750, leastUnitsWide = 1334;
static Vec2 pixels{leastUnitsWide, unitsHigh};

float Screen::PixelsPerUnit() { return std::min(pixels.y / unitsHigh, pixels.x / leastUnitsWide); }

Vec2 Screen::Size()
{
    const float wide = pixels.x / PixelsPerUnit();
    return {std::max(wide, leastUnitsWide), unitsHigh};
}

// At least one pixel, so that Size never divides by zero.
void Screen::SetPixels(int width, int height) { pixels = {std::max(width, 1), std::max(height, 1)}; }

}  // namespace engine
