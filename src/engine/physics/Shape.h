#pragma once
#include "engine/core/Math.h"

namespace engine {

// A collider's exact volume in the world.
struct Shape {
    bool b_sphere = false;
    Vec3 centre{0};
    Vec3 half{0};       // of a box, along its axes; x: the radius of a sphere
    float outer = 0;    // the radius of the ball around it
    glm::mat3 axes{1};  // of a box, each of length 1
};

// A quick look: apart even as the balls around them.
inline bool AreFar(const Shape& a, const Shape& b)
{
    const Vec3 way = a.centre - b.centre;
    const float reach = a.outer + b.outer;
    return glm::dot(way, way) > reach * reach;
}

bool Touch(const Shape& a, const Shape& b);

// The distance at which a ray enters the shape, 0 when it begins inside; below 0 when it misses.
float Hit(const Shape& shape, Vec3 from, Vec3 direction, float length);

}  // namespace engine
