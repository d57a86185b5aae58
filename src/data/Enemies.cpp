/*
 * Ties column names to the members of the two enemy row types. Each list is a static object of
 * this file, so it is made during static initialisation and no function here has to be called for
 * it. The texts are independent of the member pointers: renaming a member does not rename its
 * column.
 */
#include "data/Enemies.h"

#include "data/TableRows.h"

namespace MyGame {

// Covers all the members of EnemyDataClass, in the order of the struct. A member added there needs
// a Field call here too, or this list doesn't know it and it keeps the default from the header.
static const auto enemyRows = TableRows<EnemyDataClass>("EnemyDataClass")
                                  .Field("name", &EnemyDataClass::name)
                                  .Field("prefab", &EnemyDataClass::prefab)
                                  .Field("tip", &EnemyDataClass::tip)
                                  .Field("_hp", &EnemyDataClass::_hp)
                                  .Field("_defenWL", &EnemyDataClass::_defenWL)
                                  .Field("_defenYS", &EnemyDataClass::_defenYS)
                                  .Field("_range", &EnemyDataClass::_range)
                                  .Field("_rateTime", &EnemyDataClass::_rateTime)
                                  .Field("_moveSpeed", &EnemyDataClass::_moveSpeed)
                                  .Field("_skillID1", &EnemyDataClass::_skillID1)
                                  .Field("_skillID2", &EnemyDataClass::_skillID2)
                                  .Field("_skillID3", &EnemyDataClass::_skillID3)
                                  .Field("_levelUpPer", &EnemyDataClass::_levelUpPer)
                                  .Field("bulletPrefab", &EnemyDataClass::bulletPrefab)
                                  .Field("icon", &EnemyDataClass::icon)
                                  .Field("des", &EnemyDataClass::des)
                                  .Field("awkHandbookLevel", &EnemyDataClass::awkHandbookLevel)
                                  .Field("type", &EnemyDataClass::type)
                                  .Field("isInHandBook", &EnemyDataClass::isInHandBook);

// tankIDs is taken as one text; nothing here splits it into numbers.
static const auto tuYangEnemysRows = TableRows<TuYangEnemysDataClass>("TuYangEnemysDataClass")
                                         .Field("name", &TuYangEnemysDataClass::name)
                                         .Field("tankIDs", &TuYangEnemysDataClass::tankIDs)
                                         .Field("_tankLevel", &TuYangEnemysDataClass::_tankLevel);

}  // namespace MyGame
