#pragma once
#include <GLES3/gl3.h>

#include <initializer_list>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/drawing/PackedPixels.h"

// The little of OpenGL ES that all drawing here shares. Everything made with it ends with the display.
namespace engine::Graphics {

// A shader program. Its attributes are the locations 0, 1, 2 ... of a vertex, in their order.
class Program {
public:
    Program(const std::string& vertex, const std::string& fragment, std::initializer_list<const char*> attributes);
    void Use() const { glUseProgram(id); }
    GLint At(const char* uniform) const;  // a literal

private:
    GLuint id = 0;
    mutable std::vector<std::pair<const char*, GLint>> locations;  // of those asked for so far
};

// Values that change with each frame, on their way to the graphics card.
class Stream {
public:
    explicit Stream(GLenum kind) : kind(kind) { glGenBuffers(1, &id); }
    void Bind() const { glBindBuffer(kind, id); }
    template <class T>
    void Fill(const std::vector<T>& values) const
    {
        Bind();
        glBufferData(kind, GLsizeiptr(values.size() * sizeof(T)), values.data(), GL_STREAM_DRAW);
    }

private:
    GLenum kind;
    GLuint id = 0;
};

// Remembers where the attributes of a vertex come from.
class VertexArray {
public:
    VertexArray();
    ~VertexArray();
    VertexArray(const VertexArray&) = delete;
    void Use() const { glBindVertexArray(id); }

    struct Attribute {
        int count;
        GLenum type;  // whole numbers arrive as shares of their greatest value
        size_t offset;
    };
    // From the buffer that is bound now, for the attributes from `first` on.
    static void Set(GLuint first, std::span<const Attribute> attributes, size_t size, size_t start, bool b_perInstance);

private:
    GLuint id = 0;
    int session;
};

struct GpuTexture {
    GpuTexture();
    virtual ~GpuTexture();
    GpuTexture(const GpuTexture&) = delete;
    GLuint id = 0;
    int session;       // in which it was made; a closed display takes its textures along
    size_t bytes = 0;  // counted in `textureBytes`
};
extern size_t textureBytes;  // of all that are uploaded now
// Beyond it, textures from bundles that are not on the screen are dropped, and unpacked again when they return.
constexpr size_t textureBudget = 71 << 20;

// What can be drawn into: either a texture, or with depth, samples for smooth edges, and no way to read it but
// by copying.
struct RenderTarget : GpuTexture {
    static constexpr int texture = -1;
    RenderTarget(int width, int height, int samples = texture, GLenum format = GL_RGBA8);
    struct OfWindow {};
    RenderTarget(OfWindow, int width, int height)
        : width(width), height(height), samples(0) {}  // the window's own pixels
    ~RenderTarget() override;
    void DrawHere() const;
    void Clear(GLbitfield what) const;

    // From now on it is only that large: a corner of what it was made as.
    void Use(int newWidth, int newHeight);

    // What nobody will read again, tiled graphics need neither write to memory nor fetch from there.
    void ForgetDepth() const;
    void ForgetAll() const;

    void CopyTo(GLuint target, int left, int bottom, int toWidth, int toHeight, bool b_upsideDown = false) const;

    std::vector<uint8_t> Read() const;  // four bytes a pixel, the lowest row first

    int width, height, samples;
    GLuint frame = 0, colours = 0, depth = 0;
};

void Copy(const RenderTarget& from, const RenderTarget& to);  // from a texture, also to where samples are

// Has white shapes only. Its pixels are their alpha, one byte each.
struct WhiteTexture : Texture {};

// Its name with the driver, uploaded or renewed when needed; white for none. Good for this frame.
GLuint IdOf(const Texture* texture, Detail detail = Detail::full);
constexpr float nearlyHalf = 1.8f;  // texels a pixel; leaves room for a panel that bounces open

// Uploads a part of a texture from a bundle ahead of need, and answers false while there is more to do. Room for it is
// made only of what has not been drawn since this rehearsal began.
bool Prepare(const Texture& texture, Detail detail);
void BeginRehearsal(bool b_newScene);
void SetSmooth(GLint smaller);            // the filters of the texture that is bound
void RepeatTexture(GLuint texture);       // beyond its edges, which else only go on as they are
bool IsUploaded(const Texture& texture);  // as it is now
void UpdatePart(const Texture& uploaded, const Texture& part, int left, int top);  // its own pixels stay as they are
void BindTexture(int slot, GLuint texture, GLenum kind = GL_TEXTURE_2D);

// One triangle that covers all. The shader makes its corners out of their numbers, 0 to 2.
void DrawEverywhere();

// Pieces of four points each, which change with each frame.
class Quads {
public:
    Quads(std::initializer_list<VertexArray::Attribute> attributes, size_t pointSize);
    template <class T>
    void Fill(const std::vector<T>& points) const
    {
        buffer.Fill(points);
    }
    void Draw(int first, int count);  // of the pieces

private:
    Stream buffer{GL_ARRAY_BUFFER};
    VertexArray array;
    std::vector<VertexArray::Attribute> attributes;
    size_t pointSize;
    int origin = 0;  // the piece from which the driver counts now; corners have only 16 bits
};

extern int session;  // 0 while there is no display

// Made once for each session, when first needed.
template <class T>
const T& OfSession()
{
    static std::unique_ptr<T> made;
    static int madeIn = 0;
    if (std::exchange(madeIn, session) != session) made = std::make_unique<T>();
    return *made;
}

// Counted for Display::LastFrame. `first` is that of the corners.
void Draw(GLenum kind, int corners, int instances = 1, int first = 0);
struct Count {
    int draws, triangles;
    size_t uploadedBytes;  // of textures
    bool b_lacking;        // some textures have to wait for the next frame, so this one is not worth drawing
};
extern Count count;

// Counts anew, and drops textures that are over the budget. Without `b_all`, at most two megabytes go up in this frame.
void BeginFrame(bool b_all);
bool EndFrame();  // false when textures were lacking

}  // namespace engine::Graphics
