#pragma once
#include "engine/core/Component.h"
#include "engine/drawing/UiList.h"

namespace engine {

constexpr std::string_view MemberNames(UiLook) { return "normal, grey, greyBlue"; }

// One piece of a graphic, in units from the pivot of its rectangle.
struct Piece {
    UiQuad quad;
    bool b_ownColour = false;  // takes only the transparency of the graphic's colour
};

// What the UI shows: an image, a text. It fills the rectangle of its object.
class Graphic : public Component {
public:
    Colour colour;
    UiLook look = UiLook::normal;  // grey is only a look: a grey button still works
    bool b_touchable = true;       // keeps touches from what lies behind, however faint it is

protected:
    virtual void Draw(std::vector<Piece>& pieces) const = 0;

    // Whether it has to be drawn anew. The painter itself looks after colour, look and the size.
    virtual bool HasChanged() = 0;

    Vec4 Box() const;  // the rectangle seen from its pivot: left, bottom, right, top

private:
    std::vector<Piece> pieces;  // as last drawn
    Vec2 drawnSize{-1};

    friend class Painting;
};

}  // namespace engine
