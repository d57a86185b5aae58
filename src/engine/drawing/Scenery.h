#pragma once
#include "engine/core/Class.h"

namespace engine {

// Light and air of a place. The sun shines along the object's forward direction. Of several that are on, the
// one switched on last counts; without any, these defaults.
class Scenery : public Component {
public:
    Colour sun{1.0f, 0.94f, 0.82f};
    float sunStrength = 2.1f;
    Colour skyLight{0.75f, 0.87f, 1.0f};     // on what faces up
    Colour groundLight{0.55f, 0.6f, 0.42f};  // on what faces down
    float skyStrength = 0.9f;
    float shadow = 1;  // 0 for none

    Colour skyTop{0.53f, 0.74f, 0.93f};  // behind everything
    Colour skyEdge{0.75f, 0.86f, 0.95f};
    Colour fog{0.7f, 0.84f, 0.95f};
    float fogFrom = 1000;  // units from the camera: none before, all of it at fogTo
    float fogTo = 2000;

    static const Scenery* Present();  // null: defaults

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
};

}  // namespace engine
