/*
 * Looks for mistakes in the game's data and reports each with its source, so that one run can tell
 * many of them. CheckTables reads the cells of a table into a scratch object, with CheckCell
 * comparing each against the lists of links and number cells, and then runs the checks that need
 * whole rows or the whole table. CheckPlaces compares row names with row numbers. The remaining
 * checks read the settings, build scenes and trees, and load animations. The terms, tables and
 * bundles have to be in place before, since cells are looked up in them.
 */
#include <algorithm>
#include <cmath>
#include <numeric>
#include <set>

#include "battle/field/MapLayout.h"
#include "data/Enemies.h"
#include "data/Levels.h"
#include "data/Skills.h"
#include "data/Store.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/drawing/Texture.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "pack/Sources.h"
#include "rules/Cells.h"
#include "rules/Summon.h"
#include "units/enemies/EnemySkills.h"
#include "units/roles/PassiveModes.h"

// Everything is packed by now, so what a cell or a field refers to is looked up where the game will find it.
namespace packer {

using namespace engine;

// ---- what the texts and numbers of a table stand for

namespace {
// Follow chooses by this kind how to take a cell apart and where to look for what it names.
enum class Names {
    line,     // rows of another table, one or several; "5=12" and "7_1" begin with theirs, "=17" is a role's own skill
    item,     // "item|count": a row of the items
    waves,    // "Loop/W00": a wave plan
    picture,  // "UIImage/gunner": the last part is in this bundle
    object,   // the same for an object template; in the bundle's name "*" is its own name, "#2" the second part of that
};

// One rule for CheckCell: cells in these columns of these tables have to name something that
// exists in `home`. Both the class and the file name of a table are compared with `tables`, and
// `columns` is a list separated by spaces.
struct Link {
    std::string_view tables;  // their class, or the name of one
    std::string_view columns;
    Names names;
    // It stays empty for wave plans, whose bundle is named by the cell itself.
    std::string_view home;  // a table or a bundle
};
}  // namespace

// A new column that refers to something is only followed once it is listed here. Most entries go
// by class and so hold for each table of that class; "DataTraits" and "DataTalent3Select1" go by
// the table's name.
static constexpr Link links[] = {
    {"TankDataClassObject", "trigger1_ID trigger2_ID trigger3_ID", Names::line, "DataSkill_Trigger"},
    {"TankDataClassObject", "At1 At2 At3 Bt1 Bt2 Bt3", Names::line, "DataSkill_TriggerTransfer"},
    {"TankDataClassObject", "traitsIDs", Names::line, "DataTraits"},
    {"TankDataClassObject", "weaponLine", Names::line, "DataWeapon(Cloud)"},
    {"TankDataClassObject", "recomLines", Names::line, "DataTalent(Cloud)"},
    {"TankDataClassObject", "talent3Select1s", Names::line, "DataTalent3Select1"},
    {"TankDataClassObject", "headCath", Names::picture, "icon_head_hero"},
    {"TankDataClassObject", "prefabCath", Names::object, "role_*"},
    {"TalentDataClassObject", "attID_main attID_2 attID_3", Names::line, "DataTalent_Passvie"},
    {"DataTalent3Select1", "_skillD", Names::line, "DataTalent_Passvie"},
    {"DataTraits", "_skillD", Names::line, "DataTraitsPassvie"},
    {"WeaponDataClassObject", "entrys entrysHigh", Names::line, "DataEntry"},
    {"WeaponDataClassObject", "headCath", Names::picture, "icon_icon_weapon"},
    {"WeaponDataClassObject", "bulletCath", Names::object, "battle_com"},
    {"WeaponDataClassObject", "maHandCath offHandCath", Names::object, "weapon_we_#3"},
    {"EnemyDataClassObject", "_skillID1 _skillID2 _skillID3", Names::line, "DataEnemySkill"},
    {"EnemyDataClassObject", "icon", Names::picture, "icon_head_monster"},
    {"DialogueDataClassObject", "headPath", Names::picture, "icon_head_hero"},
    {"EnemyDataClassObject", "bulletPrefab", Names::object, "battle_com"},
    {"EnemyDataClassObject", "prefab", Names::object, "monster_mn_#2"},
    {"SkillTriggerDataClassObject", "pID1 pID2 pID3", Names::line, "DataSkill_Passvie"},
    {"SkillTriggerDataClassObject", "icon", Names::picture, "icon_icon_skill"},
    {"SkillTriggerDataClassObject", "readyEffect hitEffect debuffEffect", Names::object, "battle_effect"},
    {"TechnologyDataClassObject", "_needItem", Names::line, "DataItem(Cloud)"},
    {"LevelDataClassObject", "waveDataChild", Names::waves, ""},
    {"WaveChildDataClassObject", "_enemyLines", Names::line, "DataEnemy(RO)"},
    {"LevelDataClassObject", "item1 item2 item3 item4 item5", Names::item, "DataItem(Cloud)"},
    {"LevelStageRewardDataClassObject", "item1 item2 item3 item4 item5", Names::item, "DataItem(Cloud)"},
    {"TaskDataClassObject", "item1 item2 item3", Names::item, "DataItem(Cloud)"},
};

namespace {
// Texts that hold numbers, joined by "|". The game reads anything else as 0, or past the end of the list.
struct NumberCells {
    std::string_view tableClass;
    std::string_view columns;
    // Both limits are included, so 1, 1 asks for exactly one number, and 0, 3 for three at most.
    size_t least, most;
};
}  // namespace

// Stands for no limit, though CountNumbers does compare with it: a list of 1001 numbers would be
// reported.
constexpr size_t anyCount = 1000;
static constexpr NumberCells numberCells[] = {
    {"WeaponDataClassObject",
     "damageWL damageYS damageWL_Soul damageYS_Soul range ratetime hitRate hp defenWL defenYS critP critDamageP dodgeP "
     "blockP hitRateP penetWLP penetYSP",
     1, 1},
    {"WeaponEntryDataClassObject", "quality3_area quality4_area", 1, anyCount},
    {"TankDataClassObject", "growing_Dmg_Lv expBase expGrowing", 5, anyCount},
    {"TankDataClassObject", "starUpInBT_Dmg", 1, anyCount},
    {"TankDataClassObject", "packLines", 0, 3},
    {"TalentDataClassObject", "_att", 1, 1},
    {"TalentDataClassObject", "tupoAtts", 5, anyCount},
    {"TalentDataClassObject", "starAddAtts", 1, anyCount},
    {"TalentDataClassObject", "starAddAtts_3", 0, anyCount},
    {"TechnologyDataClassObject", "_attType _att _needItem _needCount", 3, 3},
    {"LevelDataClassObject", "diff", 0, 2},
    {"LevelDataClassObject", "item1 item2 item3 item4 item5", 0, 3},
    {"LevelStageRewardDataClassObject", "item1 item2 item3 item4 item5", 0, 3},
    {"TaskDataClassObject", "item1 item2 item3", 0, 2},
    {"WaveChildDataClassObject", "_enemyLines", 1, anyCount},
};

// Their terms are named after the row: "L_i8" is the name of row 8. Other rows may share it.
static constexpr std::string_view tablesNamedByRow =
    "DataItem(Cloud) DataTank(RO)(Cloud) DataEnemy(RO) DataWeapon(Cloud) DataSkill_Trigger DataTalent(Cloud) "
    "DataTalent3Select1 DataTraits DataTaskDaily(Cloud) DataTaskWeek(Cloud)";

// Each row needs more than the one above.
static constexpr std::pair<std::string_view, std::string_view> risingColumns[] = {
    {"DataPassReward(Cloud)", "_needStar"},
    {"DataXunHuanLayerReward(Cloud)", "_needStar"},
    {"DataTaskDailyListReward(Cloud)", "_needStar"},
    {"DataGachaRole(Cloud)", "_count"},
};

// The code names rows of these by their number; and a line past the end is answered with row 1.
static constexpr std::pair<std::string_view, int> leastRows[] = {
    {"DataMy", 17},
    {"DataItem(Cloud)", 58},
    {"DataStoreDiamond(Cloud)", 4},
    {"DataStore(Cloud)", 2},
    {"DataStoreMoney(Cloud)", 2},
    {"DataTank(RO)(Cloud)", 2},
    {"DataWeapon(Cloud)", 2},
    {"DataEnemy(RO)", 2},
    {"DataTalent(Cloud)", 2},
    {"DataTechnology(Cloud)", 2},
    {"DataLevelXunHuan(Cloud)", 2},
    {"DataGachaRole(Cloud)", MyGame::Rules::topSummonLevel},
    {"DataTaskDailyListReward(Cloud)", 3},
    {"DataLevelStageReward(Cloud)", 2},
};

// Finds whole words only. In "item10 item1" the first match for "item1" is followed by a 0 and is
// passed over; the search goes on and finds the second. So a column isn't mistaken for one whose
// name merely contains it.
static bool ListsWord(std::string_view words, std::string_view wanted)
{
    for (size_t at = words.find(wanted); at != words.npos; at = words.find(wanted, at + 1)) {
        const bool b_begins = at == 0 || words[at - 1] == ' ';
        const size_t end = at + wanted.size();
        if (b_begins && (end == words.size() || words[end] == ' ')) return true;
    }
    return false;
}

// What is wrong with the cell, empty when nothing is.
static std::string CountNumbers(const NumberCells& wanted, const std::string& cell)
{
    size_t count = 0;
    for (const std::string_view piece : MyGame::Rules::Pieces(cell)) {
        // The first piece that is no number ends the count and is quoted in the report.
        if (float number = 0; !ReadNumber(piece, number)) return "\"" + std::string(piece) + "\" is no number";
        ++count;
    }
    if (count >= wanted.least && count <= wanted.most) return {};
    // Names the limit that was missed: four numbers where five is the least give "has 4 numbers
    // and needs 5", and four where three is the most give "has 4 numbers and needs 3".
    return "has " + std::to_string(count) + " numbers and needs " +
           std::to_string(count < wanted.least ? wanted.least : wanted.most);
}

// The second part of "MN_Raider_01" is "Raider".
static std::string_view PartOf(std::string_view name, int part)
{
    // Each turn cuts off one part with its underscore, so part 2 of "MN_Raider_01" leaves
    // "Raider_01" first. Without an underscore find returns npos, and npos + 1 is 0: nothing is
    // cut, and "gunner" stays whole.
    for (; part > 1; --part) name.remove_prefix(name.find('_') + 1);
    return name.substr(0, name.find('_'));
}

// "Character/MN_Raider_01" lies in "monster_mn_raider", "Character/gunner" in "role_gunner".
static std::string HomeOf(std::string_view home, std::string_view model)
{
    // A home without a mark, such as "battle_com", comes back as it is. For "monster_mn_#2" the
    // two characters "#2" are replaced by the second part of the model's name. The digit is read
    // as a single character, so parts go up to 9. Lower case comes last, since the model brings
    // its capitals along.
    std::string bundle(home);
    if (const size_t star = bundle.find('*'); star != bundle.npos) bundle.replace(star, 1, model);
    if (const size_t mark = bundle.find('#'); mark != bundle.npos)
        bundle.replace(mark, 2, PartOf(model, bundle[mark + 1] - '0'));
    return engine::LowerCase(bundle);
}

// What is wrong with the cell, empty when nothing is.
static std::string Follow(const Sources& sources, const Link& link, const std::string& cell)
{
    // Both mean that the cell refers to nothing, which is allowed for each kind of link.
    if (cell.empty() || cell == "0") return {};

    if (link.names == Names::line || link.names == Names::item) {
        std::vector<std::string> parts = ValuesOf(cell);
        if (link.names == Names::item && MyGame::Rules::ReadReward(cell).count < 1) return "needs a count";
        // Only the item is a row. The count has to go, or the loop below would look it up as a row
        // as well.
        if (link.names == Names::item) parts.resize(1);
        for (const std::string& part : parts) {
            const bool b_ownSkill = part.starts_with('=');
            const std::string_view home = b_ownSkill ? "DataSkill_Trigger" : link.home;
            // "5=12" gives row 5 and "7_1" gives row 7, while "=17" gives row 17 of
            // DataSkill_Trigger, whatever home the link has. A part without either sign is used
            // whole.
            const std::string row = b_ownSkill ? part.substr(1) : part.substr(0, part.find_first_of("=_"));
            int line = 0;
            // Rows count from 0, so a table of 58 rows ends with row 57. The first part that fails
            // ends the check of this cell.
            if (!ReadNumber(row, line) || line < 0 || line >= sources.RowsOf(home))
                return std::string(home) + " has no row " + row;
        }
        return {};
    }

    // Takes what follows the last slash. Without a slash rfind returns npos, and adding 1 makes it
    // 0, which keeps the whole cell.
    const std::string name = cell.substr(cell.rfind('/') + 1);
    if (link.names == Names::waves) {
        // "Loop/W00" is looked up as the plan W00 in the bundle data_data_loop.
        const Bundle* plans = Resources::Open(HomeOf("data_data_*", cell.substr(0, cell.find('/'))));
        return plans && plans->Get<MyGame::WaveChildDataClassObject>(name) ? "" : "there is no wave plan " + cell;
    }
    // The bundle's name is made from the last part only, so the folder in "Character/gunner" plays
    // no role: with "role_*" the home is role_gunner.
    const std::string home = HomeOf(link.home, name);
    const Bundle* bundle = Resources::Open(home);
    if (!bundle) return "there is no bundle " + home;
    const bool b_there =
        link.names == Names::object ? bool(bundle->GetTemplate(name)) : bool(bundle->Get<Sprite>(name));
    return b_there ? "" : home + " has no " + name;
}

// ---- tables

static bool IsTerm(std::string_view cell)
{
    // "L_i8" is a term, but a text with a space or a hyphen is not, even if it starts with "L_".
    // The characters are taken as unsigned because isalnum is undefined for negative values, which
    // the bytes of other alphabets can be.
    return cell.starts_with("L_") &&
           std::ranges::all_of(cell, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

// The steps go from the plain to the particular, and up to the number lists the first mistake ends
// the check, so one bad cell isn't told several times. `scratch` is the row's object: ReadCell
// writes the value into it, and CheckTables later uses the filled rows.
static void CheckCell(Sources& sources, const Table& table, size_t row, size_t column, void* scratch)
{
    const std::string& name = table.cells.columns[column];
    const std::string& cell = table.cells.rows[row][column];
    const auto report = [&](const std::string& text) { sources.Report(table.SourceOf(row, name), text); };

    const auto field = std::ranges::find(*table.type->fields, name, &FieldInfo::name);
    if (field == table.type->fields->end()) return;  // told already
    // An empty cell isn't read, so its field keeps the value that the new row came with.
    if (!cell.empty() && !ReadCell(*field, scratch, cell)) return report("cannot be \"" + cell + "\"");
    if (IsTerm(cell) && !sources.terms.contains(cell)) return report("there is no term " + cell);

    for (const NumberCells& wanted : numberCells) {
        if (wanted.tableClass != table.type->name || !ListsWord(wanted.columns, name)) continue;
        if (const std::string wrong = CountNumbers(wanted, cell); !wrong.empty()) return report(wrong);
    }
    for (const Link& link : links) {
        // Class and file name are both tried, and no break follows: a column that several links
        // list is checked against each of them.
        if ((link.tables != table.type->name && link.tables != table.file.name) || !ListsWord(link.columns, name))
            continue;
        if (const std::string wrong = Follow(sources, link, cell); !wrong.empty()) report(wrong);
    }
}

// Compares each row with its neighbour above only. With 100, 200, 150, 180 just the 150 is
// reported, since 180 is more than 150. Equal numbers are reported too, and a pair with a cell
// that is no number is passed over.
static void CheckRising(Sources& sources, const Table& table, std::string_view column)
{
    for (size_t row = 1; row < table.cells.rows.size(); ++row) {
        int before = 0, number = 0;
        if (ReadNumber(table.Cell(row - 1, column), before) && ReadNumber(table.Cell(row, column), number) &&
            number <= before)
            sources.Report(table.SourceOf(row, column), "must be more than " + std::to_string(before) + " above it");
    }
}

// Legend, epic and rare, of each summon level.
static void CheckChances(Sources& sources, const Table& table)
{
    for (size_t row = 0; row < table.cells.rows.size(); ++row) {
        const std::vector<float> chances = MyGame::Rules::Decimals(table.Cell(row, "rankItem1"));
        const float sum = std::accumulate(chances.begin(), chances.end(), 0.f);
        // 0.1, 0.3 and 0.6 pass; 0.1, 0.3 and 0.5 are reported with their sum of 0.9. The small
        // tolerance is there because such fractions have no exact float, so their sum may miss 1
        // by a little.
        if (chances.size() != 3 || std::abs(sum - 1) > 0.0001f)
            sources.Report(table.SourceOf(row, "rankItem1"),
                           "must be three chances that make 1, not " + PrintNumber(sum));
    }
}

// On a map that is not there no enemy would come, and the stage be won.
static void CheckMaps(Sources& sources, const Table& table)
{
    std::set<std::string> maps;
    // Without the template the set stays empty, and each map that the table names is reported.
    if (const Ref<Object> field = Resources::GetTemplate("battle/field"))
        for (const auto& layout : field->GetAllBelow<MyGame::MapLayout>(true)) maps.insert(std::to_string(layout->map));
    const Bundle* grounds = Resources::Open("battle_map");
    std::set<std::string> looked;
    for (size_t row = 0; row < table.cells.rows.size(); ++row) {
        const std::string map = table.Cell(row, "sceneID");
        // Many rows can share a map, so it is looked up and reported only at the first row that
        // names it.
        if (!looked.insert(map).second) continue;
        // The picture is looked for only when the layout exists, so a map gets one report at most.
        if (!maps.contains(map))
            sources.Report(table.SourceOf(row, "sceneID"), "there is no map " + map + " in panels/battle/field.xml");
        else if (!grounds || !grounds->Get<Texture>("map_" + map))
            sources.Report(table.SourceOf(row, "sceneID"), "there is no map_" + map + " in pictures/battle_map.xml");
    }
}

// What a store sells depends on its `type`, and real money is no item.
static void CheckStoreLine(Sources& sources, const Table& table, size_t row, const MyGame::StoreItemDataClass& line)
{
    using enum MyGame::StoreItemType;
    // Reports when `named` is no row of `home`. The column serves only to tell the place of the
    // mistake.
    const auto check = [&](const char* column, std::string home, int named) {
        if (named < 0 || named >= sources.RowsOf(home))
            sources.Report(table.SourceOf(row, column), home + " has no row " + std::to_string(named));
    };
    // Roles and talents have tables of their own; a line of any other type has to name an item.
    check("_line",
          line.type == role     ? "DataTank(RO)(Cloud)"
          : line.type == talent ? "DataTalent(Cloud)"
                                : "DataItem(Cloud)",
          line._line);
    // The value for real money would be looked up as a row of the items, so it is let through
    // before that.
    if (line._needItem != MyGame::Item::realMoney) check("_needItem", "DataItem(Cloud)", line._needItem);
    if (line._needCount < 0) sources.Report(table.SourceOf(row, "_needCount"), "cannot be below 0");
}

// The game passes over an effect that it doesn't know.
static void CheckEffect(Sources& sources, const Table& table, size_t row, int type)
{
    // The same class of table serves two sets of effects: the numbers in DataEnemySkill belong to
    // EnemySkill, those in the other tables to PassiveMode. So a number that is known to one set
    // is still reported in a table of the other.
    const bool b_known = table.file.name == "DataEnemySkill" ? MyGame::EnemySkill::Find(type) != nullptr
                                                             : MyGame::PassiveMode::Find(type) != nullptr;
    // Type 0 stands for no effect and passes.
    if (type != 0 && !b_known)
        sources.Report(table.SourceOf(row, "_typeID"), "there is no effect " + std::to_string(type));
}

// Of some kinds of skills an enemy has only the last one.
static void CheckEnemySkills(Sources& sources, const Table& table, size_t row)
{
    using enum MyGame::EnemySkill::Kind;
    const Table* skills = sources.FindTable("DataEnemySkill");
    std::set<MyGame::EnemySkill::Kind> taken;
    for (const char* column : {"_skillID1", "_skillID2", "_skillID3"}) {
        int line = 0, type = 0;
        // Rows that don't exist are passed over here because CheckCell has already reported them
        // through the links. Row 0 means that the place is free.
        if (!skills || !ReadNumber(table.Cell(row, column), line) || line <= 0 ||
            line >= sources.RowsOf("DataEnemySkill"))
            continue;
        ReadNumber(skills->Cell(size_t(line), "_typeID"), type);
        const MyGame::EnemySkill* skill = MyGame::EnemySkill::Find(type);
        // Halos and skills of the kind `always` can stand side by side. For the other kinds insert
        // fails when the kind is already in the set: if the first and the third skill share one,
        // the report goes to _skillID3.
        if (!skill || skill->kind == halo || skill->kind == always || taken.insert(skill->kind).second) continue;
        sources.Report(table.SourceOf(row, column), "takes the place of an earlier skill of its kind");
    }
}

// Tables whose pictures the game finds by the row.
static void CheckNumberedPictures(Sources& sources, const Table& table)
{
    // Row 2 of DataTalent3Select1 needs the picture tf_passID2 in icon_icon_traits. No cell names
    // these pictures, so the links can't cover them, and a row added to the table needs its
    // picture as well.
    constexpr struct {
        std::string_view table;
        const char *home, *name;
    } numbered[] = {{"DataTalent3Select1", "icon_icon_traits", "tf_passID"},
                    {"DataStoreMoney(Cloud)", "lobby_lobby_ui", "diamondshow_"}};
    for (const auto& [name, home, picture] : numbered) {
        if (table.file.name != name) continue;
        const Bundle* pictures = Resources::Open(home);
        for (size_t row = 0; row < table.cells.rows.size(); ++row)
            if (const std::string wanted = picture + std::to_string(row); !pictures || !pictures->Get<Sprite>(wanted))
                sources.Report(table.SourceOf(row, "name"), std::string(home) + " has no " + wanted);
    }
}

// A row that shares its picture or its description with another one is either its namesake or shares both.
static void CheckBorrowed(Sources& sources, const Table& table)
{
    // Returns the first of the names that is a column of this table, or an empty text when none
    // is.
    const auto listed = [&](std::initializer_list<const char*> names) {
        const auto* found = std::ranges::find_if(
            names, [&](const char* name) { return std::ranges::count(table.cells.columns, name) > 0; });
        return found == names.end() ? "" : *found;
    };
    const std::string picture = listed({"icon", "headCath"}), text = listed({"des", "description"});
    // The comparison needs a picture, a description and a name, so a table that lacks one of them
    // is left alone.
    if (picture.empty() || text.empty() || listed({"name"}) != std::string("name")) return;

    // The second way is needed for rows that share a description but not the picture, which the
    // first can't see.
    const std::pair<std::string, std::string> ways[] = {{picture, text}, {text, picture}};
    for (const auto& [shared, other] : ways) {
        std::map<std::string, size_t> owners;
        for (size_t row = 0; row < table.cells.rows.size(); ++row) {
            const std::string cell = table.Cell(row, shared);
            if (cell.empty() || cell == "0") continue;
            // emplace keeps the first row with this cell as its owner, and later rows are compared
            // with that one, not with each other.
            const size_t owner = owners.emplace(cell, row).first->second;
            // Rows 3 and 7 may have the same icon if their names are equal or their descriptions
            // are. If both differ, row 7 is reported with the name of row 3.
            if (table.Cell(row, "name") != table.Cell(owner, "name") &&
                table.Cell(row, other) != table.Cell(owner, other))
                sources.Report(table.SourceOf(row, shared), "is also that of " + table.Cell(owner, "name"));
        }
    }
}

// Tells the first row of a table that is out of its place.
static bool CheckPlaces(Sources& sources, const Table& table)
{
    const int rows = int(table.cells.rows.size());
    std::string lastInPlace = "the first line";
    for (int row = 0; row < rows; ++row) {
        const std::string name = table.Cell(size_t(row), "name");
        int place = 0;
        // Reads the digits at the end of the name, so "L_i8" belongs in row 8. A name whose end is
        // no number is passed over.
        if (!ReadNumber(std::string_view(name).substr(name.find_last_not_of("0123456789") + 1), place)) continue;
        if (place == row) lastInPlace = name;
        // A row may carry another's name as long as that other row is in its place: "L_i8" in row
        // 12 passes if row 8 is "L_i8" too. The limit comes first, since a place past the end has
        // no cell.
        if (place < rows && table.Cell(size_t(place), "name") == name) continue;

        const std::string by = name + " stands " + std::to_string(std::abs(row - place));
        // If row 5 is deleted, "L_i6" moves up to row 5 and the report says 1 too high, after
        // L_i4. If row 5 is doubled, the copy in row 6 passes as a namesake, and "L_i6" in row 7
        // is told as 1 too low, after L_i5.
        sources.Report(table.SourceOf(size_t(row), "name"),
                       row > place ? by + " too low: a row after " + lastInPlace + " is doubled, or new and not last"
                                   : by + " too high: a row after " + lastInPlace +
                                         " is missing, has moved, or is new and not last");
        // A single shift moves the rows below it as well, so going on would report one mistake
        // many times.
        return false;
    }
    return true;
}

bool CheckPlaces(Sources& sources)
{
    bool b_right = true;
    // &= still calls the function after a failure, so the first misplaced row is told for each of
    // these tables.
    for (const Table& table : sources.tables)
        if (ListsWord(tablesNamedByRow, table.file.name)) b_right &= CheckPlaces(sources, table);
    return b_right;
}

// The order matters within a table: the cells are read into the scratch object first, because the
// checks of store lines and effects use its typed rows and not the text.
void CheckTables(Sources& sources)
{
    for (const Table& table : sources.tables) {
        // A new object of the table's own class, with a row for each row of text. It lasts for
        // this turn of the loop only.
        const AssetRef<Asset> scratch = table.type->make(int(table.cells.rows.size()));
        for (size_t row = 0; row < table.cells.rows.size(); ++row)
            for (size_t column = 0; column < table.cells.columns.size(); ++column)
                CheckCell(sources, table, row, column, table.type->row(*scratch, int(row)));

        // The casts ask for the class of the table, so a new table of the same class is checked
        // without being listed by name.
        if (const auto* store = dynamic_cast<const MyGame::StoreItemDataClassObject*>(scratch.get()))
            for (int row = 0; row < store->Count(); ++row) CheckStoreLine(sources, table, size_t(row), (*store)[row]);
        if (const auto* effects = dynamic_cast<const MyGame::PassiveSkillDataClassObject*>(scratch.get()))
            for (int row = 0; row < effects->Count(); ++row)
                CheckEffect(sources, table, size_t(row), (*effects)[row]._typeID);
        if (dynamic_cast<const MyGame::EnemyDataClassObject*>(scratch.get()))
            for (size_t row = 0; row < table.cells.rows.size(); ++row) CheckEnemySkills(sources, table, row);
        CheckNumberedPictures(sources, table);
        CheckBorrowed(sources, table);
        for (const auto& [name, column] : risingColumns)
            if (table.file.name == name) CheckRising(sources, table, column);
        if (table.file.name == "DataGachaRole(Cloud)") CheckChances(sources, table);
        if (table.file.name == "DataLevelXunHuan(Cloud)") CheckMaps(sources, table);
        // Too few rows is a mistake of the table and not of a cell, so the file itself is given as
        // the source.
        for (const auto& [name, least] : leastRows)
            if (table.file.name == name && sources.RowsOf(name) < least)
                sources.Report(table.file.path, "the game needs " + std::to_string(least) + " rows or more");
    }
}

// ---- settings

// Without a version that the backend serves, nobody gets in.
void CheckSettings(Sources& sources)
{
    const std::string path = "resources/settings.json";
    const auto settings = ReadJson(sources.ReadText(path));
    // Settings that can't be read as JSON have no fields to check, so nothing more is reported
    // here.
    if (!settings) return;
    // A field that is missing and one that is empty get the same report, with its name after the
    // path.
    for (const char* name : {"name", "version", "packageId"})
        if (LenientText(*settings, name).empty()) sources.Report(path + ", " + name, "must not be empty");
}

// ---- scenes, panels and objects

static void CheckTerms(Sources& sources, const pugi::xml_document& text)
{
    struct Walker : pugi::xml_tree_walker {
        Sources& sources;
        explicit Walker(Sources& sources) : sources(sources) {}
        bool for_each(pugi::xml_node& element) override
        {
            for (const pugi::xml_attribute attribute : element.attributes())
                if (IsTerm(attribute.value()) && !sources.terms.contains(attribute.value()))
                    sources.Report(element.attribute(sourceAttribute).value(),
                                   std::string("there is no term ") + attribute.value());
            // Returning false would end the walk at this element and leave the terms after it
            // unchecked.
            return true;
        }
    } walker(sources);
    // traverse isn't const in pugixml, though this walker only reads, so the tree stays as it was.
    const_cast<pugi::xml_document&>(text).traverse(walker);
}

// Builds each tree for the sake of the mistakes that the builder adds to sources.mistakes, and
// destroys the objects at once, so that they don't pile up. A scene can have several roots; any
// other tree has one.
void CheckTrees(Sources& sources)
{
    for (const Tree& tree : sources.trees) {
        CheckTerms(sources, *tree.text);
        const std::string text = TextOf(tree.text->document_element(), true);
        if (tree.b_scene)
            for (Object* root : BuildScene(text, &sources.mistakes)) root->Destroy();
        else
            BuildTree(text, &sources.mistakes).Destroy();
    }
}

// Their reader logs what it cannot read.
void CheckAnimations(Sources& sources)
{
    for (const File& file : sources.animations) {
        // There is a listener for each file, so that an error is reported with the path of the
        // animation being loaded. It holds references to the file and the sources, so it has to be
        // removed before the loop goes on. Messages of other kinds are ignored.
        const int listener = ListenToLog([&](LogKind kind, const std::string& text) {
            if (kind == LogKind::error) sources.Report(file.path, text);
        });
        // The result isn't needed: loading is what makes the reader run and log its errors.
        Resources::Get(file.bundle + "/" + file.name, typeid(Asset));
        StopListeningToLog(listener);
    }
}

}  // namespace packer
