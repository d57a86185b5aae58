// Which textures the graphics card holds, and in how much detail.
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/display/Graphics.h"

namespace engine::Graphics {

static int64_t drawnFrames = 0;

namespace {

// Of a texture from a bundle. It can be unpacked again, and so may be dropped when room is short.
struct Unpacked : GpuTexture {
    Unpacked() { all.push_back(this); }
    ~Unpacked() override { std::erase(all, this); }

    Detail detail = Detail::half;
    int64_t lastDrawn = 0;
    static inline std::vector<Unpacked*>& all = *new std::vector<Unpacked*>;  // statics hold textures, too
};

}  // namespace

static void SetBytes(GpuTexture& onGpu, size_t bytes)
{
    textureBytes -= onGpu.bytes;
    textureBytes += onGpu.bytes = bytes;
}

// ---- textures from bundles

// Those go first that were drawn longest ago. What is on the screen stays, however much it is.
static void MakeRoom(size_t bytes)
{
    while (textureBytes + bytes > textureBudget) {
        Unpacked* oldest = nullptr;
        for (Unpacked* one : Unpacked::all)
            if (one->bytes > 0 && (!oldest || one->lastDrawn < oldest->lastDrawn)) oldest = one;
        if (!oldest || oldest->lastDrawn >= drawnFrames - 1) return;

        SetBytes(*oldest, 0);
        if (oldest->session != session) continue;
        glDeleteTextures(1, &oldest->id);
        glGenTextures(1, &oldest->id);
    }
}

static void UploadPacked(const Texture& texture, Unpacked& onGpu)
{
    const bool b_half = onGpu.detail == Detail::half;
    const int width = texture.width >> b_half, height = texture.height >> b_half;
    const size_t withMipmaps = size_t(width) * height * 4 * 4 / 3;
    SetBytes(onGpu, 0);
    MakeRoom(withMipmaps);
    SetBytes(onGpu, withMipmaps);

    BindTexture(0, onGpu.id);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    const bool b_sound = UnpackPixels(texture, onGpu.detail, [&](int top, int rows, const uint8_t* pixels) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, width, rows, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    });
    if (!b_sound) LogError("the texture " + texture.assetName + " is damaged");
    glGenerateMipmap(GL_TEXTURE_2D);
    SetSmooth(GL_LINEAR_MIPMAP_LINEAR);
}

template <class Made>
static Made& OnGpu(const Texture& texture)
{
    const auto* known = static_cast<GpuTexture*>(texture.kept.made.get());
    if (!known || known->session != session) texture.kept.made = std::shared_ptr<GpuTexture>(std::make_shared<Made>());
    return *static_cast<Made*>(static_cast<GpuTexture*>(texture.kept.made.get()));
}

static GLuint IdOfPacked(const Texture& texture, Detail detail)
{
    if (!texture.packed.HasHalf()) detail = Detail::full;
    Unpacked& onGpu = OnGpu<Unpacked>(texture);
    onGpu.lastDrawn = drawnFrames;
    if (onGpu.bytes == 0 || onGpu.detail < detail) {
        onGpu.detail = detail;
        UploadPacked(texture, onGpu);
    }
    return onGpu.id;
}

// ---- textures that were made while the game runs

static bool IsWhite(const Texture& texture) { return dynamic_cast<const WhiteTexture*>(&texture); }

// Into the texture that is bound. A glyph atlas has only the rows that are in use.
static void Send(const Texture& texture, int left, int top, bool b_white)
{
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    constexpr size_t bandSize = 32 << 10;
    static std::vector<uint8_t> band;
    const size_t row = size_t(texture.width) * 4;
    band.resize(std::max(bandSize, row));
    for (std::span<const uint8_t> rest = texture.pixels; rest.size() >= row;) {
        const int rows = int(std::min(band.size(), rest.size()) / row);
        if (b_white)
            for (size_t i = 0; i < rows * row / 4; ++i) band[i] = rest[i * 4 + 3];
        else
            Premultiply(rest.first(rows * row), band.data());
        glTexSubImage2D(GL_TEXTURE_2D, 0, left, top, texture.width, rows, b_white ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE,
                        band.data());
        rest = rest.subspan(rows * row);
        top += rows;
    }
}

static GLuint IdOfPlain(const Texture& texture)
{
    GpuTexture& onGpu = OnGpu<GpuTexture>(texture);
    if (onGpu.bytes > 0 && texture.kept.version == texture.version) return onGpu.id;
    texture.kept.version = texture.version;

    const bool b_white = IsWhite(texture);
    BindTexture(0, onGpu.id);
    glTexImage2D(GL_TEXTURE_2D, 0, b_white ? GL_R8 : GL_RGBA8, texture.width, texture.height, 0,
                 b_white ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    if (b_white)  // premultiplied, its colours are as strong as its alpha
        for (const GLenum part : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
    Send(texture, 0, 0, b_white);
    if (texture.kept.b_shrinks) glGenerateMipmap(GL_TEXTURE_2D);
    SetSmooth(texture.kept.b_shrinks ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);

    const size_t bytes = size_t(texture.width) * texture.height * (b_white ? 1 : 4);
    SetBytes(onGpu, texture.kept.b_shrinks ? bytes * 4 / 3 : bytes);
    return onGpu.id;
}

bool IsUploaded(const Texture& texture)
{
    const auto* onGpu = static_cast<const GpuTexture*>(texture.kept.made.get());
    return onGpu && onGpu->session == session && texture.kept.version == texture.version;
}

void UpdatePart(const Texture& uploaded, const Texture& part, int left, int top)
{
    BindTexture(0, IdOf(&uploaded));
    Send(part, left, top, IsWhite(uploaded));
}

// ---- either

GLuint IdOf(const Texture* texture, Detail detail)
{
    static const Texture white = [] {
        Texture made;
        made.width = made.height = 1;
        made.pixels.assign(4, 255);
        return made;
    }();
    if (!texture) texture = &white;
    if (!texture->packed.bytes.empty()) return IdOfPacked(*texture, detail);
    if (!texture->pixels.empty()) return IdOfPlain(*texture);

    const auto* drawnInto = static_cast<const GpuTexture*>(texture->kept.made.get());
    return drawnInto && drawnInto->session == session ? drawnInto->id : IdOf(nullptr);
}

void BeginFrame()
{
    ++drawnFrames;
    count = {};
    MakeRoom(0);
}

}  // namespace engine::Graphics
