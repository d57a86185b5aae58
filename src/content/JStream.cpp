/*
 * Passes a file's bytes through engine::Scramble on their way in or out: reading refills a
 * 4096-byte part and unscrambles it there, writing sends the caller's array straight to the file.
 */
#include "content/JStream.h"

#include "engine/assets/Bundle.h"

namespace MyGame {

JStream::JStream(const std::string& path, std::ios::openmode mode) : std::istream(nullptr)
{
    // The base is built before the buffer member, so it starts with null; attaching the buffer
    // also clears the badbit this left.
    rdbuf(&buffer);
    if (!buffer.file.open(path, mode | std::ios::binary)) setstate(failbit);
}

size_t JStream::Read(uint8_t* array, size_t offset, size_t count)
{
    return size_t(buffer.sgetn(reinterpret_cast<char*>(array + offset), std::streamsize(count)));
}

void JStream::Write(uint8_t* array, size_t offset, size_t count)
{
    engine::Scramble(array + offset, count);
    const auto written = buffer.file.sputn(reinterpret_cast<char*>(array + offset), std::streamsize(count));
    if (written != std::streamsize(count)) setstate(badbit);
}

JStream::Buffer::int_type JStream::Buffer::underflow()
{
    const std::streamsize count = file.sgetn(part, sizeof part);
    if (count <= 0) return traits_type::eof();
    engine::Scramble(reinterpret_cast<uint8_t*>(part), size_t(count));
    setg(part, part, part + count);
    return traits_type::to_int_type(*part);
}

}  // namespace MyGame
