#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_RewardIcon;

// A message with up to three items that something costs. What the player lacks is red.
class UI_PopComNeedItem : public engine::Component {
public:
    // An item is "line|count"; empty for none. The caller says what buttonOK does.
    void CallNeedItemCom(const std::string& item1, const std::string& item2, const std::string& item3,
                         const std::string& des, const std::string& btnName, const std::string& title);
    void BtnCloseSet();

    engine::Ref<engine::Button> buttonOK;

private:
    engine::Ref<engine::Text> tx_title, tx_des;
    std::vector<engine::Ref<UI_RewardIcon>> iconGrid;

    static const engine::Class<UI_PopComNeedItem> listed;
};

}  // namespace MyGame
