#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// "GO!!": opens a battle, which waits meanwhile.
class UI_XunHuanShowOver : public engine::Component {
public:
    void ShowNextWave();
};

}  // namespace MyGame
