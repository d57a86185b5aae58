/*
 * Tests the typed data tables: what a reference answers for rows that do not exist, and how an
 * engine::TableClass maps columns to the fields of a row. The row tests use small tables made in
 * memory, with an ErrorLog collecting the errors logged meanwhile. The column tests go through the
 * registered table classes and write cells as text.
 */
#include <doctest/doctest.h>

#include <set>

#include "data/Roles.h"
#include "engine/assets/TableClass.h"
#include "engine/core/Log.h"
#include "testing.h"

using namespace MyGame;

namespace {

// lines is declared before listener so that it exists when the first message arrives. The lambda
// keeps this, so an ErrorLog must stay where it was made until its destructor stops the listener.
struct ErrorLog {
    std::vector<std::string> lines;
    int listener = engine::ListenToLog([this](engine::LogKind kind, const std::string& line) {
        if (kind == engine::LogKind::error) lines.push_back(line);
    });
    ~ErrorLog() { engine::StopListeningToLog(listener); }
};

TableRef<TankDataClass> TableOf(std::initializer_list<const char*> names)
{
    std::vector<TankDataClass> rows;
    for (const char* name : names) rows.push_back({.name = name});
    return TableRef<TankDataClass>(std::move(rows));
}

}  // namespace

TEST_CASE("a line past the end of a table gives row 1, a line that cannot be answered ends the reader")
{
    ExpectTrouble("找不到该行");
    ErrorLog log;
    const auto table = TableOf({"a", "b", "c"});
    CHECK(table[2].name == "c");
    CHECK_THROWS_AS(table[-1], engine::Error);
    CHECK(log.lines.empty());

    CHECK(table[3].name == "b");
    CHECK(log.lines ==
          std::vector<std::string>{"TankDataClassTable找不到该行，填写的数是否超出表格上限，找不到的行数:3"});

    // Row 1 is the fallback, and a table of one row has none, so the reader throws. The miss is
    // logged before that, which makes the second line.
    CHECK_THROWS_AS(TableOf({"a"})[1], engine::Error);
    CHECK(log.lines.size() == 2);
    CHECK_THROWS_AS(TableRef<TankDataClass>().Count(), engine::Error);
}

TEST_CASE("a table's asset stands for its table, and only existing rows can be replaced")
{
    TankDataClassObject asset;
    TankDataClassTable& table = asset;
    table.Rows.resize(2);
    asset.Set(1, {.name = "new"});
    CHECK(asset[1].name == "new");
    CHECK_THROWS_AS(asset.Set(asset.Count(), {}), engine::Error);
}

TEST_CASE("each column fills a field of its own")
{
    for (const engine::TableClass& type : engine::AllTableClasses()) {
        const auto asset = type.make(1);
        std::set<const void*> filled;
        // insert gives false for an address that is already in the set, so two columns bound to
        // one field fail here, with the name of the second.
        for (const engine::FieldInfo& field : *type.fields)
            CHECK_MESSAGE(filled.insert(field.In(type.row(*asset, 0))).second, type.name << "." << field.name);
    }
}

TEST_CASE("table kinds are found by name and by their columns, and their cells take names of members")
{
    const engine::TableClass* type = engine::FindTableClass("TankDataClassObject");
    REQUIRE(type);
    CHECK(type->fields->size() == 41);

    std::vector<std::string> columns;
    for (const engine::FieldInfo& field : *type->fields) columns.push_back(field.name);
    CHECK(engine::FindTableClass(columns) == type);
    columns.pop_back();
    CHECK_FALSE(engine::FindTableClass(columns));

    struct NoBinder : engine::Binder {
        engine::Ref<engine::Object> FindObject(std::string_view) override { return nullptr; }
        engine::AssetRef<engine::Asset> FindAsset(std::string_view, const std::type_info&) override { return nullptr; }
    } binder;
    const auto asset = type->make(2);
    const auto write = [&](int column, const char* cell) {
        const engine::FieldInfo& field = (*type->fields)[column];
        return field.type->read(field.In(type->row(*asset, 1)), cell, binder);
    };
    // A cell may hold a member's name or its number. An unknown name gives false and leaves the
    // field as it was, at Place::Table.
    CHECK(write(7, "zhiYi"));
    CHECK(write(6, "4"));
    CHECK_FALSE(write(8, "Nowhere"));
    const TableRef<TankDataClass> table(std::static_pointer_cast<TankDataClassObject>(asset));
    CHECK(table[1].job == Job::zhiYi);
    CHECK(int(table[1].quality) == 4);
    CHECK(table[1].place == Place::Table);
}
