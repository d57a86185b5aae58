#pragma once
#include <optional>

#include "engine/display/Graphics.h"
#include "engine/display/Quality.h"
#include "engine/drawing/Frame.h"

namespace engine {

// Draws what a camera sees: sky, lit meshes with one soft shadow, and effects.
class WorldPainter {
public:
    WorldPainter();
    void Draw(const View& view, const Graphics::RenderTarget& target);

    void SetQuality(PictureQuality quality);  // the lower ones have harder and coarser shadows

private:
    struct Surfaces {
        explicit Surfaces(const std::string& defines);
        Graphics::Program plain;
        Graphics::Program rich;       // also knows textures and clear things
        Graphics::Program withHoles;  // apart, for a shader that may leave holes runs for hidden pixels too
    };

    void DrawShadows(const View& view, const Mat4& toShadow);
    void DrawSky(const View& view);
    void DrawMeshes(const View& view, const Mat4& toShadow);
    void SetLight(const Graphics::Program& program, const View& view, const Mat4& toShadow) const;
    void DrawRich(const Surfaces& programs, const MeshBatch& batch);
    void DrawBatch(const MeshBatch& batch);
    void DrawEffects(const View& view);

    Graphics::Program sky, shadow, effect;
    Surfaces surfaces;
    std::optional<Surfaces> quickSurfaces;  // made when first needed
    Graphics::Stream instances{GL_ARRAY_BUFFER};
    Graphics::Quads effectPoints;
    Graphics::GpuTexture shadowMap;
    GLuint shadowFrame = 0;
    int shadowSize = 0;
    bool b_quick = false;
};

}  // namespace engine
