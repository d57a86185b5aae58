#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The bar with gold, diamonds and stamina.
class UI_GoldExpPannel : public engine::Component {
public:
    void HideAll();
    void Show_Gold_Diamond(bool b_silbTop);  // stamina, gold and diamonds; above other panels or not
};

}  // namespace MyGame
