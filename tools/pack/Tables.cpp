/*
 * Turns the text of a CSV file into a packed table, or into the terms of each language, and
 * gathers what is wrong on the way. AddTable splits the text with ReadRecords, finds the line of
 * each record with LinesOf and hands both to AddTableText, which picks the table class, packs the
 * cells and keeps the table for later checks. AddTerms reads the same way but packs the text as it
 * stands. An unusable header is thrown as a Mistake, while faults in single rows and cells are
 * collected in `Sources`, so that one run can tell several.
 */
#include <algorithm>
#include <climits>
#include <set>

#include "engine/text/Csv.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "pack/Sources.h"

namespace packer {

using namespace engine;

// Rows count from 0 without the header. `row` isn't checked, and the row must be as wide as
// `columns`, which AddTable sees to.
std::string Table::Cell(size_t row, std::string_view column) const
{
    const auto found = std::ranges::find(cells.columns, column);
    return found == cells.columns.end() ? "" : cells.rows[row][found - cells.columns.begin()];
}

std::string Table::SourceOf(size_t row, std::string_view column) const
{
    return file.path + ":" + std::to_string(lines[row]) + ", " + std::string(column);
}

// Compares with the file's name and takes the first match. The pointer leads into `tables`, so
// don't keep it while tables are still being added.
const Table* Sources::FindTable(std::string_view name) const
{
    const auto found = std::ranges::find(tables, name, [](const Table& table) { return table.file.name; });
    return found == tables.end() ? nullptr : &*found;
}

int Sources::RowsOf(std::string_view table) const
{
    const Table* found = FindTable(table);
    return found ? int(found->cells.rows.size()) : 0;
}

// ---- reading

std::vector<std::vector<std::string>> ReadRecords(const std::string& path, const std::string& text)
{
    std::vector<std::vector<std::string>> records = ReadCsv(text);
    if (records.empty()) throw Mistake{path, "the file is missing or empty"};

    // Some spreadsheet programs save semicolons or tabs, and without the first line a row stands in its place.
    const auto isOfRow = [](const std::string& cell) {
        float number = 0;
        return cell.empty() || cell.starts_with("L_") || ReadNumber(cell, number);
    };
    // A line with semicolons reads as a single cell, so fewer than two columns are refused. A
    // header like `id,5` is refused as well, since a number belongs to a row.
    if (records[0].size() < 2 || std::ranges::any_of(records[0], isOfRow))
        throw Mistake{path + ":1", "must name each column, with commas between them"};
    return records;
}

std::vector<int> LinesOf(const std::string& text)
{
    std::vector<int> lines;
    bool b_quoted = false, b_begins = true;
    int line = 1;
    for (const char letter : text) {
        if (b_begins && letter != '\n' && letter != '\r') {
            lines.push_back(line);
            b_begins = false;
        }
        // A doubled quote within a cell flips this twice, which leaves it as it was.
        if (letter == '"') b_quoted = !b_quoted;
        if (letter == '\n') {
            ++line;
            b_begins = !b_quoted;
        }
    }
    return lines;
}

static bool Has(const TableClass& type, const std::string& column)
{
    return std::ranges::find(*type.fields, column, &FieldInfo::name) != type.fields->end();
}

// The kind of table that has the most of these columns.
static const TableClass& Likeliest(const std::vector<std::string>& columns)
{
    const TableClass* best = nullptr;
    long most = LONG_MIN;
    for (const TableClass& type : AllTableClasses()) {
        const long known = std::ranges::count_if(columns, [&](const std::string& name) { return Has(type, name); });
        const long unnamed = long(type.fields->size()) - known;
        // A known column weighs 100 and a field without a column costs 1. Three known columns make
        // 298 for a class of 5 fields and 291 for one of 12. On a tie the earlier class stays.
        if (known * 100 - unnamed <= most) continue;
        most = known * 100 - unnamed;
        best = &type;
    }
    return *best;
}

void AddTableText(Sources& sources, const File& file, TableText cells, std::vector<int> lines)
{
    const TableClass& type = Likeliest(cells.columns);
    for (const std::string& column : cells.columns)
        if (!Has(type, column)) sources.Report(file.path + ":1", type.name + " has no field " + column);

    // Must come before the next line, which moves `cells` away.
    sources.Add(file.bundle, {"table", file.name, PackTable(type, cells), nullptr, true});
    sources.tables.push_back({file, &type, std::move(cells), std::move(lines)});
}

// Spreadsheet programs write TRUE and FALSE, and a blank at the end of a cell can't be seen.
static std::string Tidy(const std::string& cell)
{
    const std::string tidy(Trimmed(cell));
    return tidy == "TRUE" || tidy == "FALSE" ? LowerCase(tidy) : tidy;
}

void AddTable(Sources& sources, const File& file)
{
    std::vector<std::vector<std::string>> records = ReadRecords(file.path, file.text);
    for (std::vector<std::string>& cells : records) std::ranges::transform(cells, cells.begin(), Tidy);
    std::vector<int> lines = LinesOf(file.text);

    TableText cells;
    cells.columns = std::move(records.front());
    records.erase(records.begin());
    lines.erase(lines.begin());
    for (size_t i = 0; i < records.size(); ++i) {
        if (records[i].size() == cells.columns.size()) continue;
        sources.unread.push_back(
            {file.path + ":" + std::to_string(lines[i]),
             std::to_string(records[i].size()) + " cells for " + std::to_string(cells.columns.size()) + " columns"});
        // Pads or cuts the row, so that Cell finds something under each column.
        records[i].resize(cells.columns.size());
    }
    cells.rows = std::move(records);
    // Only missing columns are told here; AddTableText tells the unknown ones, by the same choice
    // of class.
    for (const FieldInfo& field : *Likeliest(cells.columns).fields)
        if (std::ranges::count(cells.columns, field.name) == 0)
            sources.Report(file.path + ":1", "there is no column " + field.name);
    AddTableText(sources, file, std::move(cells), std::move(lines));
}

// ---- terms

// What the game fills in: "[f1]", "[q2]".
static std::set<std::string> Blanks(const std::string& text)
{
    // Exactly two characters must stand between the brackets, so "[f10]" is no blank. Being a set,
    // it ignores order and repeats.
    std::set<std::string> blanks;
    for (size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1))
        if (at + 3 < text.size() && text[at + 3] == ']') blanks.insert(text.substr(at, 4));
    return blanks;
}

