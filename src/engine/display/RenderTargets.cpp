// Pictures that shaders draw into, and the blur that panels put behind themselves.
#include "engine/display/Graphics.h"
#include "engine/drawing/Camera.h"

namespace engine {

using Graphics::Texture;

static const std::string copyVertex = R"(
out vec2 texturePlace;
void main()
{
    vec2 place = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    texturePlace = place;
    gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
}
)";

// Once across and once down; together they spread each pixel evenly to all sides.
static const std::string copyFragment = R"(
uniform sampler2D picture;
uniform vec2 step;  // 0 copies
in vec2 texturePlace;
out vec4 drawn;
void main()
{
    drawn = texture(picture, texturePlace) * 0.4026;
    drawn += (texture(picture, texturePlace + step) + texture(picture, texturePlace - step)) * 0.2442;
    drawn += (texture(picture, texturePlace + step * 2.0) + texture(picture, texturePlace - step * 2.0)) * 0.0545;
}
)";

struct CopyProgram {
    Graphics::Program program{copyVertex, copyFragment, {}};
};

AssetRef<Picture> TemporaryPicture(int width, int height)
{
    auto picture = std::make_shared<Picture>();
    picture->width = std::max(width, 1);
    picture->height = std::max(height, 1);
    picture->b_opaque = true;  // it is going to hold a frame
    if (Graphics::session)
        picture->kept.made =
            std::shared_ptr<Texture>(std::make_shared<Graphics::Canvas>(picture->width, picture->height));
    return picture;
}

void DrawInto(Picture& target, const Picture& source, const Material* material, int pass)
{
    auto* texture = static_cast<Texture*>(target.kept.made.get());
    const auto* canvas = dynamic_cast<const Graphics::Canvas*>(texture);
    if (!canvas || canvas->session != Graphics::session) return;

    static const Name blurSize = "_BlurSize";
    const bool b_blurs = material && material->shader && material->shader->look == Shader::Look::blur;
    const float size = b_blurs ? material->GetFloat(blurSize) : 0;
    const Vec2 step = pass == 0 ? Vec2(0, size / float(source.height)) : Vec2(size / float(source.width), 0);

    const Graphics::Program& program = Graphics::OfSession<CopyProgram>().program;
    canvas->DrawHere();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    program.Use();
    glUniform1i(program.At("picture"), 0);
    glUniform2f(program.At("step"), step.x, step.y);
    Graphics::BindTexture(0, Graphics::TextureOf(&source));
    Graphics::DrawEverywhere();
}

}  // namespace engine
