#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/drawing/Material.h"

namespace MyGame {

// Gives the models below it a shader of the resources when it starts.
class RefreshChilds_Shader : public engine::Component {
public:
    void SetMaterial(engine::Material& material);         // that of the material `resourcesPath`
    void SetMaterial_Shader(engine::Material& material);  // `resourcesPath_Shader`

private:
    std::string resourcesPath;  // empty or "0": none
    std::string resourcesPath_Shader;
    engine::AssetRef<engine::Shader> shader;

    void OnStarted() override;

    static const engine::Class<RefreshChilds_Shader> listed;
};

}  // namespace MyGame
