#pragma once
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Class.h"

namespace engine {

// One kind of table asset, for those who store tables without knowing their rows.
struct TableClass {
    std::string name;                      // of the asset class, such as "TankDataClassObject"
    const std::vector<FieldInfo>* fields;  // the columns in order
    AssetRef<Asset> (*make)(int rows);     // every cell has its default
    void* (*row)(Asset& table, int line);  // the owner of the fields, for FieldInfo::In
};

void ListTableClass(TableClass type);
const std::deque<TableClass>& AllTableClasses();
const TableClass* FindTableClass(std::string_view name);  // null when unknown

// The kind of table that has just these columns. No two have the same.
const TableClass* FindTableClass(const std::vector<std::string>& fieldNames);

}  // namespace engine
