#pragma once
#include "engine/core/Math.h"

// The player's screen. It is always 750 canvas units high and 1334 or more wide; a picture that is taller
// than that gets dark bars. Points on the screen are canvas units from its middle, y up, in all of the engine.
namespace engine::Screen {

Vec2 Size();            // canvas units
float PixelsPerUnit();  // 1 on a screen 750 pixels high, and without a window

// Called by whoever opens or resizes the window. By default as without one.
void SetPixels(int width = 1334, int height = 750);

}  // namespace engine::Screen