void AddTerms(Sources& sources, const File& file)
{
    sources.Add(file.bundle, {"text", file.name, file.text});
    const auto records = ReadRecords(file.path, file.text);
    const std::vector<int> lines = LinesOf(file.text);
    sources.languages.assign(records[0].begin() + 1, records[0].end());
    for (size_t i = 1; i < records.size(); ++i) {
        const std::vector<std::string>& texts = records[i];
        const auto report = [&](size_t column, const std::string& text) {
            sources.Report(file.path + ":" + std::to_string(lines[i]) + ", " + records[0][column], text);
        };
        // `terms` outlives this call, so a term that an earlier file had is found too.
        if (!sources.terms.insert(texts[0]).second) report(0, "there is another " + texts[0]);
        if (texts.size() > records[0].size()) {
            sources.unread.push_back({file.path + ":" + std::to_string(lines[i]) + ", " + records[0][0],
                                      texts[0] + " has a comma too many, or lacks quotes"});
            continue;
        }
        for (size_t column = 1; column < records[0].size(); ++column) {
            // A row that is too short counts as lacking its last texts. The size is tested first,
            // as the cell may not exist.
            if (column >= texts.size() || texts[column].empty())
                report(column, texts[0] + " has no text");
            else if (Blanks(texts[column]) != Blanks(texts[1]))
                report(column, texts[0] + " fills in other values than " + records[0][1]);
        }
    }
}

}  // namespace packer
