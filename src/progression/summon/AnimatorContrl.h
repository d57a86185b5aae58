#pragma once

#include "engine/core/Component.h"

namespace MyGame {

// Receives the events of the summon's card animations.
class AnimatorContrl : public engine::Component {
public:
    void Gacha_ActiveTrue_Show();  // the opened card, second child of this object's parent, takes over
    void Gacha_Audio(engine::Ref<engine::Object> sound);

    static const engine::Class<AnimatorContrl> listed;
};

}  // namespace MyGame
