#pragma once
#include "data/DataTable.h"
#include "engine/assets/TableClass.h"

namespace VeskoEngine {

// Makes a row type known by name; list its fields on the result, in the order of the columns.
template <class Row>
engine::Record<Row> TableRows(const char* name)
{
    using Object = TableAsset<Row>;
    DataTable<Row>::className = name;
    engine::ListTableClass(
        {std::string(name) + "Object", &engine::FieldsOf<Row>(),
         [](int rows) -> engine::AssetRef<engine::Asset> {
             auto table = std::make_shared<Object>();
             table->Table.Rows.resize(rows);
             return table;
         },
         [](engine::Asset& table, int line) -> void* { return &static_cast<Object&>(table).Table.Rows[line]; }});
    return {};
}

}  // namespace VeskoEngine

namespace MyGame {
using VeskoEngine::TableRows;
}
