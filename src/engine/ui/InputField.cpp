/*
 * Lets players write into one field at a time and shows the part of the line around the cursor.
 * While a field has the focus, its OnFrame takes the typed texts and keys; both edit through
 * SetText, which applies the limit, refreshes the label and reports the change. ShowText then
 * joins the text with what is being composed, and ShowPart picks the characters that fit. The
 * cursor counts bytes of the text, while everything about the look counts characters.
 */
#include "engine/ui/InputField.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

namespace engine {

const Class<InputField> InputField::listed = Class<InputField>("InputField")
                                                 .Optional("label", &InputField::label)
                                                 .Optional("hint", &InputField::hint)
                                                 .Field("text", &InputField::text)
                                                 .Field("limit", &InputField::limit)
                                                 .Field("secret", &InputField::b_secret)
                                                 .Optional("changed", &InputField::changed)
                                                 .Optional("ended", &InputField::ended);

// Shared by all fields, so that one at most has the focus.
static Ref<InputField> focused;

void InputField::OnCreated()
{
    if (!label) label = object->GetBelow<Label>(true);
    if (label) label->b_literal = true;
    ShowText();
}

void InputField::SetText(std::string newText)
{
    // Cut before comparing: a text that differs only beyond the limit changes nothing and calls
    // nothing.
    if (limit > 0) newText = First16(newText, limit);
    if (newText == text) return;
    text = std::move(newText);
    cursor = std::min(cursor, text.size());
    ShowText();
    changed.Call(text);
}

// ---- writing

Ref<InputField> InputField::Focused() { return focused; }

void InputField::Focus()
{
    if (focused == Ref(*this)) return;
    // The old field reports its end before this one takes over.
    if (focused) focused->Leave();
    focused = *this;
    cursor = text.size();
}

void InputField::Leave()
{
    // Makes it harmless to call for a field without the focus, as switching off does.
    if (focused != Ref(*this)) return;
    // Cleared first, so that ShowText hides the cursor and a listener of `ended` that calls Leave
    // again does nothing.
    focused = nullptr;
    ShowText();
    ended.Call(text);
}

void InputField::OnPointer(const PointerEvent&) { Focus(); }

void InputField::OnFrame()
{
    if (focused != Ref(*this)) return;
    for (const Input::Typed& typed : Input::TypedNow()) typed.text.empty() ? PressKey(typed.key) : Type(typed.text);

    // Without a new press the field itself stands in and passes the check below. A press on
    // nothing gives null and ends the writing.
    const Ref<Object> touched = Input::IsPressed() ? Pointer::TopAt(Input::Position()) : Ref<Object>(*object);
    if (!touched || !touched->IsBelow(*object)) Leave();
    ShowText();
}

void InputField::Type(const std::string& typed)
{
    std::string longer = text;
    longer.insert(cursor, typed);
    // Drops line breaks, tabs and other control bytes. The cast keeps the bytes of UTF-8
    // characters, which would be negative where char is signed.
    std::erase_if(longer, [](char byte) { return uint8_t(byte) < ' '; });
    // Refused as a whole; SetText would cut the end of the line instead of what was typed.
    if (limit > 0 && Length16(longer) > limit) return;
    // Counts what was really added, in bytes: "é" moves it by 2, though it takes one unit of the
    // limit. This must come before SetText replaces the text.
    cursor += longer.size() - text.size();
    SetText(longer);
}

// The start of the character before this position, or the end of the one after it.
static size_t Before(const std::string& text, size_t at)
{
    // Continuation bytes of UTF-8 look like 10xxxxxx. In "aé" the step back from 3 passes byte 2
    // and stops at 1.
    while (at > 0 && (text[--at] & 0xC0) == 0x80) {}
    return at;
}
static size_t After(const std::string& text, size_t at)
{
    std::string_view rest = std::string_view(text).substr(at);
    TakeCharacter(rest);
    return text.size() - rest.size();
}

void InputField::PressKey(TextKey key)
{
    const size_t before = Before(text, cursor), after = After(text, cursor);
    switch (key) {
        case TextKey::left:
            cursor = before;
            break;
        case TextKey::right:
            cursor = after;
            break;
        case TextKey::first:
            cursor = 0;
            break;
        case TextKey::last:
            cursor = text.size();
            break;
        case TextKey::erase: {
            // The cursor moves first, since SetText already draws it. At the start both ends are 0
            // and nothing changes.
            const size_t end = std::exchange(cursor, before);
            SetText(text.substr(0, before) + text.substr(end));
            break;
        }
        case TextKey::eraseNext:
            SetText(text.substr(0, cursor) + text.substr(after));
            break;
        case TextKey::enter:
        case TextKey::leave:
            Leave();
            break;
    }
}

// ---- the look

constexpr float cursorWidth = 2;

static std::string Dots(std::string_view text)
{
    // One dot for each character, so a cursor counted in the plain text fits the dots too.
    std::string dots;
    while (TakeCharacter(text)) dots += "•";
    return dots;
}

static int CountCharacters(std::string_view text)
{
    int count = 0;
    while (TakeCharacter(text)) ++count;
    return count;
}

static std::string Characters(std::string_view text, int first, int end)
{
    const auto skip = [&](int count) {
        while (count-- > 0) TakeCharacter(text);
        return text.data();
    };
    // Each call of skip shortens the same view, so the start has to be taken before the end.
    const char* start = skip(first);
    return {start, skip(end - first)};
}

void InputField::ShowPart(const std::string& line, int cursorAt)
{
    // Measured on a copy with the whole line, for the label itself holds only the shown part.
    Writing whole = *label;
    whole.text = line;
    whole.b_wrap = false;
    const TextLayout layout = LayOut(whole, {});
    const int count = CountCharacters(line);
    const float room = label->object->Size().x - cursorWidth;
    const auto fits = [&](int from, int to) {
        return PenAt(layout, whole, {}, size_t(to)).x - PenAt(layout, whole, {}, size_t(from)).x <= room;
    };

    // The start is kept between calls and moves only when it must: right until the cursor fits,
    // then back left while the whole rest fits. With room for 5 equal characters and the cursor at
    // the end of 8, it becomes 3; after erasing down to 6 it goes back to 1.
    firstShown = std::min(firstShown, cursorAt);
    while (firstShown < cursorAt && !fits(firstShown, cursorAt)) ++firstShown;
    while (firstShown > 0 && fits(firstShown - 1, count)) --firstShown;
    int end = count;
    while (end > cursorAt && !fits(firstShown, end)) --end;
    label->text = Characters(line, firstShown, end);
}

void InputField::ShowText()
{
    if (!label) return;
    const bool b_focused = focused == Ref(*this);
    // Composed text is shown at the cursor but is not yet part of `text`.
    const std::string written = text.substr(0, cursor) + (b_focused ? Input::Composing() : "");
    const std::string shown = written + text.substr(cursor);
    // Without the focus, 0 brings the view back to the start of the line.
    const int cursorAt = b_focused ? CountCharacters(written) : 0;
    ShowPart(b_secret ? Dots(shown) : shown, cursorAt);
    if (hint) hint->object->SetActive(shown.empty());

    if (b_focused && !mark) {
        mark = Object::CreateUI("Cursor", label->object.Get());
        // Otherwise the cursor could be what a tap hits.
        mark->Add<Image>().b_touchable = false;
    }
    if (!mark) return;
    // Visible for the first 0.6 of each second.
    mark->SetActive(b_focused && std::fmod(RealTime(), 1.0) < 0.6);
    mark->Get<Image>()->colour = label->colour;
    mark->SetSize({cursorWidth, label->size * 1.1f});
    // The label starts at firstShown, so the position is counted from there.
    const Vec2 pen = label->PenBefore(cursorAt - firstShown);
    mark->SetLocalPosition({pen.x + 1, pen.y + label->size * 0.35f, 0});
}

}  // namespace engine
