/*
 * Fills labels in from their terms and keeps their layouts. Sizes, pen positions, drawing and the
 * check for changes all go through Lay(), which lays out again only when the writing or the room
 * differs from last time.
 */
#include "engine/ui/Text.h"

#include "engine/drawing/ActiveList.h"
#include "engine/services/Localisation.h"
#include "engine/ui/GraphicClass.h"

namespace engine {

template <class T>
static Class<T> LabelClass(std::string name)
{
    return GraphicClass<T>(std::move(name))
        .Field("text", &T::text)
        .Field("term", &T::term)
        .Field("filledIn", &T::filledIn)
        .Optional("font", &T::font)
        .Field("bold", &T::b_bold)
        .Field("size", &T::size)
        .Field("align", &T::align)
        .Field("wrap", &T::b_wrap)
        .Field("shrink", &T::b_shrink)
        .Field("literal", &T::b_literal)
        .Field("lineSpacing", &T::lineSpacing)
        .Field("outline", &T::outline)
        .Field("shadow", &T::shadow);
}
const Class<Text> Text::listed = LabelClass<Text>("Text");
const Class<FontText> FontText::listed = LabelClass<FontText>("FontText");

void Label::OnSwitchedOn()
{
    ActiveList<Label>::Add(*this);
    FillIn();
}

void Label::OnSwitchedOff() { ActiveList<Label>::Remove(*this); }

void Label::FillIn()
{
    // A text that differs from the last one filled in was written by someone else and stays. A
    // term that is not found shows itself.
    if (term.empty() || text != filledIn) return;
    const std::string* found = Localisation::Find(term);
    text = filledIn = found ? *found : term;
}

void FillInTerms()
{
    static int version = 0;
    if (std::exchange(version, Localisation::Version()) == Localisation::Version()) return;
    for (Label* label : ActiveList<Label>::all) label->FillIn();
}

float Label::PreferredWidth() const
{
    // Has to come first, as a new layout resets unbrokenWidth to -1.
    Lay();
    if (unbrokenWidth >= 0) return unbrokenWidth;

    Writing unbroken = *this;
    unbroken.b_wrap = unbroken.b_shrink = false;
    return unbrokenWidth = LayOut(unbroken, {}).size.x;
}

Vec2 Label::PenBefore(int character) const { return PenAt(Lay(), *this, Box(), size_t(character)); }

const TextLayout& Label::Lay() const
{
    const Vec2 room = object->Size();
    if (laidRoom != room || laid != *this) {
        laid = *this;
        laidRoom = room;
        unbrokenWidth = -1;
        layout = LayOut(laid, room);
        ++lays;
    }
    return layout;
}

bool Label::HasChanged()
{
    Lay();
    const int glyphs = GlyphGeneration();
    // A single | because both exchanges must run: with || a change of layout and glyphs together
    // would be reported twice.
    return (std::exchange(drawnLays, lays) != lays) | (std::exchange(drawnGlyphs, glyphs) != glyphs);
}

void Label::Draw(std::vector<Piece>& pieces) const { AddGlyphs(Lay(), *this, Box(), pieces); }

}  // namespace engine
