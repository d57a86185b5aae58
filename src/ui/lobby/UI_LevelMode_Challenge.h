#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The entry to the challenges: four kinds, each with three levels and three tries.
class UI_LevelMode_Challenge : public engine::Component {
public:
    void MinusLocalCount(int type);  // a try was used

private:
    std::vector<engine::Ref<engine::Button>> btn_levels;  // by the row of the challenge table: three of each kind
    std::vector<engine::Ref<engine::Text>> tx_remainCounts;
    engine::Ref<engine::Text> tx_remainCount_input;  // of all kinds
    std::vector<ObjectRef> tansferIcons;             // 58 to 61: what can be won today

    void OnStarted() override;
    void ShowTries();
    bool B_TypeIsOpen(int type) const;

    static const engine::Class<UI_LevelMode_Challenge> listed;
};

}  // namespace MyGame
