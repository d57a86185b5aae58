/*
 * Wraps the OpenGL ES calls that drawing here shares: it links programs, describes vertices, owns
 * textures and render targets, and issues draws. Arrays, textures and targets note the `session`
 * they were made in and delete their driver names only while it still runs. Draw and
 * DrawEverywhere add to `count`, and Quads cuts long runs into batches over one index buffer. Many
 * functions leave what they bind bound, so a caller can't rely on its own earlier binding.
 */
#include "engine/display/Graphics.h"

#include "engine/core/Log.h"

namespace engine::Graphics {

int session = 0;
Count count{};
size_t textureBytes = 0;

// ---- programs

static GLuint Compile(GLenum kind, const std::string& text)
{
    // The version must be the first line of a shader, so `text` may not bring its own. ES has no
    // default precision for sampler2DShadow, nor for floats in a fragment shader.
    const std::string all = "#version 300 es\nprecision highp float;\nprecision highp sampler2DShadow;\n" + text;
    const char* start = all.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);

    GLint b_good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &b_good);
    if (!b_good) {
        char mistakes[2000] = "";
        glGetShaderInfoLog(shader, sizeof mistakes, nullptr, mistakes);
        throw Error(std::string("the graphics driver refuses a shader: ") + mistakes);
    }
    return shader;
}

Program::Program(const std::string& vertex, const std::string& fragment, std::initializer_list<const char*> attributes)
    : id(glCreateProgram())
{
    for (const GLuint shader : {Compile(GL_VERTEX_SHADER, vertex), Compile(GL_FRAGMENT_SHADER, fragment)}) {
        glAttachShader(id, shader);
        // An attached shader is only marked here; the driver keeps it until the program lets go of
        // it.
        glDeleteShader(shader);
    }
    GLuint index = 0;
    // Locations take effect when linking, so this has to come before glLinkProgram.
    // VertexArray::Set counts on the same numbers.
    for (const char* attribute : attributes) glBindAttribLocation(id, index++, attribute);
    glLinkProgram(id);
    GLint b_good = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &b_good);
    if (!b_good) throw Error("the graphics driver refuses a shader program");
}

// The address tells literals apart, and is compared faster than the driver finds a name.
GLint Program::At(const char* uniform) const
{
    for (const auto& [name, location] : locations)
        if (name == uniform) return location;
    // A name the program doesn't have gives -1. That is kept too, and glUniform calls ignore it.
    return locations.emplace_back(uniform, glGetUniformLocation(id, uniform)).second;
}

// Writes into the vertex array in use, so that must be bound as well as the buffer. `size` is the
// step from one vertex to the next. With `start` 320 and an offset of 8, the first value is read
// at byte 328.
void VertexArray::Set(GLuint first, std::span<const Attribute> attributes, size_t size, size_t start,
                      bool b_perInstance)
{
    for (const Attribute& attribute : attributes) {
        glEnableVertexAttribArray(first);
        glVertexAttribPointer(first, attribute.count, attribute.type, attribute.type != GL_FLOAT, GLsizei(size),
                              reinterpret_cast<const void*>(start + attribute.offset));
        // A divisor of 1 moves on once for each instance, 0 once for each vertex.
        glVertexAttribDivisor(first++, b_perInstance);
    }
}

VertexArray::VertexArray() : session(Graphics::session) { glGenVertexArrays(1, &id); }
VertexArray::~VertexArray()
{
    // The names of a closed session went with it, and the same number may now belong to something
    // newer, which must not be deleted in its place.
    if (session == Graphics::session) glDeleteVertexArrays(1, &id);
}

// ---- textures

GpuTexture::GpuTexture() : session(Graphics::session) { glGenTextures(1, &id); }
GpuTexture::~GpuTexture()
{
    // The bytes are taken off in any session, as this sum is kept here and not by the driver.
    textureBytes -= bytes;
    if (session == Graphics::session) glDeleteTextures(1, &id);
}

void BindTexture(int slot, GLuint texture, GLenum kind)
{
    // The slot stays active, and glTexParameteri then works on the texture bound there.
    glActiveTexture(GLenum(GL_TEXTURE0 + slot));
    glBindTexture(kind, texture);
}

void SetSmooth(GLint smaller)
{
    // Only the filter for shrinking may name mipmaps, so it alone is a parameter.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smaller);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void RepeatTexture(GLuint texture)
{
    BindTexture(0, texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_REPEAT);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_REPEAT);
}

// ---- render targets

RenderTarget::RenderTarget(int width, int height, int samples, GLenum format)
    : width(width), height(height), samples(samples)
{
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    // Zero samples also lead to renderbuffers; only the constant `texture` makes something that
    // shaders can read, and that has no depth.
    if (samples != texture) {
        glGenRenderbuffers(1, &colours);
        glBindRenderbuffer(GL_RENDERBUFFER, colours);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colours);
        glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH_COMPONENT24, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    } else {
        BindTexture(0, id);
        glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
        SetSmooth(GL_LINEAR);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id, 0);
    }
}

