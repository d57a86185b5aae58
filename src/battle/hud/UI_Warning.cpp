/*
 * Drives the boss banner in two steps: Show switches it on with its text, and Play gives the
 * background and the effect the same sprite and fires the animation trigger that the caller names.
 */
#include "battle/hud/UI_Warning.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace MyGame {

const engine::Class<UI_Warning> UI_Warning::listed = engine::Class<UI_Warning>("UI_Warning")
                                                         .Field("im_bg", &UI_Warning::im_bg)
                                                         .Field("im_effect", &UI_Warning::im_effect)
                                                         .Field("tx_des", &UI_Warning::tx_des);

void UI_Warning::Show(const std::string& des)
{
    object->SetActive(true);
    tx_des->text = des;
}

void UI_Warning::Play(const engine::AssetRef<engine::Sprite>& band, const char* trigger)
{
    im_bg->sprite = im_effect->sprite = band;
    engine::Animator::Fire(*object, trigger);
}

}  // namespace MyGame
