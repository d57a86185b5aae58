#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The sound of an effect. Whoever shows the effect calls it.
class EffectAudio : public engine::Component {
public:
    engine::Ref<engine::Object> ef_Audio;

    void GoAudio();
    static void PlayOf(const engine::Object& effect);  // for one that may have no sound

private:
    static const engine::Class<EffectAudio> listed;
};

}  // namespace MyGame
