#pragma once
#include <string_view>

#include "engine/audio/Sound.h"

namespace engine {

// The sound that a recipe describes; README.md says how to write one. A mistake in it raises an error
// that names the line. The same recipe gives the same sound.
AssetRef<Sound> Synthesise(std::string_view recipe);

}  // namespace engine
