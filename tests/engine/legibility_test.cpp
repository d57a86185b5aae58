/*
 * Checks how flaws in readable text are found and how the screen is put into words. Each row of a
 * table spoils a fresh Signboard in one way, lays it out with Frame and compares the flaws
 * reported. OfLayout needs no display, whereas OfContrast measures a drawn picture, so the display
 * must be open around its cases. Localisation terms are shared, so the case that loads them
 * empties them again.
 */
#include "engine/drive/Legibility.h"

#include "engine/display/Display.h"
#include "engine/drawing/Screen.h"
#include "engine/drive/Reading.h"
#include "engine/services/Localisation.h"
#include "engine/ui/Text.h"
#include "ui_world.h"

using namespace engine;

namespace {

// A white plate with a black text that reads well, until a case spoils it.
struct Signboard : UiWorld {
    // Declared before the text, since members are made in this order and the text is created below
    // the plate.
    Object& plate = AddImage("plate", {0, 0}, {400, 200});
    Text& text = Object::CreateUI("words", &plate).Add<Text>();

    Signboard()
    {
        text.object->SetRect({.sizeDelta = {200, 32}});
        text.text = "Thirty waves";
        text.size = 22;
        text.colour = {0, 0, 0, 1};
    }
};

struct Spoiling {
    const char* flaw;  // empty: none
    // A plain function pointer takes only lambdas without captures, so a row can change nothing
    // but the board it is given.
    void (*spoil)(Signboard&);
};

void CheckFlaws(std::vector<Legibility::Flaw> (*measure)(), std::initializer_list<Spoiling> cases)
{
    int row = 0;
    for (const auto& [flaw, spoil] : cases) {
        CAPTURE(row++);
        Signboard board;
        spoil(board);
        board.Frame();
        std::string found;
        // The flaws are joined without a separator, so a row expects either exactly one flaw or,
        // with an empty string, none.
        for (const Legibility::Flaw& each : measure()) found += each.what;
        CHECK(found == flaw);
    }
}

}  // namespace

TEST_CASE("a text is measured as it is drawn")
{
    // Size is measured after scaling: 22 * 0.9 = 19.8. The tag SmallMark lifts that limit, and a
    // single smaller letter, 50% of 22 = 11, is enough for a flaw. A placeholder left in brackets
    // counts as a key, just like an unknown term.
    CheckFlaws(Legibility::OfLayout,
               {
                   {"", [](Signboard&) {}},
                   {"size 19.8 < 22", [](Signboard& b) { b.plate.SetLocalScale(Vec3(0.9f)); }},
                   {"", [](Signboard& b) { b.plate.SetLocalScale(Vec3(0.9f)), b.plate.tag = "SmallMark"; }},
                   {"size 11 < 22", [](Signboard& b) { b.text.text += "<size=50%>!"; }},
                   {"size 16 < 22",
                    [](Signboard& b) {
                        // The low box makes the text shrink to 16 to fit, and this size is judged,
                        // not the 22 that was set.
                        b.text.b_shrink = true, b.text.object->SetSize({400, 18});
                    }},
                   {"height 59.9 > 32", [](Signboard& b) { b.text.text += " and thirty more"; }},
                   {"a word is broken at width 50",
                    [](Signboard& b) {
                        b.text.object->SetSize({50, 200});
                    }},
                   {"a key in place of its text", [](Signboard& b) { b.text.text = "L_ui_nothing"; }},
                   {"a key in place of its text", [](Signboard& b) { b.text.text = "Win [f1]"; }},
               });
}

TEST_CASE("what a screen says is what nothing covers, a line for each thing")
{
    const std::string terms = "key,English\nL_waves,Waves\n";
    Localisation::LoadTerms(terms);
    Signboard board;
    board.text.text = "Thirty\n<#ff0000>waves";
    Text& fixed = Object::CreateUI("fixed", &board.plate).Add<Text>();
    fixed.term = "L_waves";
    fixed.FillIn();
    Object::CreateUI("alone", board.canvas.Get()).Add<Text>().text = "Stage 2";
    board.Frame();
    // Texts below one plate share a line, divided by bars, with line breaks turned into spaces and
    // colour tags dropped. A text directly on the canvas gets its own line.
    CHECK(ReadScreen(false) == std::vector<std::string>{"Thirty waves | Waves", "Stage 2"});
    board.plate.Get<Image>()->look = UiLook::grey;
    CHECK(ReadScreen(false)[0] == "<grey> | Thirty waves | Waves");
    // With true, only the text that was filled from a term remains; those set directly are left
    // out.
    CHECK(ReadScreen(true) == std::vector<std::string>{"Waves"});

    Image& veil = *board.AddImage("veil", {0, 0}, Screen::Size()).Get<Image>();
    veil.colour = {0, 0, 0, 0.3f};
    CHECK(ReadScreen(false).size() == 2);
    // The veil is added last and covers the whole screen. At 0.3 one still reads through it, at
    // 0.9 nothing counts as visible.
    veil.colour.a = 0.9f;
    CHECK(ReadScreen(false).empty());
    Localisation::LoadTerms("");
}

TEST_CASE("contrast is taken from the picture, where a player is meant to read")
{
    // Static, so that the lambdas can use it without a capture. On white, 0.6 has a luminance of
    // about 0.319, which gives 1.05 / 0.369 = 2.8. The tag #999999 is the same grey, as 0x99 / 255
    // = 0.6.
    static constexpr Colour grey{0.6f, 0.6f, 0.6f, 1};
    REQUIRE(Display::Open({.b_window = false}));
    // An outline can save a text that does not stand out by itself. Texts on a disabled button or
    // under a dense veil are not judged, as no one is meant to read them.
    CheckFlaws([] { return Legibility::OfContrast(Display::Picture()); },
               {
                   {"", [](Signboard&) {}},
                   {"contrast 2.8 < 4.5", [](Signboard& b) { b.text.colour = grey; }},
                   {"contrast 2.8 < 4.5", [](Signboard& b) { b.text.text = "Thirty <#999999>waves"; }},
                   {"contrast 2.8 < 4.5", [](Signboard& b) { b.text.colour = grey, b.text.text = "三十波敌人"; }},
                   {"contrast 1 < 4.5", [](Signboard& b) { b.text.colour = {}; }},
                   {"", [](Signboard& b) { b.text.colour = {}, b.text.outline = 2; }},
                   {"", [](Signboard& b) { b.text.colour = grey, b.plate.Add<Button>().SetEnabled(false); }},
                   {"",
                    [](Signboard& b) {
                        b.AddImage("veil", {0, 0}, {400, 200}).Get<Image>()->colour = {0, 0, 0, 0.8f};
                    }},
               });
    Display::Close();
}
