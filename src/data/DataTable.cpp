#include "data/DataTable.h"

#include "engine/core/Log.h"

namespace VeskoEngine {

void LogMissingLine(const std::string& rowClass, int line)
{
    // "No such line: the number may be past the end of the table."
    engine::LogError(rowClass + "Table找不到该行，填写的数是否超出表格上限，找不到的行数:" + std::to_string(line));
}

void RaiseBadLine(int line) { throw engine::Error("no row at line " + std::to_string(line)); }

void RaiseNoTable(const std::string& rowClass) { throw engine::Error("no " + rowClass + "Table is loaded"); }

}  // namespace VeskoEngine
