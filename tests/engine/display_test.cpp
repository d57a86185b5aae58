#include <doctest/doctest.h>

#include "engine/drawing/Font.h"

using namespace engine;

TEST_CASE("a picture comes back from its PNG file as it was")
{
    Picture picture;
    picture.width = 3;
    picture.height = 2;
    for (int i = 0; i < 24; ++i) picture.pixels.push_back(uint8_t(i * 10));

    const AssetRef<Picture> read = DecodePicture(EncodePng(picture));
    REQUIRE(read);
    CHECK(read->width == 3);
    CHECK(read->pixels == picture.pixels);
    CHECK(!DecodePicture("no picture"));
}

TEST_CASE("letters come from the font that has them, at their true size")
{
    const Font plain;
    Font bold;
    bold.b_bold = true;
    struct {
        char32_t letter;
        bool b_drawn, b_coloured;
    } cases[] = {{'A', true, false}, {' ', false, false}, {U'关', true, false},         {U'한', true, false},
                 {U'⚡', true, true}, {U'▶', true, false}, {U'▶' | asEmoji, true, true}, {0xFE0F, false, false}};
    for (const auto& [letter, b_drawn, b_coloured] : cases) {
        CAPTURE(uint32_t(letter));
        const Glyph& glyph = GlyphOf(plain, 24, letter);
        CHECK((glyph.page != nullptr) == b_drawn);
        CHECK(glyph.b_coloured == b_coloured);
        CHECK((glyph.advance > 0) == (letter != 0xFE0F));
    }

    const Glyph& letter = GlyphOf(plain, 40, 'H');
    CHECK(letter.to.y - letter.from.y == doctest::Approx(0.714 * 40).epsilon(0.05));
    CHECK(GlyphOf(plain, 20, 'H').advance == doctest::Approx(letter.advance / 2).epsilon(0.01));
    CHECK(GlyphOf(bold, 40, 'H').advance > letter.advance);
    CHECK(GlyphOf(plain, 40, 'H', 3).to.y == doctest::Approx(letter.to.y + 3).epsilon(0.05));
    CHECK(Ascent(plain, 40) < LineHeight(plain, 40));
}
