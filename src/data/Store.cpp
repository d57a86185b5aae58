/*
 * Registers the row type for everything on sale during static initialization. The random store and
 * the diamond, money, talent chip and season stores are all tables of this one type, so a changed
 * column touches each of them.
 */
#include "data/Store.h"

#include "data/TableRows.h"

namespace MyGame {

// The price takes two columns: _needItem 20 with _needCount 60 means 60 diamonds, and a count of 0
// makes the offer free. Some columns depend on giftPackType: for chapter packs, _needUserLv is a
// loop layer, _prop the former price and linkageID a label.
static const auto storeItemRows = TableRows<StoreItemDataClass>("StoreItemDataClass")
                                      .Field("name", &StoreItemDataClass::name)
                                      .Field("tip", &StoreItemDataClass::tip)
                                      .Field("backendID", &StoreItemDataClass::backendID)
                                      .Field("type", &StoreItemDataClass::type)
                                      .Field("_line", &StoreItemDataClass::_line)
                                      .Field("_count", &StoreItemDataClass::_count)
                                      .Field("quality", &StoreItemDataClass::quality)
                                      .Field("_needItem", &StoreItemDataClass::_needItem)
                                      .Field("_needCount", &StoreItemDataClass::_needCount)
                                      .Field("_needUserLv", &StoreItemDataClass::_needUserLv)
                                      .Field("_prop", &StoreItemDataClass::_prop)
                                      .Field("giftPackType", &StoreItemDataClass::giftPackType)
                                      .Field("_buyLimit", &StoreItemDataClass::_buyLimit)
                                      .Field("_refreshNeedDay", &StoreItemDataClass::_refreshNeedDay)
                                      .Field("linkageID", &StoreItemDataClass::linkageID)
                                      .Field("des", &StoreItemDataClass::des)
                                      .Field("tip_des", &StoreItemDataClass::tip_des);

}  // namespace MyGame
