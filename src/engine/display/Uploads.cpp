// Which textures the graphics card holds, and in how much detail.
#include <algorithm>
#include <climits>

#include "engine/core/Log.h"
#include "engine/display/Graphics.h"
#include "engine/drawing/Screen.h"

namespace engine::Graphics {

// `BeginFrame` counts `drawnFrames`, and textures from bundles are stamped with it when drawn.
// `rehearsalBegan` is the count at the last `BeginRehearsal`; what has been drawn since is not
// dropped for a texture being prepared.
static int64_t drawnFrames = 0, rehearsalBegan = 0;
// While true, a texture is uploaded whole when it is drawn; otherwise `BandsLeft` spreads the work
// over frames.
static bool b_uploadsAll = true;

namespace {

// Of a texture from a bundle. It can be unpacked again, and so may be dropped when room is short.
struct Unpacked : GpuTexture {
    Unpacked() { all.push_back(this); }
    ~Unpacked() override { std::erase(all, this); }

    Detail detail = Detail::half;
    UnpackedSoFar soFar;
    // Its pixels and mipmaps are there, or it is damaged and no more will come.
    bool b_complete = false;
    int64_t lastDrawn = 0;
    static inline std::vector<Unpacked*>& all = *new std::vector<Unpacked*>;  // statics hold textures, too
};

}  // namespace

// Keeps `textureBytes` equal to the sum over the textures, so changes of `bytes` have to pass
// through here. One that goes from 4 MB to 1 MB lowers the sum by 3 MB.
static void SetBytes(GpuTexture& onGpu, size_t bytes)
{
    textureBytes -= onGpu.bytes;
    textureBytes += onGpu.bytes = bytes;
}

// ---- textures from bundles

// A larger screen needs more textures at their full size.
static size_t Budget() { return size_t(float(textureBudget) * std::max(Screen::PixelsPerUnit(), 1.f)); }

// Those go first that were drawn longest ago. What has been drawn since that frame stays, however much it is.
static void MakeRoom(size_t bytes, int64_t frame)
{
    while (textureBytes + bytes > Budget()) {
        Unpacked* oldest = nullptr;
        for (Unpacked* one : Unpacked::all)
            if (one->bytes > 0 && (!oldest || one->lastDrawn < oldest->lastDrawn)) oldest = one;
        // Gives up although the room is still short. With frame 9, a texture last drawn in frame 8
        // may go, one from frame 9 stays.
        if (!oldest || oldest->lastDrawn >= frame) return;

        // Zero bytes mark it as dropped: the next use begins its upload again, and this loop
        // passes it over.
        SetBytes(*oldest, 0);
        // An id of another session means nothing in this one and must not be deleted here.
        if (oldest->session != session) continue;
        glDeleteTextures(1, &oldest->id);
        // Deleting gives the memory back; the new name keeps `id` usable for the next upload.
        glGenTextures(1, &oldest->id);
    }
}

static glm::ivec2 SizeOf(const Texture& texture, Detail detail)
{
    const bool b_half = detail == Detail::half;
    return {texture.width >> b_half, texture.height >> b_half};
}

static size_t BytesOf(const Texture& texture, Detail detail)
{
    const glm::ivec2 size = SizeOf(texture, detail);
    // Four bytes a pixel, and a third more for the smaller levels: 1024 by 1024 makes 5592405
    // bytes. The cast comes first so that the product is not computed as `int`.
    return size_t(size.x) * size.y * 4 * 4 / 3;  // with its mipmaps
}

static void BeginUpload(const Texture& texture, Unpacked& onGpu, Detail detail)
{
    // Its old size is taken off first, so that it neither counts against the new one nor gets
    // chosen by `MakeRoom`.
    SetBytes(onGpu, 0);
    MakeRoom(BytesOf(texture, detail), drawnFrames - 1);
    SetBytes(onGpu, BytesOf(texture, detail));
    onGpu.detail = detail;
    onGpu.soFar = {};
    onGpu.b_complete = false;

    const glm::ivec2 size = SizeOf(texture, detail);
    BindTexture(0, onGpu.id);
    // Null reserves the storage without filling it; `Upload` sends the rows.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

// Of a quarter of a megabyte each.
static int BandsLeft()
{
    constexpr int most = 8;
    // Started bands count as whole: after 600 KB in this frame 3 are used and 5 are left. Textures
    // made at run time count too, so the result can fall below zero.
    return b_uploadsAll ? INT_MAX : most - int((count.uploadedBytes + (256 << 10) - 1) >> 18);
}

static void Upload(const Texture& texture, Unpacked& onGpu, int mostBands)
{
    const glm::ivec2 size = SizeOf(texture, onGpu.detail);
    const auto send = [&](int top, int rows, const uint8_t* pixels) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, size.x, rows, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        count.uploadedBytes += size_t(size.x) * rows * 4;
    };
    BindTexture(0, onGpu.id);
    const bool b_sound = UnpackPixels(texture, onGpu.detail, send, onGpu.soFar, mostBands);
    if (!b_sound) LogError("the texture " + texture.assetName + " is damaged");
    // A damaged texture counts as complete, or it would be unpacked and logged again at each use.
    onGpu.b_complete = !b_sound || onGpu.soFar.rows == size.y;
    if (!onGpu.b_complete) return;
    // Has to wait for the last row, since the smaller levels are computed from the whole picture.
    glGenerateMipmap(GL_TEXTURE_2D);
    SetSmooth(GL_LINEAR_MIPMAP_LINEAR);
}

// Returns what belongs to this session, replacing an object left from another. The cast to `Made`
// is unchecked, so a texture must be asked for with the same type each time; `packed.bytes`
// decides which.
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
    // Detail only goes up here: a request for half is served by a full one that is already there.
    if (onGpu.bytes == 0 || onGpu.detail < detail) BeginUpload(texture, onGpu, detail);
    if (!onGpu.b_complete) Upload(texture, onGpu, BandsLeft());
    // Tells `EndFrame` that this frame shows a texture with rows still missing.
    count.b_lacking |= !onGpu.b_complete;
    return onGpu.id;
}

