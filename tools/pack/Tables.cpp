#include <algorithm>
#include <cmath>
#include <set>

#include "engine/text/Csv.h"
#include "engine/text/Numbers.h"
#include "pack/Sources.h"

namespace packer {

using namespace engine;

std::string Table::Cell(size_t row, std::string_view column) const
{
    const auto found = std::ranges::find(cells.columns, column);
    return found == cells.columns.end() ? "" : cells.rows[row][found - cells.columns.begin()];
}

std::string Table::PlaceOf(size_t row, std::string_view column) const
{
    return file.path + ":" + std::to_string(lines[row]) + ", " + std::string(column);
}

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

// The line each record begins in; a quoted cell may run over several.
static std::vector<int> LinesOf(const std::string& text)
{
    std::vector<int> lines;
    bool b_quoted = false, b_begins = true;
    int line = 1;
    for (const char letter : text) {
        if (b_begins && letter != '\n' && letter != '\r') {
            lines.push_back(line);
            b_begins = false;
        }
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
    long most = -1;
    for (const TableClass& type : AllTableClasses()) {
        const long known = std::ranges::count_if(columns, [&](const std::string& name) { return Has(type, name); });
        const long unnamed = long(type.fields->size()) - known;
        if (known * 100 - unnamed <= most) continue;
        most = known * 100 - unnamed;
        best = &type;
    }
    return *best;
}

static void AddTableText(Sources& sources, const File& file, TableText cells, std::vector<int> lines)
{
    const TableClass& type = Likeliest(cells.columns);
    for (const std::string& column : cells.columns)
        if (!Has(type, column)) sources.Report(file.path + ":1", type.name + " has no field " + column);

    sources.Add(file.bundle, {"table", file.name, PackTable(type, cells), nullptr, true});
    sources.tables.push_back({file, &type, std::move(cells), std::move(lines)});
}

void AddTable(Sources& sources, const File& file)
{
    std::vector<std::vector<std::string>> records = ReadCsv(file.text);
    std::vector<int> lines = LinesOf(file.text);
    if (records.empty()) return sources.Report(file.path, "the file is empty");

    TableText cells;
    cells.columns = std::move(records.front());
    records.erase(records.begin());
    lines.erase(lines.begin());
    for (size_t i = 0; i < records.size(); ++i) {
        if (records[i].size() == cells.columns.size()) continue;
        sources.Report(
            file.path + ":" + std::to_string(lines[i]),
            std::to_string(records[i].size()) + " cells for " + std::to_string(cells.columns.size()) + " columns");
        records[i].resize(cells.columns.size());
    }
    cells.rows = std::move(records);
    AddTableText(sources, file, std::move(cells), std::move(lines));
}

// ---- terms

// What the game fills in: "[f1]", "[q2]".
static std::set<std::string> Blanks(const std::string& text)
{
    std::set<std::string> blanks;
    for (size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1))
        if (at + 3 < text.size() && text[at + 3] == ']') blanks.insert(text.substr(at, 4));
    return blanks;
}

void AddTerms(Sources& sources, const File& file)
{
    sources.Add(file.bundle, {"text", file.name, file.text});
    const auto records = ReadCsv(file.text);
    const std::vector<int> lines = LinesOf(file.text);
    for (size_t i = 1; i < records.size(); ++i) {
        const std::vector<std::string>& texts = records[i];
        const auto report = [&](size_t column, const std::string& text) {
            sources.Report(file.path + ":" + std::to_string(lines[i]) + ", " + records[0][column], text);
        };
        if (!sources.terms.insert(texts[0]).second) report(0, "there is another " + texts[0]);
        for (size_t column = 1; column < records[0].size(); ++column) {
            if (column >= texts.size() || texts[column].empty())
                report(column, texts[0] + " has no text");
            else if (Blanks(texts[column]) != Blanks(texts[1]))
                report(column, texts[0] + " fills in other values than " + records[0][1]);
        }
    }
}

// ---- wave plans: one shape of a battle, stronger from layer to layer

namespace {

// One line of a file that the packer works out by itself. What is wrong with a cell is raised as a Mistake.
class WaveLine {
public:
    WaveLine(std::string place, const std::vector<std::string>& columns, const std::vector<std::string>& cells)
        : place(std::move(place)), columns(columns), cells(cells)
    {
    }
    const std::string& Text(const std::string& column) const
    {
        const size_t at = std::ranges::find(columns, column) - columns.begin();
        if (at >= columns.size() || at >= cells.size()) throw Mistake{place + ", " + column, "there is no such cell"};
        return cells[at];
    }
    float Number(const std::string& column, float least = 0, float most = 1000) const
    {
        float number = 0;
        if (!ReadNumber(Text(column), number) || number < least || number > most) Refuse(column);
        return number;
    }
    [[noreturn]] void Refuse(const std::string& column) const
    {
        throw Mistake{place + ", " + column, "cannot be \"" + Text(column) + "\""};
    }

private:
    std::string place;
    const std::vector<std::string>& columns;
    const std::vector<std::string>& cells;
};

}  // namespace

constexpr int waves = 31;

// "4|9|12-14" names the waves 4, 9, 12, 13 and 14.
static std::set<int> WavesOf(const WaveLine& group)
{
    std::string_view cell = group.Text("waves");
    std::set<int> named;
    while (!cell.empty()) {
        const std::string_view piece = cell.substr(0, cell.find('|'));
        cell.remove_prefix(std::min(piece.size() + 1, cell.size()));
        const size_t dash = piece.find('-');
        int first = 0, last = 0;
        const bool b_first = ReadNumber(piece.substr(0, dash), first);
        const bool b_last = ReadNumber(dash == piece.npos ? piece : piece.substr(dash + 1), last);
        if (!b_first || !b_last || first > last || last >= waves) group.Refuse("waves");
        while (first <= last) named.insert(first++);
    }
    return named;
}

static void AddWavePlans(Sources& sources, const File& file)
{
    const std::string growthPath = file.path.substr(0, file.path.rfind('/')) + "/growth.csv";
    const auto growthText = ReadCsv(sources.ReadText(growthPath));
    const auto shape = ReadCsv(file.text);
    if (growthText.size() < 2 || shape.size() < 2) return sources.Report(file.path, "there are no waves");

    const std::vector<int> shapeLines = LinesOf(file.text);
    const WaveLine growth(growthPath + ":2", growthText[0], growthText[1]);
    std::vector<std::string> copied;
    for (const std::string& column : shape[0])
        if (column == "name" || column.starts_with('_')) copied.push_back(column);

    for (int layer = 0; layer < int(growth.Number("layers", 1)); ++layer) {
        TableText plan;
        plan.columns = copied;
        plan.columns.insert(plan.columns.end(), {"_wave", "_hpUp", "_damageUp", "_count"});
        std::vector<int> lines;
        for (int wave = 0; wave < waves; ++wave)
            for (size_t line = 1; line < shape.size(); ++line) {
                const WaveLine group(file.path + ":" + std::to_string(shapeLines[line]), shape[0], shape[line]);
                if (!WavesOf(group).contains(wave)) continue;

                const int oneMoreEvery = int(group.Number("oneMoreEvery"));
                const int count = int(group.Number("count")) + (oneMoreEvery ? wave / oneMoreEvery : 0);
                const double harder =
                    1 + growth.Number("hpPerWave") * wave + growth.Number("hpPerWaveSquared") * wave * wave;
                const double hpUp = std::pow(growth.Number("hpPerLayer"), layer) * harder * group.Number("hp") - 1;

                std::vector<std::string>& row = plan.rows.emplace_back();
                for (const std::string& column : copied) row.push_back(group.Text(column));
                row.insert(row.end(),
                           {std::to_string(wave), PrintNumber(float(hpUp)),
                            wave >= int(growth.Number("homeDamageFromWave")) ? "1" : "0", std::to_string(count)});
                lines.push_back(shapeLines[line]);
            }

        File planFile = file;
        planFile.name = (layer < 10 ? "w0" : "w") + std::to_string(layer);
        planFile.text.clear();
        AddTableText(sources, planFile, std::move(plan), std::move(lines));
    }
}

void AddWaves(Sources& sources, const File& file)
{
    if (file.name == "growth") return;  // read with the shape
    try {
        AddWavePlans(sources, file);
    } catch (const Mistake& mistake) {
        sources.mistakes.push_back(mistake);
    }
}

}  // namespace packer
