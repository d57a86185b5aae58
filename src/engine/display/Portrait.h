#pragma once
#include "engine/drawing/Picture.h"

namespace engine {

class Object;

struct PortraitLook {
    int width = 256;
    int height = 256;
    float turn = 35;  // degrees the figure looks past the viewer
    float tilt = 24;  // degrees one looks down on it
    float zoom = 1;   // above 1 it fills the picture with its upper part only
    float sun = 1;    // how high the sun stands; a lower one lights the front
};

// The meshes of an object tree, also of a template, as large as the picture allows. What is around them is
// clear. Opens a display without a window when none is open; without a graphics driver the picture has no pixels.
Picture DrawPortrait(const Object& figure, const PortraitLook& look = {});

}  // namespace engine
