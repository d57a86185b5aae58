#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// A text that tells how many of an item the player has. For screens that cover the lobby's own counters.
class UI_ItemCount : public engine::Component {
    int item = 0;
    int shown = -1;

    void OnFrame() override;

    static const engine::Class<UI_ItemCount> listed;
};

}  // namespace MyGame
