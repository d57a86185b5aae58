/*
 * Reads the file whole, runs `Scramble` over its bytes in place and moves them into the bundle,
 * without a second copy.
 */
#include "engine/assets/Scrambled.h"

#include <filesystem>
#include <fstream>

namespace engine {

std::shared_ptr<Bundle> OpenScrambled(const std::string& path)
{
    // With an error code `file_size` does not throw.
    std::error_code missing;
    const auto size = std::filesystem::file_size(path, missing);
    if (missing) return nullptr;

    std::vector<uint8_t> bytes(size);
    std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(bytes.data()), std::streamsize(size));
    Scramble(bytes.data(), bytes.size());
    return Bundle::FromBytes(std::move(bytes));
}

}  // namespace engine
