#pragma once
#include "data/Common.h"

namespace MyGame {

NAMED_ENUM(StoreItemType, item, role, talent);
NAMED_ENUM(GfitPackType, no, foreverPack, dayPack, weekPack, rolePack, offADPack, firstPayPack, linkagePack,
           chapterPack, passNormalPack, passHighPack);

// Something on sale.
struct StoreItemDataClass {
    std::string name;
    std::string tip;
    std::string backendID;  // its product in the purchase catalogue, if it costs real money
    StoreItemType type{};
    int _line = 0;   // of the item, role or talent
    int _count = 0;  // sold at once
    ItemQuality quality{};
    int _needItem = 0;    // what it is paid with: 20 diamonds, 9999 real money
    int _needCount = 0;   // the price; 0 or less: free
    int _needUserLv = 0;  // chapter packs: the loop layer that opens them
    float _prop = 0;      // chapter packs: the former price, shown crossed out
    GfitPackType giftPackType{};
    int _buyLimit = 0;
    int _refreshNeedDay = 0;  // unused
    std::string linkageID;    // linked packs: "chain=place in it"; chapter packs: the bonus label
    std::string des;
    std::string tip_des;
};
TABLE_CLASSES(StoreItemDataClass);

}  // namespace MyGame
