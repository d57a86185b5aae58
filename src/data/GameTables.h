#pragma once
#include <functional>

#include "data/DataTable.h"

namespace MyGame {

// The row types, each in the header of its topic: whoever reads a row includes that one.
struct DialogueDataClass;
struct EnemyDataClass;
struct GroupSkillDataClass;
struct ItemDataClass;
struct LevelDataClass;
struct LevelStageRewardDataClass;
struct MyDataClass;
struct PassiveSkillDataClass;
struct SkillTriggerDataClass;
struct StoreItemDataClass;
struct TalentDataClass;
struct TankDataClass;
struct TansferNeedDataClass;
struct TaskDataClass;
struct TechnologyDataClass;
struct TraitsDataClass;
struct TuYangEnemysDataClass;
struct UpAttributesClass;
struct WaveChildDataClass;
struct WeaponDataClass;
struct WeaponEntryDataClass;

// The tables that are loaded once, before anything else of the game.
struct GameTables {
    // ---- roles and their skills
    TableRef<TankDataClass> dataTankM;
    TableRef<WeaponDataClass> dataWeaponM;
    TableRef<SkillTriggerDataClass> dataSkillTriggerM;
    TableRef<SkillTriggerDataClass> dataSkillTriggerWeaponM;  // of weapon entries
    TableRef<SkillTriggerDataClass> dataSkillTriggerTansfer;  // transfers
    TableRef<PassiveSkillDataClass> dataPassiveSkillM;        // effects of skills
    TableRef<MyDataClass> dataGachaRole;                      // summon levels

    // ---- enemies
    TableRef<EnemyDataClass> dataEnemyM;
    TableRef<PassiveSkillDataClass> dataEnemySkillM;

    // ---- levels and their rewards
    TableRef<LevelDataClass> dataLevelXunHuan;  // the loop mode: the line is the layer
    TableRef<LevelDataClass> dataLevelChallengeM;
    TableRef<LevelStageRewardDataClass> dataLevelStageRewardM;
    TableRef<LevelStageRewardDataClass> dataXunHuanLayerReward;  // layer boxes
    TableRef<LevelStageRewardDataClass> dataPassReward;          // the pass track

    // ---- talents and technology
    TableRef<TalentDataClass> dataTalent;
    TableRef<TraitsDataClass> dataTalent3Select1;  // what a battle offers to pick from
    TableRef<TechnologyDataClass> dataTechnologyM;

    // ---- items, stores and tasks
    TableRef<ItemDataClass> dataItemM;
    TableRef<StoreItemDataClass> dataStoreM;  // the random store
    TableRef<StoreItemDataClass> dataStoreDiamondM;
    TableRef<StoreItemDataClass> dataStoreMoneyM;
    TableRef<StoreItemDataClass> dataStoreTalentChipM;
    TableRef<StoreItemDataClass> dataStoreSeasonM;
    TableRef<TaskDataClass> dataTaskMainM;
    TableRef<TaskDataClass> dataTaskBranchM;
    TableRef<TaskDataClass> dataTaskDailyM;
    TableRef<TaskDataClass> dataTaskWeekM;
    TableRef<LevelStageRewardDataClass> dataTaskDailyListReward;  // chests of the daily tasks

    // ---- tuning values
    TableRef<MyDataClass> dataMyM;

    // ---- loaded, but nothing reads them
    TableRef<UpAttributesClass> upAttributesDataM;
    TableRef<GroupSkillDataClass> dataGroupSkillM;
    TableRef<LevelDataClass> dataLevelBossFightM;
    TableRef<LevelDataClass> dataLevelSeasonM;
    TableRef<LevelDataClass> dataLevelPataM;
    TableRef<LevelDataClass> dataLevelChongTuM;
    TableRef<LevelDataClass> dataLevelJinJiMoWuM;
    TableRef<TuYangEnemysDataClass> dataTuYangEnemysM;
    TableRef<LevelStageRewardDataClass> dataOpenBoxReward;
    TableRef<LevelStageRewardDataClass> dataUseMoneyReward;
    TableRef<TansferNeedDataClass> dataTanferNeedM;
    TableRef<MyDataClass> dataTalentPassvie;  // the designers' names for the attributes of talents, by their ids
};

// Finds a table by its path, such as "Data/Reward/DataStoreMoney(Cloud)". The last part is the asset's name.
using TableSource = std::function<engine::AssetRef<engine::Asset>(std::string_view path, const std::type_info& type)>;

// Fills every table anew, in a fixed order. A table that the source lacks is left empty.
void LoadTables(GameTables& tables, const TableSource& source);

}  // namespace MyGame
