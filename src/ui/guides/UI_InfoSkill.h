#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Two pages about the player's skills. A touch on the second leads on to a picture tip, and then to the guide hand.
class UI_InfoSkill : public engine::Component {
public:
    void StartInfoSkill();
    void NextInfo();

private:
    ObjectRef skillPannel, info1, info2;
    bool closeReady = false;

    engine::Routine CloseIE();

    static const engine::Class<UI_InfoSkill> listed;
};

}  // namespace MyGame
