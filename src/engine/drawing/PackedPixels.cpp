#include "engine/drawing/PackedPixels.h"

#include <zstd.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "engine/core/Log.h"

namespace engine {

// Each band of so many bytes is compressed by itself, so that any thread can unpack it.
constexpr size_t bandSize = 256 << 10;

void Premultiply(std::span<const uint8_t> pixels, uint8_t* to)
{
    for (size_t at = 0; at < pixels.size(); at += 4) {
        const int alpha = pixels[at + 3];
        for (size_t i = at; i < at + 3; ++i) to[i] = uint8_t((pixels[i] * alpha + 127) / 255);
        to[at + 3] = uint8_t(alpha);
    }
}

std::string PackPixels(std::span<const uint8_t> pixels)
{
    constexpr int level = 6;
    std::string packed;
    std::vector<uint8_t> band(bandSize), compressed(ZSTD_compressBound(bandSize));
    for (size_t at = 0; at < pixels.size(); at += bandSize) {
        const size_t size = std::min(bandSize, pixels.size() - at);
        Premultiply(pixels.subspan(at, size), band.data());
        const size_t length = ZSTD_compress(compressed.data(), compressed.size(), band.data(), size, level);
        if (ZSTD_isError(length)) throw Error(std::string("cannot compress pixels: ") + ZSTD_getErrorName(length));
        packed.append(reinterpret_cast<const char*>(compressed.data()), length);
    }
    return packed;
}

namespace {

struct Decompressor {
    std::unique_ptr<ZSTD_DCtx, size_t (*)(ZSTD_DCtx*)> context{ZSTD_createDCtx(), ZSTD_freeDCtx};
};

}  // namespace

// None when the bytes are damaged.
static std::vector<std::span<const uint8_t>> BandsOf(std::span<const uint8_t> packed)
{
    std::vector<std::span<const uint8_t>> bands;
    while (!packed.empty()) {
        const size_t length = ZSTD_findFrameCompressedSize(packed.data(), packed.size());
        if (ZSTD_isError(length)) return {};
        bands.push_back(packed.first(length));
        packed = packed.subspan(length);
    }
    return bands;
}

bool UnpackPixels(const Texture& texture, uint8_t* to)
{
    const size_t total = size_t(texture.width) * texture.height * 4;
    const auto bands = BandsOf(texture.packed);
    if (bands.size() != (total + bandSize - 1) / bandSize) return false;

    std::atomic<size_t> next = 0;
    std::atomic<bool> b_sound = true;
    const auto work = [&](Decompressor& decompressor) {
        for (size_t band; (band = next++) < bands.size();) {
            const size_t at = band * bandSize, size = std::min(bandSize, total - at);
            if (ZSTD_decompressDCtx(decompressor.context.get(), to + at, size, bands[band].data(),
                                    bands[band].size()) != size)
                b_sound = false;
        }
    };

    // This thread works too, and so never waits for a loader that a busy machine is slow to start.
    constexpr size_t bandsWorthAThread = 3, mostLoaders = 3;
    static const size_t otherCores = std::max(std::thread::hardware_concurrency(), 1u) - 1;
    std::vector<std::jthread> loaders(std::min({bands.size() / bandsWorthAThread, mostLoaders, otherCores}));
    static Decompressor own, ofLoaders[mostLoaders];  // making one costs more than a band
    for (size_t i = 0; i < loaders.size(); ++i) loaders[i] = std::jthread(work, std::ref(ofLoaders[i]));
    work(own);
    loaders.clear();
    return b_sound;
}

}  // namespace engine
