#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Opens the operators' legal pages in the browser.
class UI_TiaoKuan : public engine::Component {
public:
    void GoTiaoKuan();  // terms of service
    void GoYinSi();     // privacy

private:
    static const engine::Class<UI_TiaoKuan> listed;
};

}  // namespace MyGame
