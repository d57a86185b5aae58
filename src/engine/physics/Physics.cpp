#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/physics/Bodies.h"

namespace engine::Physics {

// Calls `look` with the exact shape of each collider on these layers.
static void ForEach(uint32_t layers, Find find, auto look)
{
    Bodies::Sort();
    for (BodyGroup* group : {&Bodies::solids, &Bodies::triggers}) {
        if (group == &Bodies::triggers && find == Find::solids) return;
        for (int slot = 0; slot < int(group->bodies.size()); ++slot) {
            const Body& body = group->bodies[slot];
            if (!body.collider || body.b_gone || !(layers >> body.object->layer & 1)) continue;
            if (body.collider->IsCondemned()) continue;
            group->Refresh(slot);
            look(*body.collider, body.shape);
        }
    }
}

std::vector<Ref<Collider>> InSphere(Vec3 centre, float radius, uint32_t layers, int most, Find find)
{
    const Shape sphere{.b_sphere = true, .centre = centre, .half = Vec3(radius)};
    std::vector<Ref<Collider>> found;
    ForEach(layers, find, [&](Collider& collider, const Shape& shape) {
        if (Touch(sphere, shape)) found.push_back(collider);
    });
    std::ranges::sort(found, {}, [](const Ref<Collider>& collider) { return collider->Id(); });
    if (int(found.size()) > most) found.resize(most);
    return found;
}

std::vector<RayHit> Along(const Ray& ray, uint32_t layers, int most, Find find)
{
    std::vector<RayHit> hits;
    if (glm::length(ray.direction) == 0) return hits;

    const Vec3 direction = glm::normalize(ray.direction);
    ForEach(layers, find, [&](Collider& collider, const Shape& shape) {
        const float distance = Hit(shape, ray.from, direction, ray.length);
        if (distance >= 0) hits.push_back({collider, ray.from + direction * distance, distance});
    });
    std::ranges::sort(hits, {}, [](const RayHit& hit) { return std::pair(hit.distance, hit.collider->Id()); });
    if (int(hits.size()) > most) hits.resize(most);
    return hits;
}

RayHit Nearest(const Ray& ray, uint32_t layers, Find find)
{
    const auto hits = Along(ray, layers, 1, find);
    return hits.empty() ? RayHit{} : hits.front();
}

void FindContacts() { Bodies::FindContacts(); }

}  // namespace engine::Physics
