/*
 * Gathers the asset tables the backend reads and gives checked access to their rows. Each member
 * is a TableRef typed by its row class, and one class may serve several tables, so the type alone
 * does not stop a mix-up of, say, two store tables. Row numbers from requests go through Find
 * before a row is used.
 */
#pragma once
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Numbers.h"
#include "data/Roles.h"
#include "data/Store.h"
#include "data/Talents.h"
#include "data/Tasks.h"
#include "data/Weapons.h"

namespace MyGame::Backend {

// The tables that the backend reads, under the names of their assets.
struct GameTables {
    TableRef<TankDataClass> DataTank;
    TableRef<WeaponDataClass> DataWeapon;
    TableRef<WeaponEntryDataClass> DataEntry;
    TableRef<MyDataClass> DataMy;
    TableRef<ItemDataClass> DataItem;
    TableRef<TalentDataClass> DataTalent;
    TableRef<TechnologyDataClass> DataTechnology;
    TableRef<LevelDataClass> DataLevelXunHuan;
    TableRef<LevelStageRewardDataClass> DataLevelStageReward;
    TableRef<LevelStageRewardDataClass> DataXunHuanLayerReward;
    TableRef<LevelStageRewardDataClass> DataPassReward;
    TableRef<LevelStageRewardDataClass> DataTaskDailyListReward;
    TableRef<TaskDataClass> DataTaskMain;
    TableRef<TaskDataClass> DataTaskBranch;
    TableRef<TaskDataClass> DataTaskDaily;
    TableRef<TaskDataClass> DataTaskWeek;
    TableRef<MyDataClass> DataGachaRole;
    TableRef<MyDataClass> DataRankReward_Season;
    TableRef<StoreItemDataClass> DataStore;
    TableRef<StoreItemDataClass> DataStoreDiamond;
    TableRef<StoreItemDataClass> DataStoreMoney;
    TableRef<StoreItemDataClass> DataStoreTalentChip;
    TableRef<StoreItemDataClass> DataStoreSeason;
};

// Lines come from the client: null when the table has no such row.
template <class Row>
const Row* Find(const TableRef<Row>& table, int line)
{
    // The table is tested first, as Count would otherwise be asked of an empty reference. With 10
    // rows, 0 to 9 give a pointer into the table itself, while -1 and 10 give null.
    return table && line >= 0 && line < table.Count() ? &table[line] : nullptr;
}

}  // namespace MyGame::Backend
