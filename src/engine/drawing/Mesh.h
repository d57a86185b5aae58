#pragma once
#include <vector>

#include "engine/drawing/Texture.h"

namespace engine {

struct MeshPoint {
    Vec3 position;
    Vec3 normal;
    Vec2 inTexture{0, 0};
    Colour colour;
    float glow = 0;  // 1: shines by itself, no light or shadow on it
};

// Triangles with colours of their own. `Shapes.h` makes them from primitives.
class Mesh : public Asset {
public:
    std::vector<MeshPoint> points;
    std::vector<uint16_t> corners;  // three a triangle, clockwise when seen from the front
    uint32_t version = 0;           // raise it after changing them

    struct Bounds {
        Vec3 middle{0};
        float radius = 0;
    };
    Bounds GetBounds() const;  // of a ball around it

    KeptByDisplay kept;

private:
    mutable Bounds bounds;
    mutable uint32_t boundsVersion = ~0u;
};

}  // namespace engine
