/*
 * Follows a text from its raw string to the screen: tags are taken out and become properties of
 * the glyphs, lines are broken to a width, and an object is fitted to the height that results. The
 * first two cases call the parser and the layout directly. The others build objects under the
 * canvas of UiWorld, where Frame() has to run before a new text, language or typed key is looked
 * for. Language and input focus are static state, which outlives the object that a case works
 * with.
 */
#include "engine/ui/Text.h"

#include "engine/services/Localisation.h"
#include "engine/ui/Groups.h"
#include "engine/ui/InputField.h"
#include "ui_world.h"

using namespace engine;

TEST_CASE("tags change glyphs and are never shown")
{
    // A closing tag with nothing to close vanishes too, <br> becomes a line break, and brackets
    // that form no known tag stay as written. The invisible variation selector behind the heart is
    // dropped as well.
    struct {
        const char* text;
        const char* shown;
    } cases[] = {
        {"a<#FF0000>b<size=85%>c</color></color>", "abc"},
        {"</size></u>a<color=#3ad25d>b", "ab"},
        {"<u>link</u><br>next", "link\nnext"},
        {"HP <50 and >10, <what>", "HP <50 and >10, <what>"},
        {"❤️<size=55>中文</size>", "❤中文"},
    };
    for (const auto& [text, shown] : cases) CHECK(WithoutTags(text) == shown);

    // Glyphs 0 to 3 are a, b, c and d. Only c lies within the size tag and gets 50% of 20, and d
    // follows the closing colour tag, so it falls back to the colour of the text.
    const TextLayout layout = LayOut({.text = "a<#FF0000>b<size=50%>c</color>d", .size = 20}, {500, 100});
    CHECK(layout.glyphs[1].colour == Colour{1, 0, 0, 1});
    CHECK(layout.glyphs[2].size == 10);
    CHECK_FALSE(layout.glyphs[3].b_ownColour);
    // Literal text keeps its tags as glyphs: 3 for the opening tag, 4 for the name and 4 for the
    // closing tag.
    CHECK(LayOut({.text = "<u>Mira</u>", .b_literal = true}, {500, 100}).glyphs.size() == 11);
}

TEST_CASE("lines end between words, and between any two Chinese characters")
{
    // Gives the length of each line in characters, not bytes. The blank at which a line is broken
    // belongs to the line before it, so "one two" gives 4 and 3.
    const auto lines = [](const char* text, float width) {
        const TextLayout layout = LayOut({.text = text, .size = 20}, {width, 100});
        std::vector<int> lengths;
        for (const Line& line : layout.lines) lengths.push_back(int(line.end - line.first));
        return lengths;
    };
    CHECK(lines("one two", 1000) == std::vector{7});
    CHECK(lines("one two", 50) == std::vector{4, 3});
    CHECK(lines("坦克前进", 45) == std::vector{2, 2});
    // Two characters fit, but that would put the comma first, so 克 moves down along with it: 坦,
    // then 克， and then 前进.
    CHECK(lines("坦克，前进", 45) == std::vector{1, 2, 2});  // no comma at the start of a line
    // Line breaks are counted in no line, and two in a row leave an empty line between them.
    CHECK(lines("a\n\nb", 1000) == std::vector{1, 0, 1});
    CHECK(lines("one + 22", 65) == std::vector{4, 4});        // no sign at its end
    CHECK(lines("for 2 s now", 52) == std::vector{4, 4, 3});  // nor a number without its unit
    CHECK(lines("10 roles", 55) == std::vector{3, 5});        // unless there is no other place
    CHECK(lines("111/222", 55) == std::vector{4, 3});
    CHECK(lines("endlessword", 40).size() > 1);
}

TEST_CASE_FIXTURE(UiWorld, "a fitted text has its new height when the frame ends")
{
    Object& object = Object::CreateUI("text", canvas.Get());
    object.SetSize({120, 10});
    Text& text = object.Add<Text>();
    object.Add<SizeFitter>();
    text.text = "short";
    Frame();
    const float oneLine = object.Size().y;
    // Higher than the font size, so the height of 10 set above has been replaced.
    CHECK(oneLine > text.size);
    text.text = "a text that needs several lines";
    Frame();
    CHECK(object.Size().y >= 2 * oneLine);
    CHECK(object.Size().x == 120);
}

