#pragma once
#include <string>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/drawing/Font.h"
#include "engine/ui/Graphic.h"

namespace engine {

NAMED_ENUM(Align, topLeft, top, topRight, left, middle, right, bottomLeft, bottom, bottomRight);

// What is written, and how. Tags: <color=#RRGGBB>, <#RRGGBB>, </color>, <size=85%>, <size=55>, </size>,
// <u>, </u>, <br>. An open tag runs to the end, a stray closing one vanishes.
struct Writing {
    std::string text;
    AssetRef<Font> font;  // none: the usual one
    bool b_bold = false;  // of the usual font
    float size = 24;
    Align align = Align::middle;
    bool b_wrap = true;      // onto further lines where the rectangle ends
    bool b_shrink = false;   // smaller glyphs where the text would not fit
    bool b_literal = false;  // shows tags as they are: for what players wrote
    float lineSpacing = 1;   // share of the font's line height
    float outline = 0;       // width of the dark outline, for texts over the field
    float shadow = 0;        // how far the soft shadow lies below

    bool operator==(const Writing&) const = default;
};

// Without the tags, as a player reads it.
std::string WithoutTags(std::string_view text);

// ---- a text whose glyphs have found their positions

struct LaidGlyph {
    char32_t character;
    float size;
    Colour colour;
    bool b_ownColour = false;
    bool b_underlined = false;
    float x = 0;  // of the pen, from the start of its line
};

struct Line {
    size_t first, end;  // of its glyphs
    float width = 0;    // without the blanks at its end
    float height = 0;
    float ascent = 0;  // from its top to the base line
};

struct TextLayout {
    std::vector<LaidGlyph> glyphs;
    std::vector<Line> lines;
    Vec2 size{0};
};

// Lines end at the room's width if the writing wraps.
TextLayout LayOut(const Writing& writing, Vec2 room);

// `box` is left, bottom, right, top.
void AddGlyphs(const TextLayout& layout, const Writing& writing, const Vec4& box, std::vector<Piece>& pieces);

// Where the pen stands before a glyph, on the base line.
Vec2 PenAt(const TextLayout& layout, const Writing& writing, const Vec4& box, size_t glyph);

}  // namespace engine
