#include <algorithm>
#include <cmath>
#include <map>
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

std::string Table::SourceOf(size_t row, std::string_view column) const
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

// ---- wave plans: the list of layers says which shape each has and who comes in it

namespace {

// One line of a file that the packer works out by itself. What is wrong with a cell is raised as a Mistake.
struct WaveLine {
    std::string source;
    int line = 0;
    std::map<std::string, std::string> cells;  // by column

    const std::string& Text(const std::string& column) const
    {
        const auto cell = cells.find(column);
        if (cell == cells.end()) throw Mistake{source + ", " + column, "there is no such cell"};
        return cell->second;
    }
    float Number(const std::string& column, float least = 0, float most = 1000) const
    {
        float number = 0;
        if (!ReadNumber(Text(column), number) || number < least || number > most) Refuse(column);
        return number;
    }
    std::vector<std::string> List(const std::string& column) const { return ValuesOf(Text(column)); }
    [[noreturn]] void Refuse(const std::string& column) const
    {
        throw Mistake{source + ", " + column, "cannot be \"" + Text(column) + "\""};
    }
};

}  // namespace

constexpr int waves = 31;
constexpr float gameSecondsPerReal = 2.3f;

static std::vector<WaveLine> ReadWaveLines(const Sources& sources, const std::string& path)
{
    const std::string text = sources.ReadText(path);
    const auto records = ReadCsv(text);
    if (records.size() < 2) throw Mistake{path, "the file is missing or empty"};

    const std::vector<int> lines = LinesOf(text);
    std::vector<WaveLine> read;
    for (size_t i = 1; i < records.size(); ++i) {
        read.push_back({path + ":" + std::to_string(lines[i]), lines[i], {}});
        for (size_t column = 0; column < std::min(records[0].size(), records[i].size()); ++column)
            read.back().cells[records[0][column]] = records[i][column];
    }
    return read;
}

// "4|9|12-14" names the waves 4, 9, 12, 13 and 14.
static std::set<int> WavesOf(const WaveLine& group)
{
    std::set<int> named;
    for (const std::string_view piece : group.List("waves")) {
        const size_t dash = piece.find('-');
        int first = 0, last = 0;
        const bool b_first = ReadNumber(piece.substr(0, dash), first);
        const bool b_last = ReadNumber(dash == piece.npos ? piece : piece.substr(dash + 1), last);
        if (!b_first || !b_last || first > last || last >= waves) group.Refuse("waves");
        while (first <= last) named.insert(first++);
    }
    return named;
}

static int EnemyNamed(const Sources& sources, const std::string& name)  // 0: nobody
{
    const Table* enemies = sources.FindTable("DataEnemy(RO)");
    for (size_t row = 1; enemies && row < enemies->cells.rows.size(); ++row)
        if (enemies->Cell(row, "tip") == name) return int(row);
    return 0;
}

// A group names its enemies itself, or a column of the layer that does.
static std::string EnemyLinesOf(const Sources& sources, const WaveLine& group, const WaveLine& layer)
{
    const bool b_cast = layer.cells.contains(group.Text("enemy"));
    const WaveLine& naming = b_cast ? layer : group;
    const std::string column = b_cast ? group.Text("enemy") : "enemy";

    std::vector<std::string> names = naming.List(column);
    if (names.size() > 1) names.push_back(names.back());  // the game never draws the last of several
    std::string lines;
    for (const std::string& name : names) {
        const int line = EnemyNamed(sources, name);
        if (line == 0) naming.Refuse(column);
        lines += (lines.empty() ? "" : "|") + std::to_string(line);
    }
    return lines;
}

// The cell is a number, or names a column of the layer that has it.
static float NumberOf(const WaveLine& group, const WaveLine& layer, const std::string& column)
{
    const std::string& cell = group.Text(column);
    return layer.cells.contains(cell) ? layer.Number(cell) : group.Number(column);
}

