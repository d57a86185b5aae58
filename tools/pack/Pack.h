#pragma once
#include <string>
#include <vector>

#include "engine/assets/SceneReader.h"

namespace packer {

struct Outcome {
    std::vector<engine::Mistake> mistakes;
    int written = 0;  // bundles that had changed
};

// Turns the sources in one folder into the bundles in another, and checks all of them. Bundles whose
// sources have not changed stay as they are.
Outcome Pack(const std::string& from, const std::string& to);

}  // namespace packer
