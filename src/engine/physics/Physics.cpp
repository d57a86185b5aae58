/*
 * Answers which colliders reach into a sphere or lie along a ray by walking the bodies one by one.
 * ForEach brings them up to date and hands them to a test; the finds are then sorted and cut to
 * the wanted number. Nearest is Along with a limit of one, and FindContacts passes the step on to
 * Bodies.
 */
#include "engine/physics/Physics.h"

#include <algorithm>
#include <ranges>

#include "engine/physics/Bodies.h"

namespace engine::Physics {

static void ForEach(Find find, auto look)
{
    // Lets a query find colliders that were switched on since the last step.
    Bodies::Sort();
    for (BodyGroup* group : {&Bodies::solids, &Bodies::triggers}) {
        if (group == &Bodies::triggers && find == Find::solids) return;
        for (int slot = 0; slot < int(group->bodies.size()); ++slot) {
            const Body& body = group->bodies[slot];
            if (!body.collider || body.b_gone) continue;
            // Objects may have moved since the last step, and the test needs the shape of this
            // moment.
            group->Refresh(slot);
            look(body);
        }
    }
}

static bool IsWanted(const Body& body, uint32_t layers)
{
    // Layer 3 asks for bit 3: a mask of 8 lets it pass, a mask of 4 does not.
    return layers >> body.object->layer & 1 && !body.collider->IsCondemned();
}

std::vector<Ref<Collider>> InSphere(Vec3 centre, float radius, uint32_t layers, int most, Find find)
{
    const Shape sphere{.b_sphere = true, .centre = centre, .half = Vec3(radius), .outer = radius};
    std::vector<std::pair<int, Collider*>> found;  // by age
    ForEach(find, [&](const Body& body) {
        if (AreFar(sphere, body.shape) || !IsWanted(body, layers)) return;
        if (Touch(sphere, body.shape)) found.push_back({body.collider->Id(), body.collider});
    });
    std::ranges::sort(found);
    if (int(found.size()) > most) found.resize(most);
    const auto colliders = std::views::values(found);
    return {colliders.begin(), colliders.end()};
}

std::vector<RayHit> Along(const Ray& ray, uint32_t layers, int most, Find find)
{
    std::vector<RayHit> hits;
    // A zero direction cannot be normalized.
    if (glm::length(ray.direction) == 0) return hits;

    const Vec3 direction = glm::normalize(ray.direction);
    ForEach(find, [&](const Body& body) {
        const float distance = Hit(body.shape, ray.from, direction, ray.length);
        if (distance >= 0 && IsWanted(body, layers))
            hits.push_back({body.collider, ray.from + direction * distance, distance});
    });
    // Equal distances fall back on the id, so that slots decide neither the order nor who survives
    // the cut.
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
