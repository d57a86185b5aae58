/*
 * Plays the sound object of an effect through AudioControl, which must exist by then; PlayOf
 * passes over effects that carry no such component.
 */
#include "battle/effects/EffectAudio.h"

#include "engine/core/Class.h"
#include "ui/AudioControl.h"

namespace MyGame {

const engine::Class<EffectAudio> EffectAudio::listed =
    engine::Class<EffectAudio>("EffectAudio").Field("ef_Audio", &EffectAudio::ef_Audio);

void EffectAudio::GoAudio() { AudioControl::me->GoAuodio(ef_Audio); }

void EffectAudio::PlayOf(const engine::Object& effect)
{
    if (const engine::Ref<EffectAudio> sound = effect.Get<EffectAudio>()) sound->GoAudio();
}

}  // namespace MyGame
