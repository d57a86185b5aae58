/*
 * Replaces the shader of each mesh renderer below, once at the start. Both setters fill and reuse
 * the same `shader` field, so whichever runs first decides what the other would apply. OnStarted
 * therefore picks one way for the whole pass.
 */
#include "ui/shaders/RefreshChilds_Shader.h"

#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<RefreshChilds_Shader> RefreshChilds_Shader::listed =
    Class<RefreshChilds_Shader>("RefreshChilds_Shader")
        .Field("resourcesPath", &RefreshChilds_Shader::resourcesPath)
        .Field("resourcesPath_Shader", &RefreshChilds_Shader::resourcesPath_Shader);

void RefreshChilds_Shader::OnStarted()
{
    // A material path wins over a shader path; resourcesPath_Shader counts only if this one is
    // empty or "0".
    const bool b_byMaterial = !resourcesPath.empty() && resourcesPath != "0";
    for (const Ref<MeshRenderer>& renderer : object->GetAllBelow<MeshRenderer>()) {
        b_byMaterial ? SetMaterial(renderer->OwnMaterial()) : SetMaterial_Shader(renderer->OwnMaterial());
        renderer->SetEnabled(false);
        renderer->SetEnabled(true);
    }
    // Lets go of the shader here, so a later call of either setter looks up its own path again.
    shader = nullptr;
}

void RefreshChilds_Shader::SetMaterial(Material& material)
{
    if (!shader) shader = UIManager::GetResourceMtShader(resourcesPath);
    material.shader = shader;
}

void RefreshChilds_Shader::SetMaterial_Shader(Material& material)
{
    if (!shader) shader = Resources::Get<Shader>(resourcesPath_Shader);
    material.shader = shader;
}

}  // namespace MyGame
