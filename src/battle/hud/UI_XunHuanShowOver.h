#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// "GO!!": opens a battle, which waits meanwhile.
class UI_XunHuanShowOver : public engine::Component {
public:
    void ShowNextWave();

private:
    engine::Ref<engine::Text> tx_title;

    engine::Routine OnlyHideAndSetIE();
    static const engine::Class<UI_XunHuanShowOver> listed;
};

}  // namespace MyGame
