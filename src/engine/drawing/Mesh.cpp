#include "engine/drawing/Mesh.h"

namespace engine {

Mesh::Bounds Mesh::GetBounds() const
{
    if (boundsVersion == version || points.empty()) return bounds;
    boundsVersion = version;

    Vec3 least = points[0].place, most = least;
    for (const MeshPoint& point : points) {
        least = glm::min(least, point.place);
        most = glm::max(most, point.place);
    }
    bounds = {(least + most) / 2.f, glm::length(most - least) / 2};
    return bounds;
}

}  // namespace engine
