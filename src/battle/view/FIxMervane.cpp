/*
 * Changes shaders on the scenery, once: OnFrame waits for GameManager::b_init and then shuts
 * itself off through b_restOver. Each mesh renderer's shader name is looked up in an ordered
 * table, and a match takes its shader from a resource material.
 */
#include "battle/view/FIxMervane.h"

#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "engine/drawing/Renderer.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<FIxMervane> FIxMervane::listed =
    engine::Class<FIxMervane>("FIxMervane").Optional("scenery", &FIxMervane::scenery);

// The resource material that has the safe shader; null when this one is safe. The first rule that fits counts.
static const char* SafeMaterialFor(const std::string& shaderName)
{
    static constexpr struct {
        const char *inName, *material;
    } rules[] = {
        {"Transparent/Cutout", "ShaderMt_TransparentDiffuse"},
        {"Cutout", "ShaderMt_Cutout"},
        {"Mobile", "ShaderMt_MobileDiffuse"},
        {"Transparent/Diffuse", "ShaderMt_TransparentDiffuse"},
        {"Ground", "ShaderMt_Ground"},
    };
    // The test looks for a part of the name, so order counts: "Transparent/Cutout/Diffuse"
    // contains both of the first two entries and must get ShaderMt_TransparentDiffuse, not
    // ShaderMt_Cutout.
    for (const auto& rule : rules)
        if (shaderName.find(rule.inName) != std::string::npos) return rule.material;
    return nullptr;
}

void FIxMervane::OnFrame()
{
    if (b_restOver || !GameManager::b_init) return;
    b_restOver = true;
    if (!scenery) return;

    for (const auto& renderer : scenery->GetAllBelow<engine::MeshRenderer>(true)) {
        if (!renderer->material || !renderer->material->shader) continue;
        if (const char* safe = SafeMaterialFor(renderer->material->shader->assetName))
            renderer->OwnMaterial().shader = UIManager::GetResourceMtShader(safe);
    }
}

}  // namespace MyGame
