/*
 * Follows a player's progress through the backend: a new account, battles, role levels,
 * technology, talents and tasks. The test cases send the client's calls through the BackendWorld
 * fixture and then read stock, roles or saved data back, because a call that answers with a
 * refusal can still have carried out part of its list. Stocks are noted before the spending calls,
 * since the checks compare differences and not fixed totals.
 */
#include "backend/backend_fixture.h"

using namespace MyGame;
using namespace MyGame::Backend;

using engine::Json;

// Some replies are arrays whose elements are JSON written as text; this takes one element and
// parses it.
static Json PartOf(const Json& reply, size_t part) { return *engine::ReadJson(engine::StrictText(reply[part])); }

TEST_CASE_FIXTURE(BackendWorld, "a new account is new until the client has saved its time and its first team")
{
    LogIn();
    const Json roles = Run("LoadHaveRole");
    CHECK(roles[0] == "1");
    CHECK(PartOf(roles, 1).size() == ReadServerData(ServerDataText()).newAccount.roles.size());
    CHECK(Run("GetLevelOpenData") == Json::array());
    CHECK(Run("GetNormalModeTeamData") == nullptr);

    const auto saveTeam = [&](std::string team) {
        return Run("SaveSpecialModeTeam", {{"rc_teamArray", team}, {"rc_type", "season"}});
    };
    CHECK(saveTeam("['']") == false);
    // Role 99 is dropped without failing the call, as the team read back below is 14 and 16.
    CHECK(saveTeam("['0=14','0=16','0=99']") == true);
    Run("GetSetTime", {{"rc_getSetTimeData", "saveNow"}});

    LogIn();
    CHECK(Run("LoadHaveRole")[0] == "0");
    CHECK(Run("GetNormalModeTeamData") == Json{{"season_team", {14, 16}}});
}

TEST_CASE_FIXTURE(BackendWorld, "battles take stamina, pay by waves and open the next layer")
{
    Enter();
    const Json ticket = {{"rc_modeID", "0"}, {"rc_difficulty", "0"}, {"rc_dataLine", "0"}};
    CHECK(Run("CheckTickets", ticket) == "1");
    CHECK(Stock(Item::stamina) == 165);

    CHECK(Battle(1, 31) == nullptr);  // not open yet
    CHECK(Battle(0, 12) == Json{{{"item", 1}, {"count", 39}}});
    CHECK(Battle(0, 31) == Json{{{"item", 1}, {"count", 100}}, {{"item", 20}, {"count", 50}}});
    CHECK(Battle(0, 31) == Json{{{"item", 1}, {"count", 100}}});  // the first clear pays once
    CHECK(Battle(1, 5) != nullptr);
    // The best result is kept: layer 0 stands at 31 though its first battle reached only 12.
    CHECK(Run("GetLevelOpenData") ==
          Json{{{"levelInfo", "1|40000"}, {"starInfo", 31}}, {{"levelInfo", "1|40001"}, {"starInfo", 5}}});

    Enter();
    CHECK(Battle(0, 31) == Json{{{"item", 1}, {"count", 100}}});
    // Five battles were accepted, the lost ones included; the one on the closed layer does not
    // count.
    CHECK(PartOf(Run("GetUserItems"), 9)["victoryXunHuanCount"] == 5);
}

TEST_CASE_FIXTURE(BackendWorld, "an ad pays a battle's reward again, once for each battle")
{
    Enter();
    CHECK(Battle(0, 12, true) == nullptr);
    Battle(0, 12);
    // The claim has to repeat the waves of the last battle: 13 is refused, and 12 still pays
    // afterwards.
    CHECK(Battle(0, 13, true) == nullptr);
    CHECK(Battle(0, 12, true) == Json{{{"item", 1}, {"count", 39}}});
    CHECK(Battle(0, 12, true) == nullptr);
    Battle(0, 31);
    CHECK(Battle(0, 31, true) == Json{{{"item", 1}, {"count", 100}}, {{"item", 20}, {"count", 50}}});
}

TEST_CASE_FIXTURE(BackendWorld, "roles grow step by step and pay for each")
{
    Enter();
    const auto grow = [&](std::string levels, std::string breakthroughs) {
        return Run("ChangeRoleLevels", {{"rc_newLevels", levels}, {"rc_newTupo", breakthroughs}});
    };
    CHECK(grow("['0=12']", "['']") == "1");
    Give(Item::breakthroughStone, 40);
    const int64_t gold = Stock(Item::gold);
    const int64_t stones = Stock(Item::breakthroughStone);

    CHECK(grow("['0=16']", "['']") == "0");
    // The call that answered "0" has still raised the role as far as it could go: level 15 is the
    // limit until the breakthrough there.
    CHECK(Role(0)["level"] == 15);
    CHECK(grow("['0=16']", "['0=15']") == "1");
    CHECK(Role(0)["level"] == 16);
    CHECK(Role(0)["tupoLevel"] == 15);
    // Covers both calls since the stock was read, from 12 to 15 and from 15 to 16.
    CHECK(Stock(Item::gold) == gold - 1080);
    CHECK(Stock(Item::breakthroughStone) == stones - 30);
    CHECK(grow("['0=14','20=5']", "['']") == "0");
}

