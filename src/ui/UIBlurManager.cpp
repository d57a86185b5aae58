/*
 * Finds the blur shader by name and keeps one material for it between calls.
 */
#include "ui/UIBlurManager.h"

#include "engine/drawing/Material.h"

namespace MyGame {

using namespace engine;

UIBlurManager::UIBlurManager() : shader(FindShader("Blur")) {}

// Storing the result keeps the material for the next call, and drops it once the shader is missing
// or unsupported.
const AssetRef<Material>& UIBlurManager::GetMaterial() { return material = CheckShaderAndCreatMat(shader, material); }

AssetRef<Material> UIBlurManager::CheckShaderAndCreatMat(const AssetRef<Shader>& shader,
                                                         const AssetRef<Material>& material)
{
    if (!shader || !shader->IsSupported()) return nullptr;
    if (material && material->shader == shader) return material;

    const auto made = std::make_shared<Material>();
    made->shader = shader;
    return made;
}

}  // namespace MyGame
