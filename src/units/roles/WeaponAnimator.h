#pragma once
#include <string>

#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace engine {
class Controller;
}

namespace MyGame {

// Stands on the model of a weapon that brings its own way of being handled.
class WeaponAnimator : public engine::Component {
public:
    engine::AssetRef<engine::Controller> newAnimator;  // for the model of the role that carries it

    bool haveReadyEffect = false;  // shown with each shot
    std::string weaReadyEffectName;
    bool efNeedParent = false;  // at this point, else at the model
    engine::Ref<engine::Object> weaEFPoint;

private:
    static const engine::Class<WeaponAnimator> listed;
};

}  // namespace MyGame
