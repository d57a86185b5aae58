#pragma once
#include "engine/core/Component.h"

namespace engine {
template <class T>
class Class;
}

namespace MyGame {

// What the clips of a summon card call at their moments.
class AnimatorContrl : public engine::Component {
    void Gacha_ActiveTrue_Show();                                 // the opened card comes: the second child beside it
    void Gacha_Audio(engine::Ref<engine::Object> audioTemplate);  // see AudioControl::GoAuodio

    static const engine::Class<AnimatorContrl> listed;
};

}  // namespace MyGame
