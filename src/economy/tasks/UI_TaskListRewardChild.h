#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/Items.h"

namespace MyGame {

// A chest that opens once enough daily tasks were rewarded.
class UI_TaskListRewardChild : public engine::Component {
public:
    void UpdateUI(int _heapOverCount, int id);
    std::vector<ItemCount> Contents() const;

private:
    engine::Ref<engine::Object> redPoint;
    engine::Ref<engine::Text> tx_need;  // tasks
    int _myID = 0;                      // line of its table

    enum class Look { locked, canGet, getOver };
    void SetLook(Look look);
    void GetReward();

    static const engine::Class<UI_TaskListRewardChild> listed;
};

}  // namespace MyGame
