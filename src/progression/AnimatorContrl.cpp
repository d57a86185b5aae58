/*
 * Gives animation clips two operations to call by name: one reveals and animates a card, the other
 * passes a sound template to AudioControl.
 */
#include "progression/AnimatorContrl.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "ui/AudioControl.h"

namespace MyGame {

const engine::Class<AnimatorContrl> AnimatorContrl::listed =
    engine::Class<AnimatorContrl>("AnimatorContrl")
        .Operation("Gacha_ActiveTrue_Show", &AnimatorContrl::Gacha_ActiveTrue_Show)
        .Operation("Gacha_Audio", &AnimatorContrl::Gacha_Audio);

void AnimatorContrl::Gacha_ActiveTrue_Show()
{
    // Found by position: reordering the parent's children would reveal another object.
    engine::Object& card = *object->Parent()->Child(1);
    card.SetActive(true);
    engine::Animator::Fire(card, "Active");
}

void AnimatorContrl::Gacha_Audio(engine::Ref<engine::Object> audioTemplate)
{
    AudioControl::me->GoAuodio(audioTemplate);
}

}  // namespace MyGame
