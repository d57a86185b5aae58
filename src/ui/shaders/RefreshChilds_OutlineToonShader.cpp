/*
 * Swaps shaders once at the start, in one of two ways. With b_setRoles the listed roles go to
 * UIManager and the clipping fields here play no part. Otherwise each mesh renderer below passes
 * through SetMaterial.
 */
#include "ui/shaders/RefreshChilds_OutlineToonShader.h"

#include "engine/core/Class.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<RefreshChilds_OutlineToonShader> RefreshChilds_OutlineToonShader::listed =
    Class<RefreshChilds_OutlineToonShader>("RefreshChilds_OutlineToonShader")
        .Field("b_setRoles", &RefreshChilds_OutlineToonShader::b_setRoles)
        .Optional("roles", &RefreshChilds_OutlineToonShader::roles)
        .Field("b_alphaClipping", &RefreshChilds_OutlineToonShader::b_alphaClipping)
        .Field("_alphaCutoff", &RefreshChilds_OutlineToonShader::_alphaCutoff);

void RefreshChilds_OutlineToonShader::OnStarted()
{
    if (b_setRoles) {
        for (const ObjectRef& role : roles) UIManager::RereshMeshShader_FixOutLine_NoShared(role);
        return;
    }
    for (const Ref<MeshRenderer>& renderer : object->GetAllBelow<MeshRenderer>()) {
        SetMaterial(renderer->OwnMaterial());
        // Whatever its state before, the renderer ends up enabled.
        renderer->SetEnabled(false);
        renderer->SetEnabled(true);
    }
}

void RefreshChilds_OutlineToonShader::SetMaterial(Material& material)
{
    // "Unlit" may stand anywhere in the name, but the case must match. A material without a shader
    // gets the new one.
    if (material.shader && material.shader->assetName.find("Unlit") != std::string::npos) return;

    // Fetched for the first material that needs it, then kept for the others.
    if (!shader) shader = UIManager::GetSshader_FixOutLine();
    material.shader = shader;
    if (!b_alphaClipping) return;
    material.SetFloat("_AlphaClipping", 1);
    material.SetFloat("_AlphaCutoff", _alphaCutoff);
}

}  // namespace MyGame
