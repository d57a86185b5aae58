#pragma once
#include <cstdint>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"

namespace engine {

// Pixels, four bytes each (red, green, blue, alpha, not multiplied), the top row first.
class Picture : public Asset {
public:
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;
    uint32_t version = 0;  // raise it after changing the pixels
};

// A part of a picture as the UI shows it.
class Sprite : public Asset {
public:
    AssetRef<Picture> picture;
    Vec4 area{0, 0, 0, 0};  // left, top, width, height in pixels
    Vec2 pivot{0.5f, 0.5f};
    Vec4 border{0, 0, 0, 0};  // left, top, right, bottom: what keeps its size when the sprite is stretched
    float pixelsPerUnit = 1;  // pictures of the kit are drawn at twice their size in canvas units
};

// The whole picture as a sprite.
AssetRef<Sprite> SpriteOf(AssetRef<Picture> picture);

}  // namespace engine
