#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/drawing/Material.h"

namespace MyGame {

// Gives the models below it the fallback shader when it starts.
class RefreshChilds_OutlineToonShader : public engine::Component {
public:
    void SetMaterial(engine::Material& material);  // an unlit one stays as it is

private:
    bool b_setRoles = false;  // `roles` instead, and only where the device needs it
    std::vector<ObjectRef> roles;
    bool b_alphaClipping = false;
    float _alphaCutoff = 0;
    engine::AssetRef<engine::Shader> shader;

    void OnStarted() override;

    static const engine::Class<RefreshChilds_OutlineToonShader> listed;
};

}  // namespace MyGame
