#pragma once
#include <map>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Lets rewards fly to where they are counted, so that players see where they went.
class GoldActionManager : public engine::Component {
public:
    static engine::Callback<int, int> Action_ShowOnlyOneItem;       // an item and how many; up to 20 icons fly
    static engine::Callback<int, engine::Vec2> Action_ShowDIYItem;  // one icon, from this position; {0, 0}: the middle
    static engine::Callback<int> Action_ShowOnlyOneCard;            // a role
    static engine::Callback<> Action_ShowCurrency;  // what waits in SaveManager::dic_delayItemShow and dic_delayBoxShow
    static engine::Callback<> Action_EndFlights;    // another view comes, without the counters that they fly to

    engine::Object& StartPoint_OneItem() const { return *middlePoint; }
    engine::Object& EndPoint_OneItem(int _itemLine) const;  // the counter that is seen, else a place for it
    void StopAllEffect();
    void Test();  // some gold and diamonds, to look at the tuning

private:
    ObjectRef flying;               // whatever is on its way, and the icons that wait for the next flight
    ObjectRef goldObj, diamondObj;  // templates: one of many icons, of gold and of any item
    ObjectRef boxObj;               // a single icon
    ObjectRef carObj;               // a role: its frame, its head
    ObjectRef middlePoint;          // where they start

    // Where they scatter to, and where they end when no counter is seen.
    std::vector<ObjectRef> pos_gold, pos_diamond, pos_other;
    ObjectRef end_goldPoint, end_diamondPoint, end_tiliPoint, end_skillPoint, end_beerPoint, end_taskPoint,
        end_rolePoint, end_userEXP;
    ObjectRef effect_gold, effect_diamond;

    // Real seconds.
    float _moveTime_min = 0.15f, _moveTime_max = 1.5f;
    float _scaleTime_min = 0.4f, _scaleTime_max = 0.8f;
    float _startScale_min = 0, _startScale_max = 1;
    float _flyTime = 0.4f;
    float _addWaitTime = 0.05f;

    using Pool = std::map<int, ObjectRef>;                   // by the position in the ring
    Pool dic_saveGold, dic_saveOthers, dic_saveDiamond;      // of the first, second and third ring
    bool b_posCoinDoing = false, b_posDiamondDoing = false;  // the first and the second ring are taken

    void OnCreated() override;

    void GetDataAndGoAction(int itemLine, int _addCount);
    void GoAction(int itemLine, int _addCount);
    engine::Object& CreatCoin(int _pos, Pool& pool, const engine::Object& original);
    float Arrival() const;  // game seconds until the first icons are there
    engine::Routine CallEffect(int _itemLine, int _count);
    void ON_Effect(int _itemLine);
    void OFF_Effect(int _itemLine);

    void ShowCurrencyAction();
    void EndFlights();
    engine::Routine ShowBoxIE();
    void DIYItemAction(int _itemLine, engine::Vec2 startPos);
    void FlyOneIcon(int _itemLine, engine::Vec3 start);
    void StartNextCardAction(int _chKey) { StartRoutine(StartNextCardActionIE(_chKey)); }
    engine::Routine StartNextCardActionIE(int _chKey);

    static const engine::Class<GoldActionManager> listed;
};

}  // namespace MyGame
