#pragma once
#include <string>

namespace MyGame {

// The store that this build is made for, as the packed content says: "google" or another.
struct PlatformManager {
    std::string platformName;
};

std::string PlatformName();

}  // namespace MyGame
