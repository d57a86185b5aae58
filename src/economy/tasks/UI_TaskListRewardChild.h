#pragma once
#include <cstdint>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/Items.h"

namespace MyGame {

// A chest that opens once enough daily tasks were rewarded.
class UI_TaskListRewardChild : public engine::Component {
public:
    void UpdateUI(int _heapOverCount, int id);
    bool B_CanTake() const { return b_canTake; }

private:
    engine::Ref<engine::Object> redPoint;
    engine::Ref<engine::Text> tx_need;  // tasks
    int _myID = 0;                      // line of its table
    bool b_canTake = false;

    // Its three looks; a tap shows what is inside, takes it, or does nothing.
    void SetLock();
    void SetCanGet();
    void SetGetOver();
    void SetLook(bool b_canGet, bool b_taken);

    void GetReward();
    void SaveData();
    void ShowItems();
    std::vector<ItemCount> Contents() const;
    static int64_t _IsOneHourGold(const ItemCount& reward);  // the count to give

    static const engine::Class<UI_TaskListRewardChild> listed;
};

}  // namespace MyGame
