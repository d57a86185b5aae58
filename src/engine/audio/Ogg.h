#pragma once
#include <span>
#include <string>

#include "engine/audio/Sound.h"

namespace engine {

// The samples as an Ogg Vorbis file of the same length, so that a loop stays without a seam.
std::string EncodeOgg(const Sound& sound);

// The samples of such a file, as far as it is sound. Any thread may call it.
std::vector<int16_t> DecodeOgg(std::span<const uint8_t> file);

}  // namespace engine
