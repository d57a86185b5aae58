#pragma once
#include "data/Common.h"

namespace engine {
class Sprite;
}

namespace MyGame {

NAMED_ENUM(ItemType, exp, gold, gemChip, weaponChip, bprint, bprintHigh, other, randomBox, moreBox, timeBox,
           timeOverBox, weaponDog, bossItem);

// An item, or a pack of the store. Its line is the item id.
struct ItemDataClass {
    std::string name;
    std::string tip;
    ItemType type{};  // unused
    ItemQuality quality{};
    std::string id;      // packs: what is inside, "20=300|r11=1"
    std::string idTips;  // packs: their picture
    engine::AssetRef<engine::Sprite> icon;
    std::string getWay;  // unused
    int _useWay = 0;     // unused
    std::string des;
    std::string tip_des;
};
TABLE_CLASSES(ItemDataClass);

}  // namespace MyGame
