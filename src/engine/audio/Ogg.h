#pragma once
#include <string>

#include "engine/audio/Sound.h"

namespace engine {

// The samples as an Ogg Vorbis file of the same length, so that a loop stays without a seam.
std::string EncodeOgg(const Sound& sound);

}  // namespace engine
