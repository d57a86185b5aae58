#pragma once
#include "engine/drawing/Frame.h"
#include "engine/drawing/Particles.h"

namespace engine {

// Particles and trails, seen by the frame.
struct Effects {
    static void Advance(float seconds);
    static void Collect(View& view, LayerMask layers);  // the farthest first
};

// The particles' shapes lie side by side in one atlas.
const Texture& ShapeAtlas();
Vec4 AreaOf(ParticleShape shape);  // left, top, right, bottom, 0..1

}  // namespace engine
