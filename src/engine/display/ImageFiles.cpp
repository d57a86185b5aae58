/*
 * Turns the bytes of image files into RGBA textures, and textures into PNG bytes, by way of SDL
 * surfaces. A surface is freed by its unique_ptr on each way out. Failure shows in the result:
 * decoding gives null, and encoding gives an empty string if no surface can be made.
 */
#include <SDL_image.h>

#include <cstring>
#include <memory>

#include "engine/display/Sdl.h"
#include "engine/drawing/Texture.h"

namespace engine {

namespace {

struct ImageLibrary : LateLibrary {
    ImageLibrary() : LateLibrary("libSDL2_image-2.0.so.0") {}
    LATE_FUNCTION(IMG_Load_RW);
    LATE_FUNCTION(IMG_SavePNG_RW);
};

}  // namespace

static const ImageLibrary& SdlImage()
{
    // Made at the first call, so a program that handles no images never gets here.
    static const ImageLibrary library;
    return library;
}

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

AssetRef<Texture> DecodeTexture(std::string_view bytes)
{
    SDL_RWops* file = Sdl().SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    // The 1 lets the loader close `file`, even when it fails. The stream reads `bytes` in place,
    // so they must last until here.
    const Surface loaded(file ? SdlImage().IMG_Load_RW(file, 1) : nullptr, Sdl().SDL_FreeSurface);
    if (!loaded) return nullptr;
    // Whatever the file held, this gives four bytes a pixel in the order red, green, blue, alpha
    // on any processor.
    const Surface rgba(Sdl().SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0), Sdl().SDL_FreeSurface);
    if (!rgba) return nullptr;

    auto texture = std::make_shared<Texture>();
    texture->width = rgba->w;
    texture->height = rgba->h;
    texture->pixels.resize(size_t(rgba->w) * rgba->h * 4);
    // SDL may pad its rows, so each is copied alone: 3 pixels with a pitch of 16 give 12 bytes.
    for (int y = 0; y < rgba->h; ++y)
        std::memcpy(&texture->pixels[size_t(y) * rgba->w * 4],
                    static_cast<const char*>(rgba->pixels) + size_t(y) * rgba->pitch, size_t(rgba->w) * 4);
    return texture;
}

// Grows with what SDL writes into it.
static SDL_RWops* WriterInto(std::string& bytes)
{
    // The stream holds only a pointer, so `bytes` has to outlive it. Closing frees the stream and
    // leaves the string.
    SDL_RWops* file = Sdl().SDL_AllocRW();
    file->hidden.unknown.data1 = &bytes;
    file->size = [](SDL_RWops*) { return Sint64(-1); };
    file->seek = [](SDL_RWops*, Sint64, int) { return Sint64(-1); };
    file->read = [](SDL_RWops*, void*, size_t, size_t) { return size_t(0); };
    file->write = [](SDL_RWops* self, const void* data, size_t size, size_t count) {
        static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
        // Counts items, not bytes; fewer than asked for would mean an error.
        return count;
    };
    file->close = [](SDL_RWops* self) {
        Sdl().SDL_FreeRW(self);
        return 0;
    };
    return file;
}

std::string EncodePng(const Texture& texture)
{
    std::string bytes;
    // The surface borrows these pixels without a copy, and saving only reads them. Freeing it
    // leaves them with the texture.
    auto* pixels = const_cast<uint8_t*>(texture.pixels.data());
    const Surface surface(Sdl().SDL_CreateRGBSurfaceWithFormatFrom(pixels, texture.width, texture.height, 32,
                                                                   texture.width * 4, SDL_PIXELFORMAT_RGBA32),
                          Sdl().SDL_FreeSurface);
    if (surface) SdlImage().IMG_SavePNG_RW(surface.get(), WriterInto(bytes), 1);
    return bytes;
}

}  // namespace engine
