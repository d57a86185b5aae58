#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The base of the modes that are not played; the loop mode has SupplyHome. Nothing hurts it.
class Home : public engine::Component {
public:
    static engine::Ref<Home> me;
    static float _hp, _allhp;
    static bool b_isFalure;  // it has fallen

private:
    engine::Ref<engine::Text> tx_hp, tx_hp_TY;

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    void ShowHp();

    static const engine::Class<Home> listed;
};

}  // namespace MyGame
