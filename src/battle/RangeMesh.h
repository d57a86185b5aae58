#pragma once
#include "engine/core/Component.h"
#include "units/BodyBox.h"

namespace MyGame {

// The ring that shows how far a role reaches. It knows who stands in it.
class RangeMesh : public engine::Component {
public:
    bool lockEnter = false;  // nobody new counts
    void ResetAllColor();    // it closes
};

}  // namespace MyGame
