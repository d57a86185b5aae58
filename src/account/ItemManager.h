#pragma once
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

class UI_GoldExpPannel;

// Applies what the backend grants.
class ItemManager : public engine::Component {
public:
    static engine::Ref<ItemManager> me;

    engine::Ref<UI_GoldExpPannel> goldExpCom;  // the bar with gold, diamonds and stamina
    void LocalResetGoldExpShow();              // shows the present stock

    // An answer such as {"item": ["1|100"], "talent": [12], "role": ["7|2"]}: adds all of it to the player's
    // state and shows it.
    void CreatLocalAndShowMoreTypeItems(const engine::Json& obj);

private:
    void OnCreated() override { me = *this; }
};

}  // namespace MyGame