TEST_CASE_FIXTURE(UiWorld, "a term follows the language until something else is written")
{
    Localisation::LoadTerms("key,English,Chinese\nL_start,Start,开始\n");
    Localisation::SetLanguage("English");
    Text& text = Object::CreateUI("template", canvas.Get()).Add<Text>();
    text.term = "L_start";
    text.FillIn();
    // Copied after FillIn, so the copy starts out with both the term and its word. Writing over
    // the word must end the tie to the term, and a copy of the changed text must not take it up
    // again.
    Object& changed = text.object->Copy(canvas.Get());
    changed.Get<Text>()->text = "Wave 3";
    Object& copyOfChanged = changed.Copy(canvas.Get());

    Localisation::SetLanguage("Chinese");
    Frame();
    CHECK(text.text == "开始");
    CHECK(changed.Get<Text>()->text == "Wave 3");
    CHECK(copyOfChanged.Get<Text>()->text == "Wave 3");
    // The language is static and would otherwise stay Chinese for the cases that run later.
    Localisation::SetLanguage("English");
}

namespace {
class Censor : public Component {
public:
    void Mask(std::string text)
    {
        // Writes back only when there is something to mask, so a change raised by its own SetText
        // would find nothing and end there.
        if (const size_t at = text.find("bad"); at != text.npos)
            object->Get<InputField>()->SetText(text.replace(at, 3, "***"));
    }
};
}  // namespace

TEST_CASE_FIXTURE(UiWorld, "players write into the field they have tapped")
{
    Object& object = AddImage("name", {0, 0}, {300, 50});
    Text& label = Object::CreateUI("text", &object).Add<Text>();
    InputField& field = object.Add<InputField>();
    field.limit = 8;
    field.changed.Add(object.Add<Censor>(), &Censor::Mask);

    Input::FeedText("lost");
    Frame();
    CHECK(field.GetText() == "");

    Tap({0, 0});
    // Masked, this is ***坦x. Erasing takes the x, left puts the caret before 坦, and 克 goes in
    // there. The mask is as long as the word, so the caret keeps its place.
    Input::FeedText("bad坦x");
    Input::FeedKey(TextKey::erase);
    Input::FeedKey(TextKey::left);
    Input::FeedText("克");
    Frame();
    CHECK(field.GetText() == "***克坦");
    CHECK(label.text == field.GetText());
    // The field holds 5 of its 8 characters and this brings 8 more. None of it may appear, not
    // even the 3 that would fit.
    Input::FeedText("too long");
    Tap({0, 300});
    CHECK(field.GetText() == "***克坦");
    CHECK_FALSE(InputField::Focused());
}

TEST_CASE_FIXTURE(UiWorld, "a field shows the part of a long line that is being written")
{
    Object& object = AddImage("comment", {0, 0}, {300, 50});
    Text& label = Object::CreateUI("text", &object).Add<Text>();
    label.object->SetSize({200, 50});
    label.align = Align::left;
    InputField& field = object.Add<InputField>();
    const std::string line = "The first words are far away from the last ones.";

    Tap({0, 0});
    Input::FeedText(line);
    Frame();
    CHECK(line.ends_with(label.text));
    CHECK(label.PreferredWidth() <= 200);
    // The label must also be well filled: showing just the last word would pass the two checks
    // above.
    CHECK(label.PreferredWidth() > 170);
    Input::FeedKey(TextKey::first);
    Frame();
    CHECK(line.starts_with(label.text));
    // Moves the caret back to the end, so that it is leaving the field that brings the start of
    // the line into view again. No frame runs between Leave and the checks.
    Input::FeedKey(TextKey::last);
    Frame();
    field.Leave();
    CHECK(line.starts_with(label.text));
    CHECK(label.PreferredWidth() <= 200);
    CHECK(field.GetText() == line);
}
