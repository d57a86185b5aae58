#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/TableClass.h"

namespace engine {

// A table as text: the cells of its rows, each in the order of `columns`.
struct TableText {
    std::vector<std::string> columns;
    std::vector<std::vector<std::string>> rows;
};

// The table as bundles hold it, and back. Fields without a column keep their default.
std::string PackTable(const TableClass& type, const TableText& table);
AssetRef<Asset> ReadTable(std::string_view packed);

// Fills a row's field from a cell: a number, a text, an enumeration's member, "bundle/asset".
bool ReadCell(const FieldInfo& field, void* row, std::string_view cell);

}  // namespace engine
