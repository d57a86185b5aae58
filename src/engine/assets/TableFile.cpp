/*
 * Turns a table into one string and back. `PackTable` writes the class name, both counts, the
 * column names and then the cells row by row. `ReadTable` takes the pieces in that very order and
 * has nothing else to find its way by, so the two must change together.
 */
#include "engine/assets/TableFile.h"

#include <algorithm>

#include "engine/assets/AssetKinds.h"
#include "engine/core/Log.h"

namespace engine {

// ---- in a bundle: the class, the columns and every cell, each followed by a mark that no cell holds

constexpr char endOfCell = '\x1f';

std::string PackTable(const TableClass& type, const TableText& table)
{
    std::string packed;
    const auto add = [&](const std::string& text) { (packed += text) += endOfCell; };
    add(type.name);
    add(std::to_string(table.columns.size()));
    add(std::to_string(table.rows.size()));
    for (const std::string& column : table.columns) add(column);
    for (const auto& row : table.rows)
        for (const std::string& cell : row) add(cell);
    return packed;
}

bool ReadCell(const FieldInfo& field, void* row, std::string_view cell)
{
    static AssetBinder binder;
    return field.type->read(field.In(row), cell, binder);
}

AssetRef<Asset> ReadTable(std::string_view packed)
{
    // Takes the next piece off the front. A last piece without its mark is taken whole, and `min`
    // keeps the cut within the text.
    const auto next = [&] {
        const std::string_view text = packed.substr(0, packed.find(endOfCell));
        packed.remove_prefix(std::min(text.size() + 1, packed.size()));
        return text;
    };
    const auto nextNumber = [&] {
        int number = 0;
        ReadNumber(next(), number);
        return number;
    };

    const std::string_view className = next();
    const TableClass* type = FindTableClass(className);
    if (!type) {
        LogError("there is no table class " + std::string(className));
        return nullptr;
    }
    std::vector<const FieldInfo*> columns(nextNumber());
    const int rows = nextNumber();
    // A column the class does not know becomes null; a renamed field thus loses its old cells but
    // nothing else.
    for (const FieldInfo*& column : columns) {
        const auto found = std::ranges::find(*type->fields, next(), &FieldInfo::name);
        column = found == type->fields->end() ? nullptr : &*found;
    }

    AssetRef<Asset> table = type->make(rows);
    for (int line = 0; line < rows; ++line) {
        void* row = type->row(*table, line);
        for (const FieldInfo* column : columns) {
            // Taken before the column is checked, or the cells after an unknown column would land
            // in the wrong fields.
            const std::string_view cell = next();
            if (column) ReadCell(*column, row, cell);
        }
    }
    return table;
}

}  // namespace engine
