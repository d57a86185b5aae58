/*
 * Registers the item row with the engine's table classes while static objects are initialized, so
 * it must have run before item tables are loaded.
 */
#include "data/Items.h"

#include "data/TableRows.h"
#include "engine/drawing/Texture.h"

namespace MyGame {

// Nothing reads this constant; its initializer does the work. It lists the class as
// "ItemDataClassObject" and then adds the columns one by one. Unused columns such as _useWay keep
// their place in that order.
static const auto itemRows = TableRows<ItemDataClass>("ItemDataClass")
                                 .Field("name", &ItemDataClass::name)
                                 .Field("tip", &ItemDataClass::tip)
                                 .Field("type", &ItemDataClass::type)
                                 .Field("quality", &ItemDataClass::quality)
                                 .Field("id", &ItemDataClass::id)
                                 .Field("idTips", &ItemDataClass::idTips)
                                 .Field("icon", &ItemDataClass::icon)
                                 .Field("getWay", &ItemDataClass::getWay)
                                 .Field("_useWay", &ItemDataClass::_useWay)
                                 .Field("des", &ItemDataClass::des)
                                 .Field("tip_des", &ItemDataClass::tip_des);

}  // namespace MyGame
