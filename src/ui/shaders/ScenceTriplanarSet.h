#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Sets how hard the three projections of the scenery's textures meet: softer on a weak device.
class ScenceTriplanarSet : public engine::Component {
public:
    void SetTriplanar(float _setFloat);

private:
    std::vector<ObjectRef> contrlShadersParents;

    void OnStarted() override;

    static const engine::Class<ScenceTriplanarSet> listed;
};

}  // namespace MyGame
