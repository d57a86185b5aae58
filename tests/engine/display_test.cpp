#include <doctest/doctest.h>

#include <pugixml.hpp>

#include "engine/drawing/Figure.h"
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

TEST_CASE("the faces of figures look outwards, and upwards on the ground")
{
    const auto read = [](const std::string& body) {
        pugi::xml_document document;
        document.load_string(("<figure>" + body + "</figure>").c_str());
        return ReadFigure(document.document_element(),
                          [](pugi::xml_node, const std::string& mistake) { FAIL_CHECK(mistake); });
    };
    for (const char* body : {"<box size='1 2 3'/>", "<box size='1 2 3' bevel='0.1' turn='10 20 30'/>", "<ball/>",
                             "<cylinder top='1' bottom='0.5' sides='6'/>", "<cylinder top='0' bottom='1'/>"}) {
        CAPTURE(body);
        for (const MeshPoint& point : read(body)->points) CHECK(glm::dot(point.normal, point.place) > 0);
    }
    for (const char* body : {"<disc/>", "<polygon corners='0 0, 0 1, 1 0'/>", "<polygon corners='0 0, 1 0, 0 1'/>",
                             "<road way='0 0, 5 0, 5 5, -2 5'/>"}) {
        CAPTURE(body);
        const AssetRef<Mesh> mesh = read(body);
        CHECK(mesh->points.size() >= 3);
        for (const MeshPoint& point : mesh->points) CHECK(point.normal.y == doctest::Approx(1));
    }
    CHECK(read("<box size='2 2 2' at='0 5 0' colour='#ff0000'/>")->GetBounds().middle.y == doctest::Approx(5));
}
