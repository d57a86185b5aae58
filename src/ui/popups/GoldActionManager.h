#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/animation/Tween.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Lets rewards fly to where they are counted, so that players see where they went.
class GoldActionManager : public engine::Component {
public:
    static engine::Callback<int, int> Action_ShowOnlyOneItem;       // an item and how many; up to 20 icons fly
    static engine::Callback<int, engine::Vec2> Action_ShowDIYItem;  // one icon, from this place; {0, 0}: the middle
    static engine::Callback<int> Action_ShowOnlyOneCard;            // a role
    static engine::Callback<> Action_ShowCurrency;                  // what waits in SaveManager::dic_delayItemShow

private:
    engine::Ref<engine::Object> diamondObj;   // templates: one of many icons
    engine::Ref<engine::Object> boxObj;       // a single icon
    engine::Ref<engine::Object> carObj;       // a role: its frame, its head
    engine::Ref<engine::Object> middlePoint;  // where they start

    // Where they end.
    engine::Ref<engine::Object> end_goldPoint, end_diamondPoint, end_tiliPoint, end_skillPoint, end_beerPoint,
        end_taskPoint, end_rolePoint, end_userEXP;
    engine::Ref<engine::Object> effect_gold, effect_diamond;

    struct Coin {
        engine::Ref<engine::Object> icon;
        engine::Tween flight;
    };
    std::vector<Coin> coins;  // used again and again
    size_t nextCoin = 0;

    void OnCreated() override;
    engine::Object& EndPoint_OneItem(int _itemLine) const;

    void GetDataAndGoAction(int _itemLine, int _addCount);
    void ActionMe(int _itemLine, int place);
    engine::Routine CallEffect(int _itemLine, int _count);
    void ShowCurrencyAction();
    void DIYItemAction(int _itemLine, engine::Vec2 startPos);
    void StartNextCardAction(int _chKey);

    static const engine::Class<GoldActionManager> listed;
};

}  // namespace MyGame
