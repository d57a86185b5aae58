#pragma once
#include "engine/drawing/Particles.h"
#include "engine/drawing/Trail.h"

namespace engine {

// Moves all particles and trails on, once a frame.
struct Effects {
    static void Advance(float seconds);
};

}  // namespace engine
