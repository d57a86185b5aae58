// The answers of the start in forms that the local backend does not send.
#include "account/watched_world.h"
#include "data/Items.h"

using namespace MyGame;
using engine::Json;

// Builds an answer to GetUserItems: 15 texts that are each decoded a second time, where "0" stands
// for an empty part. A test names just the places it cares about. ItemsReply({{5, "..."}}) leaves
// the other 14 at "0".
static Json ItemsReply(const std::map<size_t, std::string>& parts)
{
    Json reply = std::vector<std::string>(15, "0");
    for (const auto& [place, text] : parts) reply[place] = text;
    return reply;
}

TEST_CASE_FIXTURE(WatchedWorld, "roles are read with their defaults, once each, and only those of the table")
{
    // Troubles are announced before the login that causes them. Entry b repeats role 1 and entry c
    // names a line that the table does not have.
    ExpectTrouble("已存在角色1");
    ExpectTrouble("role 9999");
    server.replies["LoadHaveRole"] = {1, R"({"a":{"tankLine":"1","talent":["12|3","-1|0",5],"lock":1,"level":"7"},
        "b":{"tankLine":1,"talent":[],"level":9}, "c":{"tankLine":9999}, "d":{}})"};
    LogIn();
    CHECK(SaveManager::itsNewGame);
    // The order is that of the answer: 1 comes from a, and 0 from d, whose missing tankLine is
    // read as 0.
    CHECK(Player().haveChList == std::vector{1, 0});
    // Only the part before the bar is kept, so "12|3" becomes 12, and a plain number such as 5 is
    // taken as well.
    CHECK(Player().dic_ChKey_TalentIDs[1] == std::array{12, -1, 5});
    // Role 1 keeps level 7 from a, since the repeated entry b with its 9 is dropped as a whole.
    // Role 0 has no level in the answer and starts at 1.
    CHECK(Player().dic_ChKey_Level == std::map<int, int>{{0, 1}, {1, 7}});
    CHECK(Player().dic_chKey_LockStatus["1"] == 1);
    CHECK(Player().dic_ChKey_StarChips.empty());
}

TEST_CASE_FIXTURE(WatchedWorld, "odd keys and empty parts of the items are left out, not read as line 0")
{
    ExpectTrouble("300此itemID");
    ExpectTrouble("12的count是NaN");
    // A leftover that the login has to replace, or the last check of this test fails.
    BackendManager::userGroup = "of the account before";
    server.replies["GetUserItems"] = ItemsReply({
        {0, R"([{"item":300,"count":1},{"item":12,"count":"NaN"},{"item":"1","count":"70"}])"},
        {3, R"({"lordHead":"","overOpenBoxReward":[2,"3"]})"},
        {5, R"({"":1})"},
        {6, R"({"weapon":{"baodi":4,"weiSuiJiQ3":1,"2":{"time":90}},"device":{}})"},
        {8, R"({"role":{"3=1":{"0":2},"4":{"2":1}}})"},
    });
    LogIn();
    CHECK(Player().Stock(Item::gold) == 70);
    // One entry for each line of the table, so the unknown item 300 has added none.
    CHECK(Player().dic_HaveItems.size() == size_t(Player().dataItemM.Count()));
    CHECK(Player().overOpenBoxRewardList == std::vector{2, 3});
    CHECK(Player().dic_TechnologyActiveLine_child.empty());
    CHECK(Player().dic_baodiType_count["weapon"] == 4);
    // Of the keys under "weapon" only "2" is a line. The count under "baodi" goes to a map of its
    // own, and weiSuiJiQ3 must not show up here as a line.
    CHECK(Player().dicWea_biuLine_buildBox == std::map<int, SaveManager::Texts>{{2, {{"time", "90"}}}});
    CHECK(Player().dicHandBook_Type_Line_QIDOrStatus["role"] == std::map<int, Rules::BookTiers>{{4, {0, 0, 1, 0}}});
    CHECK(Player().jetLagMinutes == -99);
    CHECK(BackendManager::userGroup == "");
}

