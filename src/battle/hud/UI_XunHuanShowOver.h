#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// "GO!!": opens a battle, which waits meanwhile.
class UI_XunHuanShowOver : public engine::Component {
public:
    // Without b_xunhuanGoNext it names a wave instead, and the battle goes on.
    void ShowNextWave(int _nextWave, bool b_xunhuanGoNext);

private:
    engine::Ref<engine::Text> tx_stage, tx_title;

    engine::Routine OnlyHideAndSetIE(float _delay, bool b_xunhuanGoNext);
    static const engine::Class<UI_XunHuanShowOver> listed;
};

}  // namespace MyGame
