#pragma once
#include <vector>

#include "engine/drawing/Texture.h"

namespace engine {

enum class UiLook : uint8_t { normal, grey, greyBlue };

// One four-cornered piece of the UI.
struct UiQuad {
    Vec2 corners[4];  // canvas units from the middle of the screen, y up: lower left, lower right, upper right, upper
                      // left
    Vec2 uvs[4];      // in the texture, 0..1 from its top left
    Colour colour;
    const Texture* texture = nullptr;  // null: plain colour
    UiLook look = UiLook::normal;
    int clip = -1;          // index into `clips`, -1 for none
    bool b_bright = false;  // adds its light to what lies behind
    bool b_opaque = false;  // its texture hides what lies behind
};

// What the UI shows in one frame, from back to front. The UI room fills it, the display draws it in
// batches and knows no widgets.
struct UiList {
    std::vector<UiQuad> quads;
    std::vector<Vec4> clips;  // left, bottom, right, top in canvas units
    void Clear()
    {
        quads.clear();
        clips.clear();
    }
};

}  // namespace engine
