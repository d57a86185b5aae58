#pragma once
#include <cstdint>
#include <fstream>
#include <string>

namespace MyGame {

// A scrambled file that reads as what it holds, in parts of any size. Open it either to read or to write.
class JStream : public std::istream {
public:
    explicit JStream(const std::string& path, std::ios::openmode mode = std::ios::in);

    // How many bytes came, less than asked for only at the end.
    size_t Read(uint8_t* array, size_t offset, size_t count);

    // Leaves the caller's bytes scrambled.
    void Write(uint8_t* array, size_t offset, size_t count);

private:
    struct Buffer : std::streambuf {
        std::filebuf file;
        char part[4096];
        int_type underflow() override;
    };
    Buffer buffer;
};

}  // namespace MyGame
