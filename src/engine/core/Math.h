#pragma once
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

// x right, y up, z forward. Angles are in degrees.
namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Colour&) const = default;
};

// What a finger points at, seen from a camera.
struct Ray {
    Vec3 origin{0, 0, 0};
    Vec3 direction{0, 0, 1};  // of length 1
};

constexpr Quat noTurn{1, 0, 0, 0};

// Turned about z first, then x, then y.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(Quat turn);  // each angle from 0 to 360

// The turn that looks along a direction; `otherwise` for a direction of no length.
Quat LookAlong(Vec3 direction, Quat otherwise = noTurn);

// The point at most `step` nearer to the goal, never past it.
Vec3 MoveToward(Vec3 from, Vec3 goal, float step);

// A colour channel from 0 to 1.
inline uint8_t ToByte(float share) { return uint8_t(glm::clamp(share, 0.f, 1.f) * 255 + 0.5f); }

}  // namespace engine
