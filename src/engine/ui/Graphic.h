#pragma once
#include "engine/core/Component.h"
#include "engine/drawing/UiList.h"

namespace engine {

// What the UI shows: an image, a text. It fills the rectangle of its object.
class Graphic : public Component {
public:
    Colour colour;
    UiLook look = UiLook::normal;  // grey is only a look: a grey button still works
    bool b_touchable = true;       // keeps touches from what lies behind, however faint it is

protected:
    // Adds what is to be seen, in units from the pivot of its rectangle.
    virtual void Draw(std::vector<UiQuad>& quads) const = 0;

    // Whether a field has changed since the last call. (Colour, look and the rectangle are looked after.)
    virtual bool HasChanged() = 0;

private:
    std::vector<UiQuad> quads;  // as last drawn, in canvas units
    uint32_t drawnMove = 0;     // the object's MoveCount() then
    Colour drawnColour;

    friend class Painting;
};

}  // namespace engine
