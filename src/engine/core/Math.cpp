/*
 * Turns Euler angles into quaternions and back, builds a turn from a direction and steps a point
 * toward a goal. FromEuler() and ToEuler() must keep to the same order of axes, or a round trip
 * would give another turn. No state is kept between calls.
 */
#include "engine/core/Math.h"

#include <cmath>

namespace engine {

Quat FromEuler(Vec3 degrees)
{
    const Vec3 half = glm::radians(degrees) / 2.f;
    // Most animations turn about one axis only.
    if (half.y == 0 && half.z == 0) return {std::cos(half.x), std::sin(half.x), 0, 0};
    if (half.x == 0 && half.z == 0) return {std::cos(half.y), 0, std::sin(half.y), 0};
    if (half.x == 0 && half.y == 0) return {std::cos(half.z), 0, 0, std::sin(half.z)};

    const Vec3 s = glm::sin(half), c = glm::cos(half);
    return {c.y * c.x * c.z + s.y * s.x * s.z, c.y * s.x * c.z + s.y * c.x * s.z, s.y * c.x * c.z - c.y * s.x * s.z,
            c.y * c.x * s.z - s.y * s.x * c.z};
}

static float Degrees0To360(float radians)
{
    const float degrees = std::fmod(glm::degrees(radians), 360.f);
    // fmod keeps the sign, so -90 comes out as 270.
    return degrees < 0 ? degrees + 360 : degrees;
}

Vec3 ToEuler(Quat turn)
{
    const glm::mat3 m = glm::mat3_cast(turn);
    // Rounding can push the value just past 1, where asin gives NaN.
    const float sinX = glm::clamp(-m[2][1], -1.f, 1.f);
    const float x = std::asin(sinX);
    if (std::abs(sinX) > 0.99999f)  // looks straight up or down: y and z turn alike
        return {Degrees0To360(x), Degrees0To360(std::atan2(-m[0][2], m[0][0])), 0};
    return {Degrees0To360(x), Degrees0To360(std::atan2(m[2][0], m[2][2])), Degrees0To360(std::atan2(m[0][1], m[1][1]))};
}

Quat LookAlong(Vec3 direction, Quat otherwise)
{
    const float length = glm::length(direction);
    if (length < 1e-6f) return otherwise;

    const Vec3 forward = direction / length;
    // Near the vertical, the usual up is almost parallel to forward and their cross product almost
    // zero, so the z axis stands in.
    const Vec3 upHint = std::abs(forward.y) > 0.9999f ? Vec3(0, 0, forward.y > 0 ? -1 : 1) : Vec3(0, 1, 0);
    const Vec3 right = glm::normalize(glm::cross(upHint, forward));
    return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

Vec3 MoveToward(Vec3 from, Vec3 goal, float step)
{
    const Vec3 way = goal - from;
    const float length = glm::length(way);
    // From 0 to 10 with step 3 gives 0 + 10 * 0.3 = 3.
    return length <= step || length == 0 ? goal : from + way * (step / length);
}

}  // namespace engine
