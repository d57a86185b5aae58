#pragma once
#include <span>
#include <string>

#include "engine/drawing/Texture.h"

// The pixels of a texture from a bundle: premultiplied, and compressed to about a twentieth. They stay so in memory,
// and are unpacked only for the moment in which the texture is made.
namespace engine {

std::string PackPixels(std::span<const uint8_t> pixels);

// For the main thread. `to` takes four bytes a pixel. Threads share a large texture; all of it is there on return.
// False when the packed bytes are damaged.
bool UnpackPixels(const Texture& texture, uint8_t* to);

// So that clear pixels lend no colour to their neighbours.
void Premultiply(std::span<const uint8_t> pixels, uint8_t* to);

}  // namespace engine
