#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Math.h"

namespace engine {

// What the display made of a texture or a mesh. It goes with it; a copy starts without.
struct KeptByDisplay {
    KeptByDisplay() = default;
    KeptByDisplay(const KeptByDisplay&) {}
    KeptByDisplay& operator=(const KeptByDisplay&) { return *this; }
    mutable std::shared_ptr<void> made;
    mutable uint32_t version = 0;  // what it was made from
    bool b_shrinks = true;         // looks good also when drawn much smaller
};

// See PackedPixels.h.
struct PackedPixels {
    std::vector<uint8_t> bytes;
    uint32_t halfAt = 0;  // where those of the half size begin
    bool HasHalf() const { return halfAt > 0; }
};

// Pixels for the display, which uploads them when they are first drawn.
class Texture : public Asset {
public:
    int width = 0;
    int height = 0;
    // Made while the game runs: four bytes each (red, green, blue, alpha, not premultiplied), the top row first.
    std::vector<uint8_t> pixels;
    PackedPixels packed;    // in their place for one from a bundle
    bool b_opaque = false;  // known to hide all that lies behind it
    uint32_t version = 0;   // raise it after changing the pixels
    KeptByDisplay kept;
};

// Reads PNG and JPG files, also downloaded ones; none when the bytes are neither.
AssetRef<Texture> DecodeTexture(std::string_view bytes);
std::string EncodePng(const Texture& texture);

// A part of a texture as the UI shows it.
class Sprite : public Asset {
public:
    AssetRef<Texture> texture;
    Vec4 area{0, 0, 0, 0};  // left, top, width, height in pixels
    Vec2 pivot{0.5f, 0.5f};
    Vec4 border{0, 0, 0, 0};    // left, top, right, bottom: what keeps its size when the sprite is stretched
    Vec4 overhang{0, 0, 0, 0};  // the same sides: shadow and lip, drawn around the rectangle that shows it
    float pixelsPerUnit = 1;    // textures of the kit are drawn at twice their size in canvas units
    bool b_opaque = false;      // hides all that lies behind it
};

// The whole texture as a sprite.
AssetRef<Sprite> SpriteOf(AssetRef<Texture> texture);

}  // namespace engine
