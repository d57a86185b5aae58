/*
 * Keeps mesh renderers in the list of active ones while they are on, and gives a renderer a
 * material of its own on demand.
 */
#include "engine/drawing/Renderer.h"

#include "engine/drawing/ActiveList.h"

namespace engine {

const Class<MeshRenderer> MeshRenderer::listed = Class<MeshRenderer>("MeshRenderer")
                                                     .Field("mesh", &MeshRenderer::mesh)
                                                     .Optional("material", &MeshRenderer::material)
                                                     .Field("castsShadow", &MeshRenderer::b_castsShadow);

Material& MeshRenderer::OwnMaterial()
{
    // Replaces the shared material by a copy, or by a default one if there was none. Later calls
    // return the same copy, so earlier changes stay.
    if (!b_ownMaterial) material = material ? std::make_shared<Material>(*material) : std::make_shared<Material>();
    b_ownMaterial = true;
    return *material;
}

void MeshRenderer::OnSwitchedOn() { ActiveList<MeshRenderer>::Add(*this); }
void MeshRenderer::OnSwitchedOff() { ActiveList<MeshRenderer>::Remove(*this); }

}  // namespace engine
