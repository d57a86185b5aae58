/*
 * Handles two animation events: one switches on the second child of this object's parent and fires
 * "Active" on it, the other passes a sound object on to AudioControl.
 */
#include "progression/summon/AnimatorContrl.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "ui/AudioControl.h"

namespace MyGame {

using namespace engine;

const Class<AnimatorContrl> AnimatorContrl::listed =
    Class<AnimatorContrl>("AnimatorContrl")
        .Operation("Gacha_ActiveTrue_Show", &AnimatorContrl::Gacha_ActiveTrue_Show)
        .Operation("Gacha_Audio", &AnimatorContrl::Gacha_Audio);

void AnimatorContrl::Gacha_ActiveTrue_Show()
{
    Object& opened = *object->Parent()->Child(1);
    opened.SetActive(true);
    Animator::Fire(opened, "Active");
}

void AnimatorContrl::Gacha_Audio(Ref<Object> sound) { AudioControl::me->GoAuodio(sound); }

}  // namespace MyGame
