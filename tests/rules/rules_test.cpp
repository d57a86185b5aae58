/*
 * Checks the game's rules as plain calculations, without a world or a panel. Most cases walk
 * through a small table of inputs and expected results, chosen to lie on both sides of a limit, so
 * a changed limit shows up as one failing row. The cases share no state: each builds the rows,
 * maps and records that it passes in.
 */
#include <doctest/doctest.h>

#include <map>

#include "rules/Claims.h"
#include "rules/HandBook.h"
#include "rules/IdleIncome.h"
#include "rules/LoopLevels.h"
#include "rules/LordLevel.h"
#include "rules/Names.h"
#include "rules/Roles.h"
#include "rules/Store.h"
#include "rules/Summon.h"
#include "rules/Talents.h"
#include "rules/Technology.h"
#include "rules/WeaponEntries.h"

using namespace MyGame;

TEST_CASE("additions of stamina end at 180, everything else at what a client can count")
{
    // Stock above the limit is cut even when nothing is added: 200 and 0 give 180. The gold sum,
    // 2147488000, does not fit into 32 bits, so it has to be limited before it is narrowed. A debt
    // stays a debt.
    CHECK(Rules::StockAfterAdding(Item::stamina, 175, 10) == 180);
    CHECK(Rules::StockAfterAdding(Item::stamina, 200, 0) == 180);
    CHECK(Rules::StockAfterAdding(Item::gold, 2147483000, 5000) == 2147483647);
    CHECK(Rules::StockAfterAdding(Item::gold, -50, 20) == -30);
}

TEST_CASE("what a role's levels and breakthroughs cost")
{
    TankDataClass role;
    role.expBase = "100|200|300|400|500";
    role.expGrowing = "10|20|30|40|50";
    // The growth comes from the ten levels that the level belongs to, times its steps within them,
    // but the base already changes at the tenth. Level 10 costs 200 + 9 * 10 = 290, level 11 costs
    // 200 + 0 * 20 = 200, and level 50, which has no further base, 500 + 9 * 50 = 950.
    struct {
        int level, gold, chips;
    } cases[] = {{2, 110, 5},   {10, 290, 10}, {11, 200, 10}, {12, 220, 10}, {20, 480, 15}, {21, 300, 15},
                 {30, 670, 25}, {31, 400, 25}, {40, 860, 25}, {42, 550, 25}, {50, 950, 50}};
    for (auto [level, gold, chips] : cases) {
        CAPTURE(level);
        CHECK(Rules::RoleLevelGold(role, level) == gold);
        CHECK(Rules::GetNeedChip(level) == chips);
    }
    // Level 30 asks for a breakthrough until the one of 30 is done; level 16 asks for none, though
    // none was made before.
    CHECK(Rules::NeedsBreakthrough(30, 15));
    CHECK_FALSE(Rules::NeedsBreakthrough(30, 30));
    CHECK_FALSE(Rules::NeedsBreakthrough(16, 0));
    CHECK(Rules::PriceOfBreakthrough(50).stones == 50);
}

TEST_CASE("one more copy of a role or talent is new, chips, or something for full ones")
{
    TankDataClass role;
    role.quality = Quality(3);
    CHECK(Rules::OneMoreRole(role, false, 0, 0, 50).b_new);
    CHECK(Rules::OneMoreRole(role, true, 49, 30, 50).chips == 3);
    CHECK(Rules::OneMoreRole(role, true, 50, 30, 50).chips == 3);  // the last breakthrough needs them
    CHECK(Rules::OneMoreRole(role, true, 50, 50, 50).gold == 10000);

    CHECK(Rules::OneMoreTalent(4, false, 0).b_new);
    CHECK(Rules::OneMoreTalent(4, true, 14).chips == 1);
    CHECK(Rules::OneMoreTalent(4, true, 15).experience == 1800);
}

TEST_CASE("stars and prices of talents")
{
    struct {
        int quality, chips, star;
    } stars[] = {{3, 13, 3}, {3, 14, 4}, {3, 30, 5}, {4, 1, 2}, {0, 3, 1}, {0, 60, 5}, {2, 11, 2}};
    // The function takes the chips first, unlike the rows above; both are int, so a swap would
    // compile.
    for (auto [quality, chips, star] : stars) CHECK(Rules::_ChipToTalentStar(chips, quality) == star);

    struct {
        int level, quality, gold, experience;
    } prices[] = {{6, 0, 7000, 0}, {20, 4, 2320000, 48500}, {5, 1, 8000, 50}, {10, 3, 190000, 1000}};
    for (auto [level, quality, gold, experience] : prices) {
        CHECK(Rules::LevelUpTalentNeedGold(level, quality) == gold);
        CHECK(Rules::LevelUpTalentNeedEXP(level, quality) == experience);
    }
}

