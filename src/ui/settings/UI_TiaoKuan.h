#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Opens the legal pages: those of the operators' web site in the browser, or the game's own while no site is set.
class UI_TiaoKuan : public engine::Component {
public:
    void GoTiaoKuan();  // terms of service
    void GoYinSi();     // privacy

private:
    static const engine::Class<UI_TiaoKuan> listed;
};

}  // namespace MyGame
