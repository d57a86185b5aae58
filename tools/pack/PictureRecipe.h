#pragma once
#include <functional>
#include <pugixml.hpp>
#include <string>

#include "engine/drawing/Texture.h"

namespace packer {

// A picture is written down as the shapes it consists of, from back to front. Sizes are in canvas units and
// positions count from its middle, y up; it is drawn with twice as many pixels.
//
//     <picture name="button" size="96 64" border="18" overhang="12 6 12 18">
//         <box corner="14" fill="#ffd35e #ffa41f" line="#fff0b8 2" lip="#b5640c 6" shadow="#00000060 6 8"/>
//         <letter text="★" size="30" at="0 4" fill="#3a2100"/>
//     </picture>
//
// `border` is what keeps its size when the picture is stretched; colours change only in between. `overhang` (left, top,
// right, bottom) is room for shadow and lip around the size; it lies outside of the rectangle that shows the picture.
//
// Shapes
//     box      size (the whole picture when left out), corner
//     circle   radius
//     polygon  corners="x y, x y, ...", corner
//     star     radius, inner, points
//     way      points="x y, x y, ...", width: a line with round ends
//     letter   text, size, bold, outline: a letter, a word or an emoji of at most 64
//     patches  count, size, seed: irregular spots all over the picture
//     portrait size, turn, tilt, zoom, sun, outline (colour and width): the object inside,
//              <use object="models/gunner"/>, as the game draws it
//     shapes   several that other pictures use too: <use shapes="thing" of="coin"/>
//
// What all of them take
//     at, turn (degrees), alpha
//     fill     one colour, or several from top to bottom; with middle="true" from the middle outwards
//     line     colour and width, inside the edge
//     lip      colour and depth, below
//     shadow   colour, softness, how far below
//     strewn   with seed: repeats a small shape all over the picture, about that far apart
using Report = std::function<void(pugi::xml_node element, const std::string& text)>;

struct DrawnPicture {
    engine::Texture pixels;
    engine::Sprite shape;  // area, border and overhang; its picture is left out
};
DrawnPicture DrawPicture(pugi::xml_node recipe, const Report& report);

}  // namespace packer
