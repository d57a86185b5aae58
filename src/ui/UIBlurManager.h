#pragma once
#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/drawing/Camera.h"

namespace MyGame {

// What blurs a camera's frame with a shader of two passes.
class UIBlurManager : public engine::CameraHook {
public:
    engine::AssetRef<engine::Shader> shader;  // "Blur" unless the scene names another

    // None when this device cannot blur.
    const engine::AssetRef<engine::Material>& GetMaterial();

    // That material if it uses the shader already, else a new one; none for a missing or unsupported shader.
    static engine::AssetRef<engine::Material> CheckShaderAndCreatMat(
        const engine::AssetRef<engine::Shader>& shader, const engine::AssetRef<engine::Material>& material);

protected:
    UIBlurManager();

private:
    engine::AssetRef<engine::Material> material;
};

}  // namespace MyGame
