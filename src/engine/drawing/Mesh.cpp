/*
 * Measures a ball around the mesh, again only when `version` has changed.
 */
#include "engine/drawing/Mesh.h"

namespace engine {

Mesh::Bounds Mesh::GetBounds() const
{
    if (boundsVersion == version || points.empty()) return bounds;
    boundsVersion = version;

    Vec3 least = points[0].position, most = least;
    for (const MeshPoint& point : points) {
        least = glm::min(least, point.position);
        most = glm::max(most, point.position);
    }
    // Corners (0, 0, 0) and (2, 2, 1) give a radius of 1.5.
    bounds = {(least + most) / 2.f, glm::length(most - least) / 2};
    return bounds;
}

}  // namespace engine
