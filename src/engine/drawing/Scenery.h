#pragma once
#include "engine/core/Class.h"

namespace engine {

// Light and air of a scene.
struct Light {
    Vec3 sunFrom{-0.55f, 1, -0.35f};  // the direction in which the sun stands
    Colour sun{1.0f, 0.93f, 0.8f};
    float sunStrength = 0.78f;
    Colour skyLight{0.72f, 0.84f, 1.0f};      // on what faces up
    Colour groundLight{0.52f, 0.55f, 0.42f};  // on what faces down
    float skyStrength = 0.52f;
    float ground = 0;        // the height at which things stand
    float shadow = 1;        // 0 for none
    float shadowReach = 45;  // units from the camera within which things throw one

    Colour skyTop{0.56f, 0.75f, 0.93f};  // behind everything
    Colour skyEdge{0.76f, 0.87f, 0.95f};
    float fogFrom = 1000;  // units from the camera; at fogTo things have vanished in the sky's colour
    float fogTo = 2000;
};

// Of several that are on, the one switched on last counts; without any, the defaults.
class Scenery : public Component, public Light {
public:
    static const Light& Present();

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;

    static const Class<Scenery> listed;
};

}  // namespace engine