TEST_CASE_FIXTURE(BackendWorld, "a debt is settled by coins of the same visit")
{
    Enter();
    const int64_t gold = Stock(Item::gold);
    Run("TechnologyLevelUp", {{"rc_newLevels", "['0=0','0=1']"}});
    Run("ChangeRoleLevels", {{"rc_newLevels", "['0=15']"}, {"rc_newTupo", "['']"}});  // 2650 gold
    Give(Item::gold, 5000);
    // 1300 for technology and 2650 for levels come off the 5000, so the visit ends 1050 gold up.
    CHECK(Stock(Item::gold) == gold - 1300 - 2650 + 5000);
}

TEST_CASE_FIXTURE(BackendWorld, "technology follows its order and the lord level")
{
    Enter();
    const auto take = [&](std::string nodes) { return Run("TechnologyLevelUp", {{"rc_newLevels", nodes}}); };
    const int64_t gold = Stock(Item::gold);
    // The repeated 0=1 costs nothing more: the two nodes alone make 1300, as in the debt test
    // above.
    CHECK(take("['0=0','0=1','0=1']") == "1");
    CHECK(Stock(Item::gold) == gold - 1300);
    CHECK(PartOf(Run("GetUserItems"), 5) == Json{{"0", 1}});
    CHECK(take("['1=0']") == "0");
    CHECK(take("['0=2','1=0']") == "0");  // the second row needs lord level 1
    Give(Item::lordExperience, 1000);
    CHECK(take("['1=0']") == "1");
}

TEST_CASE_FIXTURE(BackendWorld, "talents are worn by one role, levelled for a price and awakened in the book")
{
    Enter();
    Give(Item::talentTicket, 5);
    const Json drawn = Run("BuyTalentBox", {{"rc_typeID", "box"}, {"rc_count", "5"}});
    const std::string talent = std::to_string(drawn["talentArry"][0]["talentKey"].get<int>());

    CHECK(Run("TalentWash", {{"rc_washArr", "['0|" + talent + "=" + talent + "=-1']"}}) == false);
    // -1 is an empty slot. Naming the talent for role 1 after role 0 takes it away from role 0, so
    // one list can move it.
    Run("TalentWash", {{"rc_washArr", "['0|" + talent + "=-1=-1','1|" + talent + "=-1=-1']"}});
    CHECK(Role(0)["talent"] == Json{-1, -1, -1});
    CHECK(Role(1)["talent"][0] == std::stoi(talent));

    CHECK(Run("TalentLevelUp", {{"rc_newLevels", "['" + talent + "=5']"}}) == true);
    CHECK(PartOf(Run("GetUserItems"), 11)["level"][talent] == 5);

    Run("HandBookQualityAwake", {{"rc_awakeArr", "['talent|" + talent + "|0','role|0|3','role|20|0']"}});
    const Json book = PartOf(Run("GetUserItems"), 8);
    CHECK(book["talent"][talent]["0"] == 2);
    CHECK(book["role"]["0"] == Json{{"0", 1}, {"1", 0}, {"2", 0}, {"3", 0}});
}

TEST_CASE_FIXTURE(BackendWorld, "tasks complete, are claimed and start anew with their day or week")
{
    Enter();
    const auto add = [&](std::string task) { Run("SaveTaskMain", {{"rc_taskID", "['" + task + "']"}}); };
    add("daily|1|1");
    CHECK(Run("GetTaskData")["daily"] == Json{{"1", {{"overCount", 1}}}});
    add("daily|1|5");
    add("daily|1|5");
    add("week|0|2");
    add("daily|9|2");
    // The second 5 is not added, for 1 + 5 = 6 has already completed the task, and task 9 leaves
    // no entry.
    CHECK(Run("GetTaskData")["daily"] == Json{{"1", {{"overCount", 6}, {"status", "1"}}}});

    Run("OverTaskMain", {{"rc_taskID", "['daily|1']"}, {"rc_dailyRewardID", "['0','0','77']"}});
    CHECK(Run("GetTaskData")["daily"]["1"]["status"] == "0");
    // The repeated 0 and the 77 are dropped.
    CHECK(Run("GetTaskData")["dailyRewardOverID"] == Json{0});

    SetTime("2030/01/08 00:01:00");
    CHECK(Run("GetSetTime", {{"rc_getSetTimeData", "getdiffer"}})["b_newDay"] == true);
    CHECK(Run("GetTaskData")["daily"].size() == 1);  // still the old day
    Enter();
    CHECK(Run("GetSetTime", {{"rc_getSetTimeData", "getdiffer"}})["b_newDay"] == false);
    CHECK(Run("GetTaskData")["daily"].empty());
    CHECK(Run("GetTaskData")["week"].size() == 1);
    // Midnight itself already belongs to the new week.
    SetTime("2030/01/14 00:00:00");
    Enter();
    CHECK(Run("GetTaskData")["week"].empty());
}