void BeginRehearsal(bool b_newScene)
{
    rehearsalBegan = drawnFrames;
    // Asking for the whole budget drops every unpacked texture that was last drawn before the
    // current frame.
    if (b_newScene) MakeRoom(Budget(), drawnFrames);  // what only the last one has drawn
}

// Uploads a part ahead of drawing. False means that it should be called again; true, that there is
// nothing more to do, also when the texture finds no room.
bool Prepare(const Texture& texture, Detail detail)
{
    if (texture.packed.bytes.empty()) return true;
    if (!texture.packed.HasHalf()) detail = Detail::full;
    Unpacked& onGpu = OnGpu<Unpacked>(texture);
    if (onGpu.bytes == 0 || onGpu.detail < detail) {
        MakeRoom(BytesOf(texture, detail), rehearsalBegan);
        if (textureBytes + BytesOf(texture, detail) > Budget()) return true;
        BeginUpload(texture, onGpu, detail);
        // Stamped as if drawn, so that the next texture to be prepared doesn't push it out.
        onGpu.lastDrawn = drawnFrames;
    }
    constexpr int aMegabyte = 4;
    if (!onGpu.b_complete) Upload(texture, onGpu, aMegabyte);
    return onGpu.b_complete;
}

// ---- textures that were made while the game runs

static bool IsWhite(const Texture& texture) { return dynamic_cast<const WhiteTexture*>(&texture); }

// Into the texture that is bound. A glyph atlas has only the rows that are in use.
static void Send(const Texture& texture, int left, int top, bool b_white)
{
    // Rows of single bytes are not padded: with the default of 4, a row of 5 would be read as 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (b_white)
        return glTexSubImage2D(GL_TEXTURE_2D, 0, left, top, texture.width, int(texture.pixels.size()) / texture.width,
                               GL_RED, GL_UNSIGNED_BYTE, texture.pixels.data());

    constexpr size_t bandSize = 32 << 10;
    static std::vector<uint8_t> band;
    const size_t row = size_t(texture.width) * 4;
    // Has to hold at least one row: 10000 pixels need 40000 bytes, more than a band. With a width
    // of 256, 32 rows go at a time.
    band.resize(std::max(bandSize, row));
    for (std::span<const uint8_t> rest = texture.pixels; rest.size() >= row;) {
        const int rows = int(std::min(band.size(), rest.size()) / row);
        Premultiply(rest.first(rows * row), band.data());
        glTexSubImage2D(GL_TEXTURE_2D, 0, left, top, texture.width, rows, GL_RGBA, GL_UNSIGNED_BYTE, band.data());
        rest = rest.subspan(rows * row);
        top += rows;
    }
}

static GLuint IdOfPlain(const Texture& texture)
{
    GpuTexture& onGpu = OnGpu<GpuTexture>(texture);
    // Whoever changes the pixels has to change `version` as well, or the old picture stays.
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

    // Counts the full height that was reserved, though `Send` may have filled fewer rows.
    const size_t bytes = size_t(texture.width) * texture.height * (b_white ? 1 : 4);
    count.uploadedBytes += texture.pixels.size();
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
    // `IdOf` comes first, as it uploads the whole texture if that is missing or outdated; the part
    // then goes over it.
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

    // Without pixels of its own it can only be something drawn into. Failing that, white stands
    // in, and the recursion ends there because white has pixels.
    const auto* drawnInto = static_cast<const GpuTexture*>(texture->kept.made.get());
    return drawnInto && drawnInto->session == session ? drawnInto->id : IdOf(nullptr);
}

void BeginFrame(bool b_all)
{
    b_uploadsAll = b_all;
    ++drawnFrames;
    count = {};
    // Trims what exceeds the budget, which shrinks with the screen. The count has just gone up, so
    // the textures of the previous frame stay.
    MakeRoom(0, drawnFrames - 1);
}

bool EndFrame()
{
    b_uploadsAll = true;  // who draws between two frames can't wait
    // True when no texture lacked rows. The flag is cleared so that a second call doesn't report
    // the same frame.
    return !std::exchange(count.b_lacking, false);
}

}  // namespace engine::Graphics
