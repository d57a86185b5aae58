/*
 * Lists the table's one column and answers the platform name from row 0, or an empty text while no
 * table is there.
 */
#include "content/PlatformManager.h"

#include "data/TableRows.h"
#include "engine/assets/Resources.h"

namespace MyGame {

static const auto listed =
    TableRows<PlatformManager>("PlatformManager").Field("platformName", &PlatformManager::platformName);

std::string PlatformName()
{
    const TableRef<PlatformManager> platform =
        engine::Resources::Get<DataTableObject<PlatformManager>>("PlatformManager");
    return platform ? platform[0].platformName : "";
}

}  // namespace MyGame
