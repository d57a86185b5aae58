#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Names what a build for internal tests would hide. It hides nothing.
class InterneTestHide : public engine::Component {
public:
    std::vector<engine::Ref<engine::Object>> hideObjs;

private:
    static const engine::Class<InterneTestHide> listed;
};

}  // namespace MyGame
