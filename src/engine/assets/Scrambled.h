#pragma once
#include <memory>
#include <string>

#include "engine/assets/Bundle.h"

namespace engine {

// A bundle that lies scrambled on disk, read as a whole. None when there is nothing to read or it is no bundle.
std::shared_ptr<Bundle> OpenScrambled(const std::string& path);

}  // namespace engine
