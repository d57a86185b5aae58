/*
 * Picks one hardness for the whole scenery from the number of render targets and writes it to each
 * mesh renderer below the listed roots.
 */
#include "ui/shaders/ScenceTriplanarSet.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/services/Device.h"

namespace MyGame {

using namespace engine;

const Class<ScenceTriplanarSet> ScenceTriplanarSet::listed =
    Class<ScenceTriplanarSet>("ScenceTriplanarSet")
        .Field("contrlShadersParents", &ScenceTriplanarSet::contrlShadersParents);

void ScenceTriplanarSet::OnStarted()
{
    const int targets = Device::Info().renderTargets;
    Log("renderTargetCount[可支持渲染数量] : " + std::to_string(targets));  // as many as the device supports
    // A device with 4 targets gets 1.1, one with 5 gets 3.
    SetTriplanar(targets < 5 ? 1.1f : 3);
}

void ScenceTriplanarSet::SetTriplanar(float _setFloat)
{
    for (const ObjectRef& root : contrlShadersParents) {
        // An empty entry in the list is passed over, and the roots after it are still set.
        if (!root) continue;
        for (const Ref<MeshRenderer>& renderer : root->GetAllBelow<MeshRenderer>())
            renderer->OwnMaterial().SetFloat("_TriplanarHardness", _setFloat);
    }
}

}  // namespace MyGame
