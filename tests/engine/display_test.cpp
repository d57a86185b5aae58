#include <doctest/doctest.h>

#include "engine/drawing/Picture.h"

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