TEST_CASE_FIXTURE(WatchedWorld, "the timers of the day are kept under the names that the panels know")
{
    server.replies["GetDay"] = Parsed(R"({"dailyPackage":{"package":{},"saveTime":{
        "Q3TimeTalentBox":{"lastTime":"then"}, "myADBox":{"_noCDCountRemain":2}, "TXTalentBox":{"baodiCount":3},
        "season":{"weekCount":2}, "bossFight":{"dayCount":"5"}, "ADBuildRemain":{"1":4}, "unknown":"1", "Rank":{},
        "autoBattle":{"usingQuality":"2","remainSecond":"60"}}}})");
    LogIn();
    // The whole map is compared, so a key that slips in is noticed too: "unknown" and the empty
    // "Rank" leave nothing behind, and the week's count of the season is kept elsewhere.
    CHECK(Player().dic_saveTime_data == SaveManager::Texts{{"goodTalentBox_LastTime", "then"},
                                                           {"myADBox_noCDCountRemain", "2"},
                                                           {"TXTalentBox_BaoDiCountQ3", "0"},
                                                           {"BuildLine1_remainADCount", "4"},
                                                           {"autoBattle_usingQuality", "2"},
                                                           {"autoBattle_remainSecond", "60"}});
    CHECK(Player().hasSeasonData["weekCount"] == 2);
    CHECK(Player()._ListRewardHeapIndex(7) == 5);
    CHECK(Player().ListRewardOverData(7) == nullptr);
}

TEST_CASE_FIXTURE(WatchedWorld, "a player gets in without the day, the levels or the store, but not without the rest")
{
    const struct {
        const char* function;
        Json reply;
        const char* trouble;
        bool b_getsIn;
    } cases[] = {{"GetDay", "0", "RESULT NULL", true},
                 {"GetLevelOpenData", Json::object(), "GetLevelOpenData", true},
                 {"GetStoreData", "0", "GetStoreData", true},
                 {"GetTaskData", Parsed(R"({"dailyRewardOverID":[300,12]})"), "300此itemID", true},
                 {"GetStoreData", nullptr, "商店数据获取为NULL", false},
                 {"GetUserItems", "0", "item,获取失败！", false},
                 {"GetUserItems", ItemsReply({{11, R"({"level":{"x":1}})"}}), "item,获取失败！", false},
                 {"LoadHaveRole", nullptr, "角色数据,获取失败！", false},
                 {"GetTaskData", Parsed(R"({"daily":{"1":{"status":1}}})"), "任务数据，获取失败！", false}};
    for (const auto& one : cases) {
        INFO(one.function, " ", one.reply.dump());
        ExpectTrouble(one.trouble);
        // Replaces all replies, so that the one of the case before does not linger. The local
        // backend answers the other functions.
        server.replies = {{one.function, one.reply}};
        BeginLogin();
        Settle();
        REQUIRE(bool(SaveManager::me) == one.b_getsIn);
        // Without a login there is no SaveManager, and Player() would dereference null.
        if (!one.b_getsIn) continue;
        CHECK(Session().loadingServerOver);
        CHECK(Player().storeDataGetOver == !server.replies.contains("GetStoreData"));
        LogOut();
    }
}

TEST_CASE("answers are decoded a second time, and \"0\" is an empty one")
{
    CHECK(BackendManager::jsonToArrayList("0") == Json::array());
    CHECK(BackendManager::jsonStringToHashtable(nullptr) == Json::object());
    // Text that cannot be parsed gives null, so a caller can tell it from an empty answer. Valid
    // JSON of the wrong kind, as below, gives an empty object and a report.
    CHECK(BackendManager::jsonStringToHashtable("{").is_null());
    ExpectTrouble("BackendManager - ");
    CHECK(BackendManager::jsonStringToHashtable("[1]") == Json::object());
    // A parameter given twice keeps its last value.
    CHECK(BackendManager::CreateBackendParam({{"rc_a", 1}, {"rc_a", "2"}}) == Json{{"rc_a", "2"}});
    // An empty list is sent as one empty text, not as "[]".
    CHECK(BackendManager::CloudList({}) == "['']");
}