TEST_CASE("tiers of the collection book open by progress and awaken by hand")
{
    Rules::BookTiers tiers{};
    CHECK_FALSE(Rules::AwakenTier(tiers, 0));
    Rules::OpenRoleTier(tiers, 1);
    Rules::OpenRoleTier(tiers, 15);
    Rules::OpenRoleTier(tiers, 50);
    CHECK(tiers == Rules::BookTiers{1, 0, 0, 1});
    // Awakening tier 3 sets it to 2 and also opens the closed tiers 1 and 2 below it.
    CHECK(Rules::AwakenTier(tiers, 3));
    CHECK(tiers == Rules::BookTiers{1, 1, 1, 2});
    CHECK_FALSE(Rules::AwakenTier(tiers, 4));
}

TEST_CASE("lord levels")
{
    struct {
        int64_t experience;
        int level;
    } cases[] = {{999, 0}, {1000, 1}, {3167499, 28}, {3167500, 29}, {99999999, 29}, {-5, 0}};
    for (auto [experience, level] : cases) CHECK(Rules::LordLevel(experience) == level);
}

TEST_CASE("only the furthest layer decides what comes next")
{
    using Levels = std::map<std::string, int>;
    // A layer counts as cleared at 31. With layer 3 cleared and layer 5 begun, 5 comes next, and
    // the gap at 4 does not matter. Keys outside the asked range or chapter, or of another form,
    // are passed over, which leaves 0.
    struct {
        Levels levels;
        int next;
    } cases[] = {{{}, 0},
                 {{{"1|40000", 12}}, 0},
                 {{{"1|40000", 31}}, 1},
                 {{{"1|40003", 31}, {"1|40005", 2}}, 5},
                 {{{"1|50002", 31}, {"2|40001", 31}, {"1|30000", 31}, {"odd", 31}}, 0}};
    for (const auto& [levels, next] : cases) {
        CHECK(Rules::NextLayer(levels) == next);
        CHECK(Rules::HighestClearedLayer(levels) == next - 1);
    }
    CHECK(Rules::NextLayer(Levels{{"1|50002", 31}}, 50000) == 3);
}

TEST_CASE("a battle pays by its waves, and some rewards only once")
{
    LevelDataClass level;
    level.item1 = "1|100";
    level.item2 = "0";
    level.item3 = "20|50|888";
    using Items = std::vector<ItemCount>;
    // 12 of 31 waves earn 100 * 12 / 31 = 38.7, paid as 39.
    CHECK(Rules::LoopReward(level, 12, false) == Items{{1, 39}});
    CHECK(Rules::LoopReward(level, 31, true) == Items{{1, 100}, {20, 50}});
    CHECK(Rules::LoopReward(level, 31, false) == Items{{1, 100}});
}

TEST_CASE("idle income per minute")
{
    struct {
        int levels, gold, experience;
    } cases[] = {{0, 2, 1}, {1, 2, 1}, {2, 3, 1}, {10, 4, 2}, {100, 23, 9}};
    for (auto [levels, gold, experience] : cases) {
        CHECK(Rules::IdleGold(levels) == gold);
        CHECK(Rules::IdleExperience(levels) == experience);
    }
}

TEST_CASE("boxes of a layer open with its waves, passes with their packs")
{
    LevelStageRewardDataClass step;
    step._needStar = 4;
    // The step needs 4 layers. With 3 cleared, the waves are those of the fourth: 8 open box 0 and
    // 16 open box 1. Box 2 waits until the fourth is cleared, and then no waves are needed.
    struct {
        int box, cleared, waves;
        bool b_open;
    } cases[] = {{0, 3, 7, false},  {0, 3, 8, true}, {1, 3, 15, false}, {1, 3, 16, true},
                 {2, 3, 30, false}, {2, 4, 0, true}, {0, 2, 31, false}};
    for (auto [box, cleared, waves, b_open] : cases) CHECK(Rules::LayerBoxIsOpen(step, box, cleared, waves) == b_open);

    CHECK(Rules::PassRewardIsOpen(step, 0, 4, {}));
    CHECK_FALSE(Rules::PassRewardIsOpen(step, 1, 4, {.b_high = true}));
    CHECK(Rules::PassRewardIsOpen(step, 2, 4, {.b_high = true}));
}

