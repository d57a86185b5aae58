/*
 * Extends the loaded game tables by two more, which are looked up among the resources by path.
 */
#include "backend/Tables.h"

#include "data/Numbers.h"
#include "data/Weapons.h"
#include "engine/assets/Resources.h"

namespace MyGame::Backend {

template <class Row>
static TableRef<Row> FindTable(std::string_view path)
{
    return engine::Resources::Get<typename TableRef<Row>::Object>(path);
}

Tables WithPanelTables(const GameTables& loaded)
{
    // The first value fills the GameTables base, the others the members in their declared order.
    return {loaded, FindTable<MyDataClass>("Data/DataRankReward_Season"),
            FindTable<WeaponEntryDataClass>("Data/DataEntry")};
}

}  // namespace MyGame::Backend
