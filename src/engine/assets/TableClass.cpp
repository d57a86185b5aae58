/*
 * Keeps one list of table kinds for the whole program, filled by `ListTableClass` and searched
 * from its front.
 */
#include "engine/assets/TableClass.h"

#include <algorithm>

namespace engine {

// Built at the first call, so static objects elsewhere can list their tables in whatever order
// they start.
static std::deque<TableClass>& Types()  // never moves what it holds
{
    static std::deque<TableClass> types;
    return types;
}

void ListTableClass(TableClass type) { Types().push_back(std::move(type)); }
const std::deque<TableClass>& AllTableClasses() { return Types(); }

const TableClass* FindTableClass(std::string_view name)
{
    const auto found = std::ranges::find(Types(), name, &TableClass::name);
    return found == Types().end() ? nullptr : &*found;
}

const TableClass* FindTableClass(const std::vector<std::string>& fieldNames)
{
    // `equal` wants the same count and order too.
    for (const TableClass& type : Types())
        if (std::ranges::equal(*type.fields, fieldNames, {}, &FieldInfo::name)) return &type;
    return nullptr;
}

}  // namespace engine
