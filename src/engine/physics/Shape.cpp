/*
 * Tests exact volumes against each other and against rays. Touch picks its test by the kinds of
 * the two shapes, and Hit picks by the kind of the one. SquaredDistance and HitBox turn points and
 * directions into the box's own axes, where its sides are plain limits per coordinate; this needs
 * axes of length 1.
 */
#include "engine/physics/Shape.h"

#include <algorithm>

namespace engine {

static float SquaredDistance(Vec3 point, const Shape& box)
{
    const Vec3 seen = (point - box.centre) * box.axes;  // along the box's axes
    // With half lengths of 1, a point seen at 3, 0.5, -2 lies outside by 2, 0, 1, which gives 5. A
    // point inside gives 0.
    const Vec3 outside = glm::max(glm::abs(seen) - box.half, Vec3(0));
    return glm::dot(outside, outside);
}

static bool SphereTouchesBox(const Shape& sphere, const Shape& box)
{
    return SquaredDistance(sphere.centre, box) <= sphere.half.x * sphere.half.x;
}

// Two boxes are apart when some direction shows a gap between them: one of their axes, or one square to an
// axis of each.
static bool BoxesTouch(const Shape& a, const Shape& b)
{
    // The first is mostly a shot, so small that the balls in and around it tell.
    const float distance = SquaredDistance(a.centre, b), inner = std::min({a.half.x, a.half.y, a.half.z});
    // The box `b` is farther from the centre of `a` than the corners of `a` reach.
    if (distance > glm::dot(a.half, a.half)) return false;
    if (distance <= inner * inner) return true;

    const Vec3 way = b.centre - a.centre;
    const auto reach = [](const Shape& box, Vec3 along) { return glm::dot(box.half, glm::abs(along * box.axes)); };
    const auto isGap = [&](Vec3 along) { return std::abs(glm::dot(way, along)) > reach(a, along) + reach(b, along); };

    for (int i = 0; i < 3; ++i)
        if (isGap(a.axes[i]) || isGap(b.axes[i])) return false;
    // Two parallel axes give a zero direction, where 0 > 0 finds no gap.
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j)
            if (isGap(glm::cross(a.axes[i], b.axes[j]))) return false;
    return true;
}

bool Touch(const Shape& a, const Shape& b)
{
    if (a.b_sphere && b.b_sphere) {
        const Vec3 way = a.centre - b.centre;
        const float reach = a.half.x + b.half.x;
        return glm::dot(way, way) <= reach * reach;
    }
    if (a.b_sphere) return SphereTouchesBox(a, b);
    if (b.b_sphere) return SphereTouchesBox(b, a);
    return BoxesTouch(a, b);
}

static float HitSphere(const Shape& sphere, Vec3 from, Vec3 direction)
{
    const Vec3 way = from - sphere.centre;
    const float outside = glm::dot(way, way) - sphere.half.x * sphere.half.x;
    if (outside <= 0) return 0;
    // With the centre 5 ahead and a radius of 1, `outside` is 24 and `root` is 1, so the ray
    // enters at 4. A sphere behind gives a negative `toward`.
    const float toward = -glm::dot(way, direction);
    const float root = toward * toward - outside;
    return toward < 0 || root < 0 ? -1 : toward - std::sqrt(root);
}

static float HitBox(const Shape& box, Vec3 from, Vec3 direction)
{
    const Vec3 start = (from - box.centre) * box.axes;
    const Vec3 run = direction * box.axes;
    // The ray is inside from its latest entry between two sides to its earliest exit. Starting
    // `enters` at 0 gives 0 for a ray that begins inside, and a miss for a box behind it.
    float enters = 0, leaves = std::numeric_limits<float>::max();
    for (int i = 0; i < 3; ++i) {
        if (std::abs(run[i]) < 1e-9f) {
            if (std::abs(start[i]) > box.half[i]) return -1;
            continue;
        }
        const float a = (-box.half[i] - start[i]) / run[i], b = (box.half[i] - start[i]) / run[i];
        enters = std::max(enters, std::min(a, b));
        leaves = std::min(leaves, std::max(a, b));
    }
    return enters <= leaves ? enters : -1;
}

float Hit(const Shape& shape, Vec3 from, Vec3 direction, float length)
{
    const float distance = shape.b_sphere ? HitSphere(shape, from, direction) : HitBox(shape, from, direction);
    return distance <= length ? distance : -1;
}

}  // namespace engine
