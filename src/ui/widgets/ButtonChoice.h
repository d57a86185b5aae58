#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The parts of a role's choice button, for whoever fills it.
class ButtonChoice : public engine::Component {
public:
    engine::Ref<engine::Text> cost, haveCount;
    engine::Ref<engine::Image> mettleImage, jobImage, chPoint, detail;
    ObjectRef content;

private:
    static const engine::Class<ButtonChoice> listed;
};

}  // namespace MyGame
