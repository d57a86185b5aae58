// Textures that shaders draw into, and the blur that panels put behind themselves.
#include "engine/display/Graphics.h"
#include "engine/drawing/Camera.h"

namespace engine {

using Graphics::GpuTexture;

// One triangle covers the target without a vertex buffer: vertices 0, 1 and 2 get uv (0,0), (2,0)
// and (0,2), so their positions are (-1,-1), (3,-1) and (-1,3). What sticks out is clipped, and uv
// runs from 0 to 1 over the rest.
static const std::string copyVertex = R"(
out vec2 uv;
void main()
{
    vec2 position = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    uv = position;
    gl_Position = vec4(position * 2.0 - 1.0, 0.0, 1.0);
}
)";

// Once across and once down; together they spread each pixel evenly to all sides.
static const std::string copyFragment = R"(
uniform sampler2D image;
uniform vec2 step;  // 0 copies
in vec2 uv;
out vec4 drawn;
void main()
{
    drawn = texture(image, uv) * 0.4026;
    drawn += (texture(image, uv + step) + texture(image, uv - step)) * 0.2442;
    drawn += (texture(image, uv + step * 2.0) + texture(image, uv - step * 2.0)) * 0.0545;
}
)";

namespace {

struct CopyProgram {
    Graphics::Program program{copyVertex, copyFragment, {}};
};

}  // namespace

static void Copy(GLuint texture, const Graphics::RenderTarget& to, Vec2 step)
{
    const Graphics::Program& program = Graphics::OfSession<CopyProgram>().program;
    to.DrawHere();
    // Earlier drawing may have left these on, but here each pixel has to be overwritten, not
    // tested or mixed.
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    program.Use();
    glUniform1i(program.At("image"), 0);
    glUniform2f(program.At("step"), step.x, step.y);
    Graphics::BindTexture(0, texture);
    Graphics::DrawEverywhere();
}

void Graphics::Copy(const RenderTarget& from, const RenderTarget& to) { engine::Copy(from.id, to, Vec2(0)); }

AssetRef<Texture> TemporaryTexture(int width, int height)
{
    auto texture = std::make_shared<Texture>();
    texture->width = std::max(width, 1);
    texture->height = std::max(height, 1);
    texture->b_opaque = true;  // it is going to hold a frame
    if (Graphics::session)
        texture->kept.made =
            std::shared_ptr<GpuTexture>(std::make_shared<Graphics::RenderTarget>(texture->width, texture->height));
    return texture;
}

void DrawInto(Texture& target, const Texture& source, const Material* material, int pass)
{
    // The pointer was stored as a `GpuTexture`, so it is cast back to just that before
    // `dynamic_cast` asks for a target.
    auto* onGpu = static_cast<GpuTexture*>(target.kept.made.get());
    const auto* made = dynamic_cast<const Graphics::RenderTarget*>(onGpu);
    if (!made || made->session != Graphics::session) return;

    static const Name blurSize = "_BlurSize";
    const bool b_blurs = material && material->shader && material->shader->look == Shader::Look::blur;
    const float size = b_blurs ? material->GetFloat(blurSize) : 0;
    // `size` counts pixels of the source: 2 on a height of 400 gives a step of 0.005, and the
    // outer reads lie 4 pixels away.
    const Vec2 step = pass == 0 ? Vec2(0, size / float(source.height)) : Vec2(size / float(source.width), 0);

    Copy(Graphics::IdOf(&source), *made, step);
}

}  // namespace engine
