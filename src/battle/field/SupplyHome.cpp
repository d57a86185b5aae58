/*
 * Keeps the base's hit points and their display. The maximum is worked out from the player's saved
 * progress, at the start and again when that progress may have grown. Damage and healing keep the
 * value between zero and the maximum, each change renews the number on show, and reaching zero
 * calls GameManager's VictorySet.
 */
#include "battle/field/SupplyHome.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"

namespace MyGame {

engine::Ref<SupplyHome> SupplyHome::me;

const engine::Class<SupplyHome> SupplyHome::listed = engine::Class<SupplyHome>("SupplyHome")
                                                         .Static("me", &SupplyHome::me)
                                                         .Field("_hp", &SupplyHome::_hp)
                                                         .Field("_allhp", &SupplyHome::_allhp)
                                                         .Field("tx_remainHp", &SupplyHome::tx_remainHp)
                                                         .Field("tx_damageHp", &SupplyHome::tx_damageHp)
                                                         .Field("ani_hpDamage", &SupplyHome::ani_hpDamage);

static float HitPointsOfToday()
{
    constexpr int plainHp = 50;
    const SaveManager& save = *SaveManager::me;
    // The tech value is cut to a whole number before the bonus multiplies the sum: a tech value of
    // 20 and a bonus of 0.1 give (20 + 50) * 1.1 = 77.
    return (int(save.GetTechFloat(TechAtt::baseHp)) + plainHp) * (1 + save.AWGetTaritsDic_BaseHP());
}

void SupplyHome::CreatHpSlider()
{
    _hp = _allhp = HitPointsOfToday();
    ani_hpDamage->SetTrigger("Idle");
    SliderFillAmount();
}

void SupplyHome::GrowMeanwhile()
{
    const float more = HitPointsOfToday() - _allhp;
    // The maximum never shrinks during a battle, and a base that has fallen is not revived by
    // research.
    if (more <= 0 || _hp <= 0) return;
    _allhp += more;
    // Both values grow by the same amount, so the damage taken stays: 40 of 70 becomes 47 of 77,
    // still 30 short.
    _hp += more;
    SliderFillAmount();
}

void SupplyHome::SetDamage(float _damage, bool heal)
{
    _hp = heal ? std::min(_allhp, _hp + _damage) : std::max(0.f, _hp - _damage);
    SliderFillAmount();
    tx_damageHp->text = "-" + std::to_string(int(_damage));
    AudioControl::me->GoGUIAudio("hitHome");
    ani_hpDamage->SetTrigger("Atk");

    if (_hp <= 0) GameManager::gameManager->VictorySet();
}

void SupplyHome::SliderFillAmount()
{
    constexpr engine::Colour color_red{225 / 255.f, 50 / 255.f, 0};
    // Cuts off the fraction, so a base with 0.6 left shows 0 and still stands.
    tx_remainHp->text = std::to_string(int(_hp));
    // Exactly half counts as red, such as 35 of 70. Healing above half brings the default colour
    // back.
    tx_remainHp->colour = _hp <= _allhp * 0.5f ? color_red : engine::Colour{};
}

}  // namespace MyGame
