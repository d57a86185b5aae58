// Wave plans: the list of layers says which shape each has and who comes in it.
#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "engine/text/Numbers.h"
#include "pack/Sources.h"

namespace packer {

using namespace engine;

namespace {

// One line of a file that the packer works out by itself. What is wrong with a cell is raised as a Mistake.
struct WaveLine {
    // Path and line, as in "waves/layers.csv:3". Text cuts it at the colon to point at the header
    // instead.
    std::string source;
    int line = 0;
    std::map<std::string, std::string> cells;  // by column

    const std::string& Text(const std::string& column) const
    {
        const auto cell = cells.find(column);
        if (cell == cells.end())
            throw Mistake{source.substr(0, source.find(':')) + ":1", "there is no column " + column};
        return cell->second;
    }
    // Both bounds are allowed. What isn't a number or lies outside them ends in a Mistake, so
    // callers get a usable value or none.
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

// A line of a shape or of the common file, with the product of all factors on its hit points that
// don't depend on the wave.
struct WaveGroup {
    WaveLine line;
    double hp = 1;  // times those of the enemy's row
};

}  // namespace

// They are numbered from 0 to 30, and PlanOf wants somebody in each.
constexpr int waves = 31;
constexpr float gameSecondsPerReal = 2.3f;
constexpr float mostHpOfLayer = 20;  // far from any there is: more has lost its point

// Stricter than AddTable: a row of the wrong width is thrown, not padded, so each line has a cell
// for every column. The result is never empty, which PlanOf relies on when it takes the first line
// of the growth file.
static std::vector<WaveLine> ReadWaveLines(const Sources& sources, const std::string& path)
{
    const std::string text = sources.ReadText(path);
    const auto records = ReadRecords(path, text);
    if (records.size() < 2) throw Mistake{path, "there is no line but the first"};

    const std::vector<int> lines = LinesOf(text);
    std::vector<WaveLine> read;
    for (size_t i = 1; i < records.size(); ++i) {
        const std::string source = path + ":" + std::to_string(lines[i]);
        if (records[i].size() != records[0].size())
            throw Mistake{source, std::to_string(records[i].size()) + " cells for " +
                                      std::to_string(records[0].size()) + " columns"};
        read.push_back({source, lines[i], {}});
        for (size_t column = 0; column < records[0].size(); ++column)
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
        // Without a dash the piece is both first and last, so "9" names wave 9 alone.
        const bool b_last = ReadNumber(dash == piece.npos ? piece : piece.substr(dash + 1), last);
        // "14-12" is refused for its order and "12-31" because 30 is the last wave.
        if (!b_first || !b_last || first > last || last >= waves) group.Refuse("waves");
        while (first <= last) named.insert(first++);
    }
    return named;
}

// Gives the row in the enemy table, which must have been added before the waves, else nobody is
// found. Row 0 is passed over, as 0 stands for no match.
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
    // If the group says "guard" and the layer has a column `guard`, the names are in that column;
    // otherwise "guard" is itself the enemy's name. `naming` and `column` remember which cell was
    // read, so that a wrong name is refused where it was written.
    const bool b_cast = layer.cells.contains(group.Text("enemy"));
    const WaveLine& naming = b_cast ? layer : group;
    const std::string column = b_cast ? group.Text("enemy") : "enemy";

