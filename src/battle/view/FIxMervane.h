#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Gives the scenery shaders that every phone can draw, once the field is set up.
class FIxMervane : public engine::Component {
private:
    ObjectRef scenery;  // may be missing
    bool b_restOver = false;

    void OnFrame() override;

    static const engine::Class<FIxMervane> listed;
};

}  // namespace MyGame
