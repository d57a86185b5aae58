#pragma once
#include <functional>
#include <span>

#include "engine/drawing/Texture.h"

// The pixels of a texture from a bundle: premultiplied, and compressed to about a twentieth. They stay so in memory,
// and are unpacked only for the moment of the upload.
//
// A large texture is packed at half its size, too. Whatever is drawn that small or smaller never samples the first
// mipmap level, and so costs a quarter of the time and memory.
namespace engine {

enum class Detail { half, full };

PackedPixels PackPixels(const Texture& texture);

// Hands over a band of rows at a time, four bytes a pixel, from the top. False when the packed bytes are damaged.
using TakeRows = std::function<void(int top, int rows, const uint8_t* pixels)>;
bool UnpackPixels(const Texture& texture, Detail detail, const TakeRows& take);

// The same in several steps, each with at most that many bands of a quarter of a megabyte.
struct UnpackedSoFar {
    int rows = 0;
    size_t packedBytes = 0;
};
bool UnpackPixels(const Texture& texture, Detail detail, const TakeRows& take, UnpackedSoFar& soFar, int mostBands);

// So that clear pixels lend no colour to their neighbours.
void Premultiply(std::span<const uint8_t> pixels, uint8_t* to);

}  // namespace engine
