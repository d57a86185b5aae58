#pragma once
#include <cstdint>
#include <vector>

#include "engine/assets/Bundle.h"

namespace MyGame::EncryptSys {

// In place, with the key that the packer uses. Doing it twice gives back the first bytes.
inline void decrypt(std::vector<uint8_t>& bytes) { engine::Scramble(bytes.data(), bytes.size()); }

}  // namespace MyGame::EncryptSys