RenderTarget::~RenderTarget()
{
    // The texture itself is left to the base class. The driver ignores the name 0, so the parts
    // that a target doesn't have need no test.
    if (session != Graphics::session) return;
    glDeleteFramebuffers(1, &frame);
    glDeleteRenderbuffers(1, &colours);
    glDeleteRenderbuffers(1, &depth);
}

void RenderTarget::DrawHere() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glViewport(0, 0, width, height);
}

void RenderTarget::Clear(GLbitfield what) const
{
    // glClear heeds the scissor but not the viewport. Without it, a target made smaller by Use
    // would be cleared in its full size. It clears the framebuffer that is bound, so DrawHere
    // comes first.
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, width, height);
    glClear(what);
    glDisable(GL_SCISSOR_TEST);
}

void RenderTarget::Use(int newWidth, int newHeight)
{
    width = newWidth;
    height = newHeight;
}

// The window has other names for its parts.
static void Forget(GLuint frame, GLenum part, GLenum partOfWindow)
{
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, frame ? &part : &partOfWindow);
}

void RenderTarget::ForgetDepth() const { Forget(frame, GL_DEPTH_ATTACHMENT, GL_DEPTH); }

void RenderTarget::ForgetAll() const
{
    ForgetDepth();
    Forget(frame, GL_COLOR_ATTACHMENT0, GL_COLOR);
}

void RenderTarget::CopyTo(GLuint target, int left, int bottom, int toWidth, int toHeight, bool b_upsideDown) const
{
    // Swapped edges turn the picture over: with `bottom` 10 and `toHeight` 100, `low` is 110 and
    // `high` 10, so the lowest row lands on top. A source with samples allows none of this: ES 3.0
    // wants the same rectangle on both sides.
    const int low = b_upsideDown ? bottom + toHeight : bottom, high = b_upsideDown ? bottom : bottom + toHeight;
    const bool b_sameSize = toWidth == width && toHeight == height;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    glBlitFramebuffer(0, 0, width, height, left, low, left + toWidth, high, GL_COLOR_BUFFER_BIT,
                      b_sameSize ? GL_NEAREST : GL_LINEAR);
}

std::vector<uint8_t> RenderTarget::Read() const
{
    // ES can't read pixels from a framebuffer with samples; such a target is first copied into one
    // that is a texture.
    std::vector<uint8_t> pixels(size_t(width) * height * 4);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

// ---- drawing

void Draw(GLenum kind, int corners, int instances, int first)
{
    if (count.b_lacking) return;
    count.draws++;
    // Counts as for GL_TRIANGLES: 6 corners in 10 instances make 20. The offset below is in bytes,
    // so a `first` of 12 becomes 24.
    count.triangles += corners / 3 * instances;
    glDrawElementsInstanced(kind, corners, GL_UNSIGNED_SHORT, reinterpret_cast<const void*>(first * sizeof(uint16_t)),
                            instances);
}

void DrawEverywhere()
{
    // An array without attributes, so that nothing is fetched from buffers another array has
    // enabled.
    OfSession<VertexArray>().Use();
    count.draws++;
    count.triangles++;
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

// 16000 pieces have 64000 points, and the highest number, 63999, still fits.
constexpr int mostQuads = 16000;  // whose corners can be counted with 16 bits

namespace {

struct QuadCorners {
    QuadCorners()
    {
        std::vector<uint16_t> corners;
        corners.reserve(mostQuads * 6);
        // Two triangles share a diagonal: piece 2 gives 8, 9, 10 and 8, 10, 11.
        for (int quad = 0; quad < mostQuads; ++quad)
            for (const int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(uint16_t(quad * 4 + corner));
        buffer.Fill(corners);
    }
    Stream buffer{GL_ELEMENT_ARRAY_BUFFER};
};

}  // namespace

Quads::Quads(std::initializer_list<VertexArray::Attribute> attributes, size_t pointSize)
    : attributes(attributes), pointSize(pointSize)
{
    // The array comes first, because it remembers the index buffer bound while it is in use. Set
    // then ties the attributes to `buffer`, and later fills keep that buffer's name, so this holds
    // for them too.
    array.Use();
    OfSession<QuadCorners>().buffer.Bind();
    buffer.Bind();
    VertexArray::Set(0, this->attributes, pointSize, 0, false);
}

void Quads::Draw(int first, int count)
{
    array.Use();
    for (const int end = first + count; first < end; first += mostQuads) {
        const int now = std::min(end - first, mostQuads);
        // New pointers are set only if the batch leaves the window of 16000 pieces that starts at
        // `origin`. From origin 0, a `first` of 10000 and a `count` of 20000 draw 16000 from
        // origin 10000, then 4000 from origin 26000.
        if (first < origin || first + now > origin + mostQuads) {
            origin = first;
            buffer.Bind();
            VertexArray::Set(0, attributes, pointSize, size_t(origin) * 4 * pointSize, false);
        }
        Graphics::Draw(GL_TRIANGLES, now * 6, 1, (first - origin) * 6);
    }
}

}  // namespace engine::Graphics

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#define LEAKS_ARE_CHECKED
#endif
#endif
#if defined(LEAKS_ARE_CHECKED) || defined(__SANITIZE_ADDRESS__)
// The leak check can't see what a graphics driver still holds once it is unloaded.
extern "C" int dlclose(void*) { return 0; }
#endif
