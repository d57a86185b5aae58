/*
 * Registers the row type of named numbers during static initialization, ahead of table loading.
 */
#include "data/Numbers.h"

#include "data/TableRows.h"

namespace MyGame {

// Serves dataMyM, dataGachaRole and dataTalentPassvie alike.
static const auto myRows = TableRows<MyDataClass>("MyDataClass")
                               .Field("type", &MyDataClass::type)
                               .Field("_count", &MyDataClass::_count)
                               .Field("rankItem1", &MyDataClass::rankItem1)
                               .Field("rankItem2", &MyDataClass::rankItem2);

}  // namespace MyGame
