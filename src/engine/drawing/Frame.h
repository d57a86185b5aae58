#pragma once
#include <span>
#include <vector>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Mesh.h"
#include "engine/drawing/Scenery.h"
#include "engine/drawing/UiList.h"

namespace engine {

class MeshRenderer;

// One appearance of a mesh.
struct MeshInstance {
    Vec4 rows[3];   // its transform, as the upper rows of a matrix
    Colour tint;    // times the mesh's own colours
    Colour effect;  // mixed over it by its alpha
};

// Instances that are drawn with one call.
struct MeshBatch {
    const Mesh* mesh = nullptr;
    const Texture* texture = nullptr;
    Vec2 textureOffset{0, 0};
    Shader::Look look = Shader::Look::lit;
    float cutoff = 0;  // holes where the texture is thinner
    bool b_castsShadow = true;
    int first = 0;
    int count = 0;
    bool IsLike(const MeshBatch& other) const;
};

// Four of them are a piece of an effect.
struct EffectPoint {
    Vec3 position;
    Vec2 inTexture;
    Colour colour;  // multiplied with its alpha; adds light where the alpha is less
};
struct EffectBatch {
    const Texture* texture;
    int first;  // of the points
    int count;
};

// What one camera sees.
struct View {
    Mat4 toCamera{1};  // from the world to the camera
    Mat4 projection{1};
    Vec3 eye{0};
    bool b_background = true;
    bool b_clear = false;  // removes what was drawn before
    Mesh::Bounds around;   // all that is seen, when that is only a model
    Light light;
    std::vector<MeshInstance> instances;
    std::vector<MeshBatch> batches;  // what is clear comes last, the farthest first
    std::vector<EffectPoint> points;
    std::vector<EffectBatch> effects;
    bool IsEmpty() const { return !b_background && batches.empty() && points.empty(); }
};

// All that one frame shows, as plain data: the display draws it and knows no components.
struct Frame {
    struct Layer {
        View view;
        UiList ui;  // of the canvases of this camera
    };
    std::vector<Layer> layers;
    UiList top;  // over all cameras

    // The first of `top` may be a veil so thick that nobody sees things move behind it.
    bool b_veiled = false;
    UiList veiled;  // what lies between it and the cameras
};

// Leaves out what lies behind an opaque page. The frame is good until the next call, which uses its memory again.
const Frame& CollectFrame();

// The renderers among these that the view's camera sees. Its `toCamera` and projection are set.
void CollectMeshes(View& view, LayerMask layers, std::span<MeshRenderer* const> renderers);

}  // namespace engine
