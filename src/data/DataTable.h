#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Asset.h"

// The tables of the game. The line of a row is the id of what it describes: a row's place never changes.
namespace VeskoEngine {

// What a bad line does to whoever reads it.
void LogMissingLine(const std::string& rowClass, int line);
[[noreturn]] void RaiseBadLine(int line);
[[noreturn]] void RaiseNoTable(const std::string& rowClass);

template <class Row>
class DataTable {
public:
    std::vector<Row> Rows;

    int Count() const { return int(Rows.size()); }

    // A line past the end is logged and gives row 1. A negative line, or one past the end of a table
    // without a row 1, raises an error.
    const Row& operator[](int line) const
    {
        if (line >= Count()) {
            LogMissingLine(className, line);
            line = 1;
        }
        return Rows[Checked(line)];
    }

    // Only an existing row can be replaced; another line raises an error.
    void Set(int line, Row row) { Rows[Checked(line)] = std::move(row); }

    static inline const char* className = "";  // of the row, "TankDataClass"

private:
    int Checked(int line) const
    {
        if (line < 0 || line >= Count()) RaiseBadLine(line);
        return line;
    }
};

// Any asset that brings a table.
class DataTableObject : public engine::Asset {};

template <class Row>
class TableAsset : public DataTableObject {
public:
    DataTable<Row> Table;

    int Count() const { return Table.Count(); }
    const Row& operator[](int line) const { return Table[line]; }
    void Set(int line, Row row) { Table.Set(line, std::move(row)); }
    operator DataTable<Row>&() { return Table; }
};

}  // namespace VeskoEngine

// The pair of classes that belongs to a row type: its table, and the asset that brings the table.
#define TABLE_CLASSES(Row)                          \
    using Row##Table = VeskoEngine::DataTable<Row>; \
    using Row##Object = VeskoEngine::TableAsset<Row>

namespace MyGame {

// A table as the game holds it: `dataTankM[role].name`. Empty until it is loaded; reading an empty one
// raises an error.
template <class Row>
class TableRef {
public:
    using Object = VeskoEngine::TableAsset<Row>;

    TableRef() = default;
    TableRef(engine::AssetRef<Object> asset) : asset(std::move(asset)) {}

    // A table that is made while the game runs.
    explicit TableRef(std::vector<Row> rows) : asset(std::make_shared<Object>())
    {
        asset->Table.Rows = std::move(rows);
    }

    explicit operator bool() const { return bool(asset); }
    const Row& operator[](int line) const { return Table()[line]; }
    int Count() const { return Table().Count(); }
    auto begin() const { return Table().Rows.begin(); }
    auto end() const { return Table().Rows.end(); }

    const VeskoEngine::DataTable<Row>& Table() const
    {
        if (!asset) VeskoEngine::RaiseNoTable(VeskoEngine::DataTable<Row>::className);
        return asset->Table;
    }

    engine::AssetRef<Object> asset;
};

}  // namespace MyGame

// Scene files and tables name a table as "bundle/asset".
namespace engine {
class Binder;
template <class F>
struct FieldRules;
}  // namespace engine

template <class Row>
struct engine::FieldRules<MyGame::TableRef<Row>> {
    using Asset = FieldRules<AssetRef<VeskoEngine::TableAsset<Row>>>;
    static bool Read(MyGame::TableRef<Row>& field, std::string_view text, Binder& binder)
    {
        return Asset::Read(field.asset, text, binder);
    }
    static std::string Print(const MyGame::TableRef<Row>& field, std::string_view key)
    {
        return Asset::Print(field.asset, key);
    }
};
