/*
 * Swaps the fill and the background of a hit-point bar together, between a normal and a red pair
 * of sprites. It keeps no note of which pair is on and has no threshold of its own: the caller
 * decides when to turn red and when to turn back.
 */
#include "battle/hud/UI_HpSlider.h"

#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

namespace MyGame {

// The two optional parts may be missing on a bar, so whoever uses them has to test them first.
const engine::Class<UI_HpSlider> UI_HpSlider::listed = engine::Class<UI_HpSlider>("UI_HpSlider")
                                                           .Field("blood", &UI_HpSlider::blood)
                                                           .Field("bloodBG", &UI_HpSlider::bloodBG)
                                                           .Optional("blockIMG", &UI_HpSlider::blockIMG)
                                                           .Optional("zsSlider", &UI_HpSlider::zsSlider)
                                                           .Field("normalBlood", &UI_HpSlider::normalBlood)
                                                           .Field("normalBG", &UI_HpSlider::normalBG)
                                                           .Field("redBlood", &UI_HpSlider::redBlood)
                                                           .Field("redBg", &UI_HpSlider::redBg);

void UI_HpSlider::BloodChangeToRed()
{
    blood->sprite = redBlood;
    bloodBG->sprite = redBg;
}

void UI_HpSlider::BloodChangeToReset()
{
    blood->sprite = normalBlood;
    bloodBG->sprite = normalBG;
}

}  // namespace MyGame