// "solid=0.8" leaves the part `solid` so much of its hit points.
static std::map<std::string, float> EasedHp(const WaveLine& layer, const std::vector<WaveLine>& groups)
{
    std::map<std::string, float> shares;
    if (layer.Text("eased").empty()) return shares;
    for (const std::string& piece : layer.List("eased")) {
        const size_t equals = piece.find('=');
        const std::string part = piece.substr(0, equals);
        const bool b_comes = std::ranges::any_of(groups, [&](auto& group) { return group.Text("enemy") == part; });
        float& share = shares[part];
        if (!b_comes || equals == piece.npos || !ReadNumber(std::string_view(piece).substr(equals + 1), share) ||
            share <= 0)
            layer.Refuse("eased");
    }
    return shares;
}

static TableText PlanOf(const Sources& sources, const WaveLine& layer, int number)
{
    const WaveLine growth = ReadWaveLines(sources, "waves/growth.csv").front();
    const std::vector<WaveLine> shapes = ReadWaveLines(sources, "waves/shapes.csv");
    const auto shape = std::ranges::find(shapes, layer.Text("shape"), [](auto& one) { return one.Text("shape"); });
    if (shape == shapes.end()) layer.Refuse("shape");

    std::vector<WaveLine> groups = ReadWaveLines(sources, "waves/shapes/" + layer.Text("shape") + ".csv");
    const size_t ownGroups = groups.size();
    std::ranges::move(ReadWaveLines(sources, "waves/common.csv"), std::back_inserter(groups));

    const std::map<std::string, float> easedHp = EasedHp(layer, groups);
    std::vector<std::vector<std::string>> rows[waves];
    for (size_t i = 0; i < groups.size(); ++i) {
        const WaveLine& group = groups[i];
        const auto eased = easedHp.find(group.Text("enemy"));
        const double strength = std::pow(growth.Number("hpPerLayer"), number) * layer.Number("hp") *
                                group.Number("hp") * (i < ownGroups ? shape->Number("hp") : 1) *
                                (group.Text("enemy").starts_with("boss") ? layer.Number("bossHp") : 1) *
                                (eased == easedHp.end() ? 1 : eased->second);
        const std::string enemyLines = EnemyLinesOf(sources, group, layer);
        const int oneMoreEvery = int(group.Number("oneMoreEvery"));
        for (const int wave : WavesOf(group)) {
            const double later = (1 + growth.Number("hpPerWave") * std::pow(wave, layer.Number("wavePower"))) *
                                 std::pow(growth.Number("hpTowardBoss"), wave % 10);
            const int count = int(group.Number("count")) + (oneMoreEvery ? wave / oneMoreEvery : 0);
            rows[wave].push_back({group.Text("enemy"), std::to_string(wave), enemyLines, std::to_string(count),
                                  PrintNumber(float(strength * later - 1)),
                                  wave >= int(growth.Number("homeDamageFromWave")) ? "1" : "0"});
            for (const char* column : {"route", "landing", "delay"})
                rows[wave].back().push_back(PrintNumber(NumberOf(group, layer, column)));
            const float lasts = group.Number("lasts") * layer.Number("lasts") * gameSecondsPerReal;
            rows[wave].back().push_back(PrintNumber(lasts / float(std::max(count - 1, 1))));
        }
    }

    TableText plan;
    plan.columns = {"name",      "_wave",    "_enemyLines",      "_count",     "_hpUp",
                    "_damageUp", "_routeID", "_climboutRouteID", "_delayTime", "_gapTime"};
    for (int wave = 0; wave < waves; ++wave) {
        if (rows[wave].empty()) throw Mistake{shape->source, "nobody comes in wave " + std::to_string(wave)};
        std::ranges::move(rows[wave], std::back_inserter(plan.rows));
    }
    return plan;
}

void AddWaves(Sources& sources, const File& file)
{
    if (file.path != "waves/layers.csv") return;  // the others are read with it
    try {
        int number = 0;
        for (const WaveLine& layer : ReadWaveLines(sources, file.path)) {
            TableText plan = PlanOf(sources, layer, number);
            std::vector<int> lines(plan.rows.size(), layer.line);
            const std::string name = (number < 10 ? "w0" : "w") + std::to_string(number);
            AddTableText(sources, {file.path, file.bundle, name, ""}, std::move(plan), std::move(lines));
            ++number;
        }
    } catch (const Mistake& mistake) {
        sources.mistakes.push_back(mistake);
    }
}

}  // namespace packer