    std::vector<std::string> names = naming.List(column);
    // Enemies in rows 4 and 7 thus become "4|7|7", while a single one stays "4".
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
    // The layer's column goes first, so the group's cell has to be a number only when no column
    // has that name.
    return layer.cells.contains(cell) ? layer.Number(cell) : group.Number(column);
}

// "solid=0.8" leaves the part `solid` so much of its hit points.
static void Ease(std::vector<WaveGroup>& groups, const WaveLine& layer)
{
    if (layer.Text("eased").empty()) return;
    for (const std::string& piece : layer.List("eased")) {
        const size_t equals = piece.find('=');
        float share = 0;
        // A share above 1 passes and makes the part tougher; zero and less are refused.
        if (equals == piece.npos || !ReadNumber(std::string_view(piece).substr(equals + 1), share) || share <= 0)
            layer.Refuse("eased");

        bool b_comes = false;
        for (WaveGroup& group : groups) {
            // Compares the group's cell as written, not the enemy it leads to in the layer. Every
            // group with that cell is eased, and a part listed twice gets both shares: 0.5 and 0.8
            // leave 0.4.
            if (group.line.Text("enemy") != piece.substr(0, equals)) continue;
            group.hp *= share;
            b_comes = true;
        }
        // A part that no group has is most likely misspelt, and would otherwise be passed over in
        // silence.
        if (!b_comes) layer.Refuse("eased");
    }
}

static bool IsBoss(const WaveLine& line) { return line.Text("enemy").starts_with("boss"); }

// Those of the layer's shape, then those of every battle.
static std::vector<WaveGroup> GroupsOf(const Sources& sources, const WaveLine& layer)
{
    const std::vector<WaveLine> shapes = ReadWaveLines(sources, "waves/shapes.csv");
    const auto shape = std::ranges::find(shapes, layer.Text("shape"), [](auto& one) { return one.Text("shape"); });
    // Checked before the name becomes part of a path below, so an unknown shape is told at the
    // layer's cell and not as a missing file.
    if (shape == shapes.end()) layer.Refuse("shape");

    std::vector<WaveGroup> groups;
    for (const WaveLine& line : ReadWaveLines(sources, "waves/shapes/" + layer.Text("shape") + ".csv"))
        groups.push_back({line, shape->Number("hp")});
    for (const WaveLine& line : ReadWaveLines(sources, "waves/common.csv")) groups.push_back({line});

    for (WaveGroup& group : groups) {
        group.hp *= layer.Number("hp", 0, mostHpOfLayer) * group.line.Number("hp");
        if (IsBoss(group.line)) group.hp *= layer.Number("bossHp");
    }
    Ease(groups, layer);
    return groups;
}

// How many times their first hit points everybody has by this wave.
static double GrowthBy(int wave, const WaveLine& growth, const WaveLine& layer)
{
    // The first factor grows through the whole battle, the second starts again at every tenth
    // wave. With 0.1 per wave, power 1 and 1.1 toward the boss, wave 12 has 2.2 * 1.21 = 2.662
    // times the hit points, and wave 10 just 2.
    return (1 + growth.Number("hpPerWave") * std::pow(wave, layer.Number("wavePower"))) *
           std::pow(growth.Number("hpTowardBoss"), wave % 10);
}

// What a lap costs the base beyond the usual.
static int DamageBy(int wave, const WaveLine& growth, const WaveLine& group, int number)
{
    // The comparison counts as 1 from that wave on and as 0 before. A boss adds whole points only:
    // at 0.5 per layer, layer 3 adds 1 and layer 0 nothing.
    const int later = wave >= int(growth.Number("homeDamageFromWave"));
    return later + (IsBoss(group) ? int(growth.Number("bossDamagePerLayer") * float(number)) : 0);
}

// Crosses each group with the waves it names, one row for each pair. `number` is the layer's place
// from 0, so the first layer has a `layerHp` of 1. The cells must keep the order of the columns
// that AddWaves sets.
static std::vector<std::vector<std::string>> PlanOf(const Sources& sources, const WaveLine& layer, int number)
{
    const WaveLine growth = ReadWaveLines(sources, "waves/growth.csv").front();
    const double layerHp = std::pow(growth.Number("hpPerLayer"), number);

    // Kept by wave because the loop goes group by group, while the plan has to run from wave to
    // wave.
    std::vector<std::vector<std::string>> rows[waves];
    for (const WaveGroup& group : GroupsOf(sources, layer)) {
        const WaveLine& line = group.line;
        const std::string enemyLines = EnemyLinesOf(sources, line, layer);
        const int oneMoreEvery = int(line.Number("oneMoreEvery"));
        const float lasts = line.Number("lasts") * layer.Number("lasts") * gameSecondsPerReal;
        for (const int wave : WavesOf(line)) {
            // With a count of 2 and one more every 5, wave 12 has 2 + 2 = 4. Zero means no growth,
            // and mustn't reach the division.
            const int count = int(line.Number("count")) + (oneMoreEvery ? wave / oneMoreEvery : 0);
            const double hp = layerHp * group.hp * GrowthBy(wave, growth, layer);
            // The hit points are written as what comes on top of the enemy's own, so 1.5 times
            // becomes 0.5. The gap spreads the time over the pauses between enemies: 23 seconds
            // for 4 of them make 23 / 3, and a lone one gets the whole.
            rows[wave].push_back(
                {line.Text("enemy"), std::to_string(wave), enemyLines, std::to_string(count),
                 PrintNumber(float(hp - 1)), std::to_string(DamageBy(wave, growth, line, number)),
                 PrintNumber(NumberOf(line, layer, "route")), PrintNumber(NumberOf(line, layer, "landing")),
                 PrintNumber(NumberOf(line, layer, "delay")), PrintNumber(lasts / float(std::max(count - 1, 1)))});
        }
    }

    std::vector<std::vector<std::string>> plan;
    for (int wave = 0; wave < waves; ++wave) {
        if (rows[wave].empty()) throw Mistake{layer.source, "nobody comes in wave " + std::to_string(wave)};
        std::ranges::move(rows[wave], std::back_inserter(plan));
    }
    return plan;
}

// Makes one table for each layer, named "w00", "w01" and so on by its place in the list. If the
// list itself can't be read, the Mistake goes on to the caller; one within a layer costs that
// layer's rows alone.
void AddWaves(Sources& sources, const File& file)
{
    if (file.path != "waves/layers.csv") return;  // the others are read with it
    int number = 0;
    for (const WaveLine& layer : ReadWaveLines(sources, file.path)) {
        TableText plan;
        plan.columns = {"name",      "_wave",    "_enemyLines",      "_count",     "_hpUp",
                        "_damageUp", "_routeID", "_climboutRouteID", "_delayTime", "_gapTime"};
        try {
            plan.rows = PlanOf(sources, layer, number);
        } catch (const Mistake& mistake) {
            sources.mistakes.push_back(mistake);  // the plan stays empty, so that its level finds one
        }
        // No file holds these rows, so each points to the line of its layer. They are counted
        // before `plan` is moved away.
        std::vector<int> lines(plan.rows.size(), layer.line);
        const std::string name = (number < 10 ? "w0" : "w") + std::to_string(number);
        AddTableText(sources, {file.path, file.bundle, name, ""}, std::move(plan), std::move(lines));
        // Also counts a layer that failed, so that those after it keep their names and their
        // strength.
        ++number;
    }
}

}  // namespace packer
