#pragma once
#include <string>

#include "engine/drawing/Font.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {

enum class Align : uint8_t { topLeft, top, topRight, left, middle, right, bottomLeft, bottom, bottomRight };

// What both kinds of text have in common. Tags: <color=#RRGGBB>, <#RRGGBB>, </color>, <size=85%>,
// <size=55>, </size>, <u>, </u>, <br>. An open tag runs to the end, a stray closing one vanishes.
class Label : public Graphic, public Sized {
public:
    Label() { b_touchable = false; }

    std::string text;
    std::string term;  // shown in the player's language instead, while not empty

    AssetRef<Font> font;  // none: the usual one
    float size = 24;
    Align align = Align::middle;
    bool b_wrap = true;      // onto further lines where the rectangle ends
    bool b_shrink = false;   // smaller letters where the text would not fit
    bool b_literal = false;  // shows tags as they are: for what players wrote
    float lineSpacing = 1;   // share of the font's line height
    float outline = 0;       // width of the dark rim, for texts over the field
    float shadow = 0;        // how far the soft shadow lies below

    const std::string& Shown() const;  // the text, or its term's in the present language
    float PreferredHeight() const;     // of all lines at the present width
    float PreferredWidth() const;      // of the longest line without wrapping
    Vec2 PreferredSize() const override { return {PreferredWidth(), PreferredHeight()}; }

private:
    void Draw(std::vector<UiQuad>& quads) const override;
    bool HasChanged() override;
};

class Text : public Label {};
class FontText : public Label {};  // sought apart from plain texts

// Without the tags, as a player reads it.
std::string WithoutTags(std::string_view text);

// A line of text over everything else, for this frame only. The area counts from the upper left.
struct Note {
    std::string text;
    float size = 18;
    Colour colour;
    Vec4 area{0, 0, 1000, 1000};  // left, top, width, height
};
void ShowNote(Note note);

}  // namespace engine
