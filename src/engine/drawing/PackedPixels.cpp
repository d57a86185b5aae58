/*
 * Turns the pixels of a texture into compressed bands of rows and back. Packing premultiplies
 * first, then appends each band as a zstd frame of its own, followed by the bands of the halved
 * picture if the texture is large. Unpacking walks the frames in that order and hands over their
 * rows. No table of bands is stored: both directions derive the rows of a band from the width and
 * must agree on it.
 */
#include "engine/drawing/PackedPixels.h"

#include <zstd.h>

#include <algorithm>
#include <climits>

#include "engine/core/Log.h"

namespace engine {

// Each band is compressed by itself. One fits the processor's cache, where unpacking is several times as fast as into
// fresh memory.
constexpr size_t bandSize = 256 << 10;

// A width of 1024 gives 64 rows. The max keeps a width of 0 from dividing by zero.
static int RowsOfBand(int width) { return int(bandSize / 4) / std::max(width, 1); }

// As the graphics driver makes the next mipmap level.
static std::vector<uint8_t> Halved(const std::vector<uint8_t>& pixels, int width)
{
    const size_t row = size_t(width) * 4;
    std::vector<uint8_t> half;
    half.reserve(pixels.size() / 4);
    for (size_t top = 0; top < pixels.size(); top += 2 * row)
        for (size_t left = top; left < top + row; left += 8)
            for (size_t i = left; i < left + 4; ++i)
                half.push_back(uint8_t((pixels[i] + pixels[i + 4] + pixels[i + row] + pixels[i + row + 4] + 2) / 4));
    return half;
}

static void AddBands(std::span<const uint8_t> pixels, int width, std::vector<uint8_t>& to)
{
    const size_t step = size_t(RowsOfBand(width)) * width * 4;
    const std::unique_ptr<ZSTD_CCtx, size_t (*)(ZSTD_CCtx*)> context(ZSTD_createCCtx(), ZSTD_freeCCtx);
    // Higher levels would save a twentieth, and take six times as long.
    ZSTD_CCtx_setParameter(context.get(), ZSTD_c_compressionLevel, 10);
    // A panel unpacks dozens of icons in one frame. With long matches only, a band is a fifth larger and takes two
    // thirds of the time to unpack.
    if (pixels.size() <= step) ZSTD_CCtx_setParameter(context.get(), ZSTD_c_minMatch, 7);

    std::vector<uint8_t> band(ZSTD_compressBound(step));
    // The last band may be shorter. Frames follow one another without a gap, as unpacking finds
    // the next one by the length of the last.
    for (; !pixels.empty(); pixels = pixels.subspan(std::min(step, pixels.size()))) {
        const size_t length =
            ZSTD_compress2(context.get(), band.data(), band.size(), pixels.data(), std::min(step, pixels.size()));
        if (ZSTD_isError(length)) throw Error(std::string("cannot compress pixels: ") + ZSTD_getErrorName(length));
        to.insert(to.end(), band.begin(), band.begin() + ptrdiff_t(length));
    }
}

PackedPixels PackPixels(const Texture& texture)
{
    std::vector<uint8_t> pixels(texture.pixels.size());
    Premultiply(texture.pixels, pixels.data());
    PackedPixels packed;
    AddBands(pixels, texture.width, packed.bytes);

    // More than 131072 pixels, with even sides since Halved takes them two by two: 512 by 512 gets
    // a half, 512 by 256 does not.
    if (pixels.size() > 2 * bandSize && texture.width % 2 == 0 && texture.height % 2 == 0) {
        packed.halfAt = uint32_t(packed.bytes.size());
        AddBands(Halved(pixels, texture.width), texture.width / 2, packed.bytes);
    }
    return packed;
}

bool UnpackPixels(const Texture& texture, Detail detail, const TakeRows& take)
{
    UnpackedSoFar soFar;
    return UnpackPixels(texture, detail, take, soFar, INT_MAX);
}

// True also when mostBands ran out before the last row, so the caller compares soFar.rows with the
// height to see whether it is done.
bool UnpackPixels(const Texture& texture, Detail detail, const TakeRows& take, UnpackedSoFar& soFar, int mostBands)
{
    // Both are shared by all calls: take must be done with the rows when it returns, and must not
    // unpack anything itself.
    static const std::unique_ptr<ZSTD_DCtx, size_t (*)(ZSTD_DCtx*)> context(ZSTD_createDCtx(), ZSTD_freeDCtx);
    static uint8_t band[bandSize];

    const bool b_half = detail == Detail::half;
    const int width = texture.width >> b_half, height = texture.height >> b_half;
    std::span<const uint8_t> left = texture.packed.bytes;
    left = left.subspan(std::min((b_half ? texture.packed.halfAt : 0) + soFar.packedBytes, left.size()));

    for (; soFar.rows < height && mostBands > 0; --mostBands) {
        const int rows = std::min(RowsOfBand(width), height - soFar.rows);
        const size_t length = ZSTD_findFrameCompressedSize(left.data(), left.size());
        if (ZSTD_isError(length)) return false;
        // An error code of zstd is a huge number, so one comparison catches failures and wrong
        // lengths alike.
        if (ZSTD_decompressDCtx(context.get(), band, bandSize, left.data(), length) != size_t(rows) * width * 4)
            return false;
        take(soFar.rows, rows, band);
        left = left.subspan(length);
        soFar.rows += rows;
        soFar.packedBytes += length;
    }
    return true;
}

void Premultiply(std::span<const uint8_t> pixels, uint8_t* to)
{
    // Alpha is read before anything is written, so `to` may be the same memory. 200 at an alpha of
    // 128 becomes 100.
    for (size_t at = 0; at < pixels.size(); at += 4) {
        const int alpha = pixels[at + 3];
        for (size_t i = at; i < at + 3; ++i) to[i] = uint8_t((pixels[i] * alpha + 127) / 255);
        to[at + 3] = uint8_t(alpha);
    }
}

}  // namespace engine
