#pragma once
#include "engine/drawing/Texture.h"

namespace engine {

class Object;

struct PortraitLook {
    int width = 256;
    int height = 256;
    float turn = 35;  // degrees the model looks past the viewer
    float tilt = 24;  // degrees one looks down on it
    float zoom = 1;   // above 1 it fills the texture with its upper part only
    float sun = 1;    // how high the sun stands; a lower one lights the front
};

// The meshes of an object tree, also of a template, as large as the texture allows. What is around them is
// clear. Opens a display without a window when none is open; without a graphics driver the texture has no pixels.
Texture DrawPortrait(const Object& model, const PortraitLook& look = {});

}  // namespace engine
