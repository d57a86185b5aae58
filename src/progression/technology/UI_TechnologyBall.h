#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/Technology.h"

namespace MyGame {

// What one node of the technology track looks like.
class UI_TechnologyBall : public engine::Component {
public:
    enum class State { locked, available, activated };

    engine::Ref<engine::Button> ball;  // carries the tooltip

    void SetMe(Rules::TechnologyNode node);
    void Describe(Rules::TechnologyNode node);  // in the tooltip, with all that the player has of its kind
    void Show(State state);
    void ShowActivation();  // the player has just paid for it

private:
    engine::Ref<engine::Slider> slider_active;     // the way to it
    engine::Ref<engine::Image> im_icon, im_light;  // the second behind an activated one
    engine::Ref<engine::Object> im_next, mask;     // around the available one; over all that are not activated
    engine::Ref<engine::Text> tx_des;
    engine::Ref<engine::Object> need;  // the price
    engine::Ref<engine::Image> im_need;
    engine::Ref<engine::Text> tx_need;

    static const engine::Class<UI_TechnologyBall> listed;
};

}  // namespace MyGame
