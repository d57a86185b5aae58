/*
 * Fills the tables in GameTables from a constant list that pairs asset paths with members.
 * LoadTables walks the list and calls each entry's function, which asks the source for the asset
 * and stores it in its member. To add a table, declare a member in GameTables and add an entry
 * here. A table that could not be had is left empty without a message from this code, and the
 * error comes only when something reads it.
 */
#include "data/GameTables.h"

#include "data/Enemies.h"
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Numbers.h"
#include "data/Roles.h"
#include "data/Skills.h"
#include "data/Store.h"
#include "data/Talents.h"
#include "data/Tasks.h"
#include "data/Weapons.h"

namespace MyGame {

// The member is a template argument, so each table gets a function of its own while all share one
// signature. This lets tables of different row types stand in the same array.
template <auto table>
static void Fill(GameTables& tables, const TableSource& source, std::string_view path)
{
    // The member is a TableRef, and its Object is the asset class for exactly that row type.
    auto& filled = tables.*table;
    using Object = typename std::remove_reference_t<decltype(filled)>::Object;
    // The source is told the wanted type, and the cast checks it once more: an asset with other
    // rows turns into null, not into a table read wrongly. The assignment also replaces what the
    // member held, so loading again can empty a table.
    filled = std::dynamic_pointer_cast<Object>(source(path, typeid(Object)));
}

namespace {
struct TablePlace {
    std::string_view path;
    void (*fill)(GameTables& tables, const TableSource& source, std::string_view path);
};
}  // namespace

// The paths go to the source just as they stand, so odd spellings such as "Passvie" and the entry
// without a folder must not be tidied here alone. Each entry fills a different member and none
// reads another's table, so the order has no effect on what a member gets.
constexpr TablePlace places[] = {
    {"Data/DataTank(RO)(Cloud)", Fill<&GameTables::dataTankM>},
    {"Data/DataWeapon(Cloud)", Fill<&GameTables::dataWeaponM>},
    {"Data/DataMy", Fill<&GameTables::dataMyM>},
    {"Data/DataEnemy(RO)", Fill<&GameTables::dataEnemyM>},
    {"Data/DataEnemySkill", Fill<&GameTables::dataEnemySkillM>},
    {"Data/DataSkill_Passvie", Fill<&GameTables::dataPassiveSkillM>},
    {"Data/DataSkill_Trigger", Fill<&GameTables::dataSkillTriggerM>},
    {"Data/DataSkill_TriggerWeapon", Fill<&GameTables::dataSkillTriggerWeaponM>},
    {"Data/DataSkill_TriggerTransfer", Fill<&GameTables::dataSkillTriggerTansfer>},
    {"Data/DataUpAttributes", Fill<&GameTables::upAttributesDataM>},
    {"Data/DataGroup_GrouPavSkill", Fill<&GameTables::dataGroupSkillM>},
    {"Data/DataTechnology(Cloud)", Fill<&GameTables::dataTechnologyM>},
    {"Data/LevelSet/DataLevelBossFight(Cloud)", Fill<&GameTables::dataLevelBossFightM>},
    {"Data/LevelSet/DataLevelChall(Cloud)", Fill<&GameTables::dataLevelChallengeM>},
    {"Data/LevelSet/DataLevelPaTa(Cloud)", Fill<&GameTables::dataLevelPataM>},
    {"Data/LevelSet/DataChongTu(Cloud)", Fill<&GameTables::dataLevelChongTuM>},
    {"Data/LevelSet/DataLevelXunHuan(Cloud)", Fill<&GameTables::dataLevelXunHuan>},
    {"DataLevelJinJiMoWu(Cloud)", Fill<&GameTables::dataLevelJinJiMoWuM>},
    {"Data/LevelSet/DataLevelSeason(Cloud)", Fill<&GameTables::dataLevelSeasonM>},
    {"Data/LevelSet/DataChongTuEnemy(Cloud)", Fill<&GameTables::dataTuYangEnemysM>},
    {"Data/DataItem(Cloud)", Fill<&GameTables::dataItemM>},
    {"Data/LevelSet/DataLevelStageReward(Cloud)", Fill<&GameTables::dataLevelStageRewardM>},
    {"Data/DataTalent(Cloud)", Fill<&GameTables::dataTalent>},
    {"Data/DataTalent3Select1", Fill<&GameTables::dataTalent3Select1>},
    {"Data/DataTalent_Passvie", Fill<&GameTables::dataTalentPassvie>},
    {"Data/DataGachaRole(Cloud)", Fill<&GameTables::dataGachaRole>},
    {"Data/Dialogue/DataTaskMain(Cloud)", Fill<&GameTables::dataTaskMainM>},
    {"Data/Dialogue/DataTaskBranch(Cloud)", Fill<&GameTables::dataTaskBranchM>},
    {"Data/Dialogue/DataTaskDaily(Cloud)", Fill<&GameTables::dataTaskDailyM>},
    {"Data/Dialogue/DataTaskWeek(Cloud)", Fill<&GameTables::dataTaskWeekM>},
    {"Data/Reward/DataOpenBoxReward(Cloud)", Fill<&GameTables::dataOpenBoxReward>},
    {"Data/Reward/DataUseMoneyReward(Cloud)", Fill<&GameTables::dataUseMoneyReward>},
    {"Data/Reward/DataXunHuanLayerReward(Cloud)", Fill<&GameTables::dataXunHuanLayerReward>},
    {"Data/Reward/DataPassReward(Cloud)", Fill<&GameTables::dataPassReward>},
    {"Data/Dialogue/DataTaskDailyListReward(Cloud)", Fill<&GameTables::dataTaskDailyListReward>},
    {"Data/DataTansferNeed(Cloud)", Fill<&GameTables::dataTanferNeedM>},
    {"Data/DataStore(Cloud)", Fill<&GameTables::dataStoreM>},
    {"Data/DataStoreDiamond(Cloud)", Fill<&GameTables::dataStoreDiamondM>},
    {"Data/Reward/DataStoreMoney(Cloud)", Fill<&GameTables::dataStoreMoneyM>},
    {"Data/DataStoreTalentChip(Cloud)", Fill<&GameTables::dataStoreTalentChipM>},
    {"Data/DataStoreSeason(Cloud)", Fill<&GameTables::dataStoreSeasonM>},
};

void LoadTables(GameTables& tables, const TableSource& source)
{
    // Doesn't stop at a table that came back null; the remaining ones are still filled.
    for (const auto& [path, fill] : places) fill(tables, source, path);
}

}  // namespace MyGame
