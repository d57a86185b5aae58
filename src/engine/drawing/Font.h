#pragma once
#include "engine/drawing/Texture.h"

namespace engine {

// Names an installed font and its face; it is no copy of the font.
class Font : public Asset {
public:
    std::string family = "Noto Sans";
    bool b_bold = false;
};

// Where the font files lie. Set it before the first text is laid out.
void SetFontFolder(std::string folder);

// One glyph. Positions are in canvas units from the pen on the base line, y up.
struct Glyph {
    float advance = 0;
    Vec2 from{0}, to{0};            // lower left and upper right corner of its quad
    const Texture* page = nullptr;  // null for a blank
    Vec4 area{0};                   // left, top, right, bottom in the page, 0..1
    bool b_coloured = false;        // an emoji brings its own colours
};

// Added to a character that U+FE0F follows: it comes from the emoji where they have it.
constexpr char32_t asEmoji = 1 << 24;

// Works without a window. `outline` is its width, 0 for none.
// Characters the font lacks come from the fonts for Chinese, Korean and emoji.
const Glyph& GlyphOf(const Font& font, float size, char32_t character, float outline = 0);
// A change of the screen's scale drops all glyphs and their atlases. This number is another one then.
int GlyphGeneration();

float AdvanceOf(const Font& font, float size, char32_t character);  // that of its glyph, without drawing one
float LineHeight(const Font& font, float size);
float Ascent(const Font& font, float size);  // from the top of the line to the base line

}  // namespace engine
