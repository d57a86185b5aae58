#pragma once
#include <array>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace engine {
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// Lets rewards fly to where they are counted, so that players see where they went.
class GoldActionManager : public engine::Component {
public:
    static engine::Callback<int, int> Action_ShowOnlyOneItem;       // an item and how many; up to 20 icons fly
    static engine::Callback<int, engine::Vec2> Action_ShowDIYItem;  // one icon from this place; {0, 0}: the middle
    static engine::Callback<int> Action_ShowOnlyOneCard;            // a role
    static engine::Callback<> Action_ShowCurrency;                  // what waits in SaveManager::dic_delayItemShow

private:
    engine::Ref<engine::Object> goldObj, diamondObj, boxObj, carObj;  // templates of what flies
    engine::Ref<engine::Object> middlePoint;                          // where it starts

    // Where it ends.
    engine::Ref<engine::Object> end_goldPoint, end_diamondPoint, end_tiliPoint, end_skillPoint, end_beerPoint,
        end_taskPoint, end_rolePoint, end_userEXP;
    engine::Ref<engine::Object> effect_gold, effect_diamond;

    // Twenty icons that scatter over a ring of points before they fly on. Only one kind at a time uses a ring,
    // except for the last one.
    struct Ring {
        std::vector<engine::Ref<engine::Object>> points;
        std::vector<engine::Ref<engine::Object>> icons;
        std::vector<engine::RoutineHandle> flights;
        bool b_busy = false;
    };
    std::vector<engine::Ref<engine::Object>> pos_gold, pos_diamond, pos_other;
    std::array<Ring, 3> rings;
    engine::RoutineHandle co_effect;

    void OnCreated() override;
    void GetDataAndGoAction(int _itemLine, int _addCount);
    void DIYItemAction(int _itemLine, engine::Vec2 startPos);
    void StartNextCardAction(int _chKey);
    void ShowCurrencyAction();

    static const engine::Class<GoldActionManager> listed;
};

}  // namespace MyGame
