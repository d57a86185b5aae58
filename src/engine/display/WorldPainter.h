#pragma once
#include "engine/display/Graphics.h"
#include "engine/drawing/Frame.h"

namespace engine {

// Draws what a camera sees: sky, lit meshes with one soft shadow, and effects.
class WorldPainter {
public:
    WorldPainter();
    void Draw(const View& view, const Graphics::Canvas& canvas);

    void SetQuick(bool quick);  // harder and coarser shadows, for slow devices

private:
    void DrawShadows(const View& view, const Mat4& toShadow);
    void DrawSky(const View& view);
    void DrawMeshes(const View& view, const Mat4& toShadow);
    void SetLight(const Graphics::Program& program, const View& view, const Mat4& toShadow) const;
    void DrawRich(const Graphics::Program& rich, const MeshBatch& batch);
    void DrawBatch(const MeshBatch& batch);
    void DrawEffects(const View& view);

    Graphics::Program sky, shadow, effect, surface, quickSurface;
    Graphics::Program richSurface, quickRichSurface;  // also know textures, holes and clear things
    Graphics::Stream instances{GL_ARRAY_BUFFER}, points{GL_ARRAY_BUFFER};
    Graphics::Fields meshFields, effectFields;
    Graphics::GpuTexture shadowMap;
    GLuint shadowFrame = 0;
    int shadowSize = 0;
    bool b_quick = false;
};

}  // namespace engine
