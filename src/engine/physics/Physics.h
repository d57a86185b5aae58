#pragma once
#include <vector>

#include "engine/physics/Collider.h"

// Who touches whom. Queries answer for the positions of this moment and find solid colliders only,
// unless triggers are asked for.
namespace engine::Physics {

constexpr uint32_t allLayers = ~0u;  // or Layers::Mask(one, another)
enum class Find { solids, all };

// The colliders that reach into a sphere, in the order of their creation, at most `most`.
std::vector<Ref<Collider>> InSphere(Vec3 centre, float radius, uint32_t layers = allLayers, int most = 1 << 30,
                                    Find find = Find::solids);

struct Ray {
    Vec3 from{0};
    Vec3 direction{0, 0, 1};  // of any length
    float length = 1000;
};

struct RayHit {
    Ref<Collider> collider;  // none when nothing was hit
    Vec3 point{0};
    float distance = 0;
    explicit operator bool() const { return bool(collider); }
};

RayHit Nearest(const Ray& ray, uint32_t layers = allLayers, Find find = Find::solids);
// Nearest first.
std::vector<RayHit> Along(const Ray& ray, uint32_t layers = allLayers, int most = 1 << 30, Find find = Find::solids);

// ---- called by the frame

void FindContacts();  // leaves, then enters, at the positions of this moment

}  // namespace engine::Physics
