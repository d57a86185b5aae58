#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The base. The battle is lost when it has no hit points left.
class SupplyHome : public engine::Component {
public:
    static engine::Ref<SupplyHome> me;

    void SetDamage(float _damage, bool heal = false);
    void CreatHpSlider();  // whole again
    void GrowMeanwhile();  // by what the player has researched during the battle

    float _hp = 0;
    float _allhp = 0;

private:
    engine::Ref<engine::Text> tx_remainHp;
    engine::Ref<engine::Text> tx_damageHp;
    engine::Ref<engine::Animator> ani_hpDamage;

    void OnCreated() override { me = *this; }
    void OnStarted() override { CreatHpSlider(); }
    void SliderFillAmount();
    static const engine::Class<SupplyHome> listed;
};

}  // namespace MyGame
