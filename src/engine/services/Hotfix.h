#pragma once
#include <iosfwd>

// Would run a code patch inside the game. This build reads the patch and runs nothing of it.
namespace engine::Hotfix {

// Hand over only bytes whose signature was checked. Once for each login.
void Load(std::istream& patch, bool b_checkCompatible);

}  // namespace engine::Hotfix
