#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/text/JsonForward.h"
#include "rules/Reward.h"

namespace MyGame {

class UI_GoldExpPannel;

// What the backend grants. The lobby scene has one for its panels.
class ItemManager : public engine::Component {
public:
    static engine::Ref<ItemManager> me;
    engine::Ref<UI_GoldExpPannel> goldExpCom;  // the bar with gold, diamonds and stamina
    void LocalResetGoldExpShow();              // lets it show the stock anew

    // Adds an answer such as {"item": ["1|100"], "talent": [12], "role": ["7|2"]} to the player's state and
    // shows it all.
    static void CreatLocalAndShowMoreTypeItems(const engine::Json& obj);

    static std::vector<ItemCount> MergeSameItemKey(const std::vector<ItemCount>& items);

    // The panel for rewards binds this.
    static engine::Callback<std::vector<Reward>> Action_ShowRewards;

private:
    void OnCreated() override { me = *this; }

    static const engine::Class<ItemManager> listed;
};

}  // namespace MyGame
