#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The tips of the loading screen, one after another.
class LoginLoadBarAction : public engine::Component {
public:
    void ShowNext();

private:
    engine::Ref<engine::Text> tx_des;
    int _id = 0;  // of the next tip

    static const engine::Class<LoginLoadBarAction> listed;
};

}  // namespace MyGame