TEST_CASE("packs hold items, roles and talents")
{
    // A talent is listed once in spite of its count of 2. The empty part, x and 7 are skipped
    // without spoiling the rest.
    const Goods goods = Rules::ReadPack("20=300|r11=2|t5=2||x|7");
    CHECK(goods.items == std::vector<ItemCount>{{20, 300}});
    CHECK(goods.roles == std::vector<RoleCount>{{11, 2}});
    CHECK(goods.talents == std::vector<int>{5});
}

TEST_CASE("more diamonds for the first purchase, and again after special days")
{
    std::map<std::string, int> used;
    const Rules::SpecialDay days[] = {{"2030-01-01 00:00:00", 1441}, {"2030-01-07 00:00:00", 30}};
    CHECK(Rules::FirstTimeCounter(60, days, used) == "firstBuyDiamond60");
    used["firstBuyDiamond60"] = 1;
    CHECK(Rules::FirstTimeCounter(60, days, used) == "firstBuyDiamond60_doubleDay_2030/01/07 00:00:00");
    CHECK(Rules::FirstTimeCounter(60, {}, used).empty());
}

TEST_CASE("the summon level follows from all summons ever made")
{
    const TableRef<MyDataClass> rows(std::vector<MyDataClass>{{"", 10}, {"", 20}, {"", 30}});
    // The needs add up: level 2 takes 10 summons, level 3 takes 10 + 20 = 30. Once all three rows
    // are met, at 60, the level is 10 and not 4.
    struct {
        int summons, level;
    } cases[] = {{0, 1}, {9, 1}, {10, 2}, {29, 2}, {30, 3}, {60, 10}};
    for (auto [summons, level] : cases) CHECK(Rules::SummonLevel(rows, summons) == level);
}

TEST_CASE("names are measured in 16-bit units and checked by language")
{
    CHECK(Rules::NameLength("Anna") == 4);
    CHECK(Rules::NameLength("指挥官") == 3);
    CHECK(Rules::NameLength("🚀") == 2);
    CHECK(Rules::HasForbiddenSign("a|b", "English"));
    CHECK(Rules::HasForbiddenSign("你，好", "Chinese"));
    CHECK_FALSE(Rules::HasForbiddenSign("Big Bad Wolf", "English"));
    CHECK(Rules::HasForbiddenSign("你 好", "Chinese (Taiwan)"));
}

TEST_CASE("a limit of a weapon entry does not count the entry that goes")
{
    std::vector<WeaponEntryDataClass> entries(2);
    entries[0].type = WeaponEntry::damageWL;
    entries[0].quality3_area = "5|15";
    entries[1].type = WeaponEntry::critP;
    entries[1].quality4_area = "0.05|0.12";
    const TableRef<WeaponEntryDataClass> table(entries);
    WeaponDataClass weapon;
    weapon.entrys = "0|1_2";
    const Rules::WeaponEntries held = {{"critP+", 0.1f}, {"critP++", 0.1f}, {"damageWL+", 7.0f}};

    // Row 1 may be held twice, and both critP entries are there. If damageWL+ goes, only row 0 is
    // left to choose; if critP+ goes, one critP remains and both rows are open.
    CHECK(Rules::EntryChoices(weapon, table, 4, 0, held, "damageWL+").size() == 1);
    const auto choices = Rules::EntryChoices(weapon, table, 4, 0, held, "critP+");
    REQUIRE(choices.size() == 2);
    CHECK(choices[1].range == "0.05|0.12");
    CHECK(Rules::EntryChoices(weapon, table, 4, 3, held, "critP+").empty());
    CHECK(Rules::FreeEntryKey(WeaponEntry::critP, held) == "critP+++");
}

TEST_CASE("technology nodes follow one another")
{
    Rules::TechnologyNode node;
    for (int i = 0; i < 4; ++i) node = Rules::NextTechnology(node);
    CHECK(node == Rules::TechnologyNode{1, 0});
}
