#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/TextLayout.h"

namespace engine {

// What both kinds of text have in common. How it is written stands in TextLayout.h: text, size, align ...
class Label : public Graphic, public Writing, public Sized {
public:
    Label() { b_touchable = false; }

    // Names a text in the player's language. It is filled in when the label is switched on and when the
    // language changes, as long as nobody has written anything else.
    std::string term;
    std::string filledIn;  // by the term

    // What copies of this label will show one day. Their glyphs are made in quiet frames, and the first sight of a page
    // does not wait for dozens of them.
    std::vector<std::string> later;

    float PreferredHeight() const { return Lay().size.y; }  // of all lines at the present width
    float PreferredWidth() const;                           // of the longest line without wrapping
    Vec2 PreferredSize() const override { return {PreferredWidth(), PreferredHeight()}; }

    void FillIn();  // by the term

    Vec2 PenBefore(int character) const;  // on the base line, seen from the pivot

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
    void Draw(std::vector<Piece>& pieces) const override;
    bool HasChanged() override;

    const TextLayout& Lay() const;
    mutable TextLayout layout;
    mutable Writing laid;  // what the layout was made for
    mutable Vec2 laidRoom{-1};
    mutable int lays = 0;
    mutable float unbrokenWidth = -1;  // of `laid`; negative until it is asked for
    int drawnLays = 0;
    int drawnGlyphs = 0;  // their generation
};

class Text : public Label {
    static const Class<Text> listed;
};

// Draws like a Text, but `Get<Text>()` and `GetBelow<Text>()` pass it over.
class FontText : public Label {
    static const Class<FontText> listed;
};

void FillInTerms();  // of all labels, once the language has changed

// A text over everything else, for this frame only.
struct Note {
    std::string text;
    float size = 18;
    Colour colour;
    Vec4 area{0, 0, 1000, 1000};  // left, top, width, height, from the upper left of the screen
};
void ShowNote(Note note);
std::vector<Note> ShownNotes();  // in this frame

}  // namespace engine
