#pragma once
#include "data/GameTables.h"

namespace MyGame::Backend {

// The tables that the backend reads. Without the last two there are no rank rewards and no weapon entries.
struct Tables : GameTables {
    TableRef<MyDataClass> dataRankReward_Season;
    TableRef<WeaponEntryDataClass> dataEntry;
};

// The tables of the game and the two that otherwise only the lobby's panels hold.
Tables WithPanelTables(const GameTables& loaded);

// Lines come from the client: null when the table has no such row.
template <class Row>
const Row* Find(const TableRef<Row>& table, int line)
{
    return table && line >= 0 && line < table.Count() ? &table[line] : nullptr;
}

}  // namespace MyGame::Backend
