/*
 * Calls the backend's cloud functions by name, as the client does, and compares answers, stocks
 * and saved state. A test case starts from the BackendWorld fixture, logs in with Enter and moves
 * the clock with Wait or SetTime; a new day or week takes effect at the next Enter, so the two go
 * together. A call that is not allowed answers nullptr, while several claims answer "0" when there
 * is nothing to collect. Numbers mostly travel as text, and lists as quoted text such as
 * ['0|0','0|1'].
 */
#include "backend/backend_fixture.h"

using namespace MyGame;
using namespace MyGame::Backend;

using engine::Json;

// Parameters of a purchase, with the store line and the number of pieces sent as text.
static Json Buy(int line, int count = 1)
{
    return {{"rc_storeItemLine", std::to_string(line)},
            {"rc_checkItemArr", "null"},
            {"rc_buyCount", std::to_string(count)}};
}

TEST_CASE_FIXTURE(BackendWorld, "the store sells what is in stock to those who can pay")
{
    Enter();
    const Json offer = Run("GetStoreData")["randomStoreItem"];
    REQUIRE(offer.size() == 6);
    Give(Item::gold, 10000);
    CHECK(Run("BuyRandomStoreItem", Buy(offer[0])) != nullptr);
    CHECK(Run("BuyRandomStoreItem", Buy(offer[0])) == nullptr);

    const int64_t diamonds = Stock(Item::diamonds);
    CHECK(Run("BuyDiamondStoreItem", Buy(1, 2)) == Json{{"item", {"1|1480"}}});  // two hours of gold each
    CHECK(Stock(Item::diamonds) == diamonds - 60);
    CHECK(Run("BuyDiamondStoreItem", Buy(1, 1000)) == nullptr);
    Give(Item::diamonds, 5000);
    CHECK(Run("BuyDiamondStoreItem", Buy(2, 4)) != nullptr);
    CHECK(Run("BuyDiamondStoreItem", Buy(2, 2)) == nullptr);  // one is left
    CHECK(Run("GetStoreData")["limitDiamondStoreItem"] == Json{{"2", 1}});
    CHECK(Run("BuyTalentChipStoreItem", Buy(0)) == nullptr);  // a closed store
}

TEST_CASE_FIXTURE(BackendWorld, "money buys diamonds, passes and chains, and the first payment brings a captain")
{
    Enter();
    constexpr int firstPay = 4, chain = 5, pass = 10;
    // Pack 4 opens only once money has been spent, so it is refused before the diamond purchases
    // and sold after them.
    CHECK(Run("MoneyBuyPack", Buy(firstPay)) == nullptr);
    CHECK(Run("MoneyBuyDiamond", Buy(0)) == 180);  // threefold, once
    CHECK(Run("MoneyBuyDiamond", Buy(0)) == 60);

    CHECK(Run("MoneyBuyPack", Buy(firstPay)) == Json{{"item", {"20|300", "50|10"}}});
    CHECK(Role(11)["level"] == 1);
    CHECK(Run("MoneyBuyPack", Buy(firstPay)) == nullptr);

    Battle(0, 31);
    CHECK(Run("MoneyBuyPack", Buy(chain)) != nullptr);
    CHECK(Run("MoneyBuyPack", Buy(chain)) == nullptr);
    // Element 9 of the reply is itself JSON text, hence the second parse. The battle above raised
    // this counter, and buying the chain sets it back to 0.
    const Json counters = *engine::ReadJson(engine::StrictText(Run("GetUserItems")[9]));
    CHECK(counters["victoryXunHuanCount"] == 0);

    const Json passReward = {{"rc_dataLines", "['0|item1','0|item2']"}};
    // Without the pass the claim is refused; with it both items are paid, and a repeat finds
    // nothing left to collect.
    CHECK(Run("GetPassReward", passReward) == nullptr);
    Run("MoneyBuyPack", Buy(pass));
    CHECK(Run("GetPassReward", passReward).size() == 2);
    CHECK(Run("GetPassReward", passReward) == "0");
    CHECK(Run("MoneyBuyPack", Buy(8)) == nullptr);  // a layer has to be cleared first
}

TEST_CASE_FIXTURE(BackendWorld, "three claims of each ad box a day, the diamond one ever dearer")
{
    Enter();
    const auto claim = [&](std::string box) { return Run("BuyADBox", {{"rc_typeID", box}}); };
    CHECK(claim("ADBox_gold") == Json{{"item", {"1|740"}}});
    const int64_t diamonds = Stock(Item::diamonds);
    // The three prices add up to 2700, so 300 of these 3000 remain for the check at the end.
    Give(Item::diamonds, 3000);
    for (int price : {800, 900, 1000}) {
        const int64_t before = Stock(Item::diamonds);
        CHECK(claim("ADBox_tiliDiamond") == Json{{"item", {"6|15"}}});
        CHECK(Stock(Item::diamonds) == before - price);
    }
    CHECK(claim("ADBox_tiliDiamond") == nullptr);
    CHECK(Stock(Item::diamonds) == diamonds + 300);
    CHECK(Stock(Item::stamina) == 180);
}

TEST_CASE_FIXTURE(BackendWorld, "prices follow the rates that an operator uploads")
{
    Enter();
    CHECK(Run("GetExchangeRate")["HKD8"] == Json{{"BRL", "5"}, {"EUR", "1"}, {"MXN", "20"}, {"USD", "1"}});
    CHECK(Run("SetExchangeRate", {{"rc_new", "{\"rates\":{\"USD\":0.1}}"}}) == false);
    CHECK(Run("SetExchangeRate",
              {{"rc_new", "{\"base\":\"HKD\",\"rates\":{\"USD\":0.1,\"EUR\":0.2,\"MXN\":2,\"BRL\":1}}"}}) == true);
    // 8 HKD at a rate of 0.2 make 1.6, sent as text.
    CHECK(Run("GetExchangeRate")["HKD8"]["EUR"] == "1.6");
}

TEST_CASE_FIXTURE(BackendWorld, "a weapon entry is offered for a price and then takes the old one's place")
{
    Enter();
    Json entry = {{"rc_weaKey", "0|0|0"}, {"rc_selectAttName", ""}, {"rc_selectID", "0"}};
    CHECK(Run("WeaponEntryChange_GetOne", entry) == nullptr);
    Give(Item::entryCrystal, 10);
    const int64_t gold = Stock(Item::gold);
    const std::string offer = Run("WeaponEntryChange_GetOne", entry);
    CHECK(offer.starts_with("critP+|0."));
    CHECK(Stock(Item::gold) == gold - 300);
    // The request does not carry the offer: the backend remembers it from GetOne, and taking it
    // uses it up, so the second call is refused.
    CHECK(Run("WeaponEntryChange_SetNewEntry", entry) == "1");
    CHECK(Run("WeaponEntryChange_SetNewEntry", entry) == nullptr);
}

TEST_CASE_FIXTURE(BackendWorld, "the random offer renews for gold three times a day, or with time")
{
    Enter();
    Run("ChangeRoleLevels", {{"rc_newLevels", "['0=50']"}, {"rc_newTupo", "['0=50']"}});
    const auto refresh = [&](std::string b_paid) {
        return Run("RefreshStore", {{"rc_buyRefresh", b_paid}, {"rc_type", "random"}});
    };
    // Brings the stock to exactly 4001. Three renewals at 1000 leave 1001, still enough for a
    // fourth, so the refusal after the loop comes from the daily limit and not from the price.
    Give(Item::gold, 4001 - int(Stock(Item::gold)));
    for (int64_t left : {3001, 2001, 1001}) {
        const Json renewed = refresh("True");
        CHECK_FALSE(renewed.value("randomStoreItem", Json()).empty());
        for (const Json& line : renewed["randomStoreItem"]) CHECK(line != 1);  // copies of a complete role
        CHECK(Stock(Item::gold) == left);
    }
    CHECK(refresh("True") == nullptr);

    // "False" asks without paying: the offer is unchanged after 11 hours, and after 11 hours 59
    // minutes in all its lastTime has moved on.
    const Json offer = refresh("False");
    Wait(11 * hour);
    CHECK(refresh("False") == offer);
    Wait(hour - minute);
    CHECK(refresh("False")["lastTime"] != offer["lastTime"]);

    // A new day allows paid renewals again. The first takes the stock from 1001 to 1, and the
    // second then fails for want of gold.
    SetTime("2030/01/08 09:00:00");
    Enter();
    CHECK(refresh("True") != nullptr);
    CHECK(refresh("True") == nullptr);  // more than 1000 gold are needed
}

TEST_CASE_FIXTURE(BackendWorld, "draws of talents: four free ones a day, and certainty for patient buyers")
{
    Enter();
    const Json free = {{"rc_typeID", "freeQ1"}, {"rc_count", "0"}};
    for (int draw = 0; draw < 4; ++draw) {
        CHECK(Run("BuyTalentBox", free) != nullptr);
        CHECK(Run("BuyTalentBox", free) == nullptr);
        Wait(900);
    }
    // The pause has passed here too, so this refusal is the limit of four a day.
    CHECK(Run("BuyTalentBox", free) == nullptr);

    constexpr int target = 8;  // a talent of grade 4
    CHECK(Run("SetBaoDiTalent", {{"rc_talentLine", "44"}}) == nullptr);
    Run("SetBaoDiTalent", {{"rc_talentLine", std::to_string(target)}});
    Give(Item::talentTicket, 150);
    int withoutGrade4 = 0, withoutGrade3 = 0, longest4 = 0, longest3 = 0;
    bool b_certain = false;
    for (int draw = 0; draw < 150; ++draw) {
        const Json drawn = Run("BuyTalentBox", {{"rc_typeID", "box"}, {"rc_count", "1"}});
        const int talent = drawn["talentArry"][0]["talentKey"];
        // With 49 draws gone by without grade 4, the fiftieth must give the chosen talent. This
        // has to be read before the tally is updated, or 49 would already include the draw just
        // made.
        b_certain |= withoutGrade4 == 49 && talent == target;
        withoutGrade4 = talent >= 8 ? 0 : withoutGrade4 + 1;
        // Keys from 6 up count as grade 3 or better, so a grade 4 talent resets both tallies.
        withoutGrade3 = talent >= 6 ? 0 : withoutGrade3 + 1;
        longest4 = std::max(longest4, withoutGrade4);
        longest3 = std::max(longest3, withoutGrade3);

        const Json counters = drawn["timeJson"]["TXTalentBox"];
        REQUIRE(counters == Json{{"baodiCount", withoutGrade4}, {"baodiGet", target}, {"baodiCountQ3", withoutGrade3}});
    }
    CHECK(b_certain);
    // A longest run of 49 means that no fiftieth draw went by without grade 4; 14 means the same
    // for grade 3 at the fifteenth.
    CHECK(longest4 == 49);
    CHECK(longest3 == 14);
    CHECK(Run("GetDay")["dailyPackage"]["saveTime"]["TXTalentBox"]["baodiCount"] == std::to_string(withoutGrade4));
}

TEST_CASE_FIXTURE(BackendWorld, "summons count, and the fiftieth of a pool is one of the week's two roles")
{
    Enter();
    CHECK(Run("GaChaRole", {{"rc_type", "5"}}) == nullptr);
    const Json pools = Run("GetStoreData")["SpecialHoliday"]["GachaUpPool"];
    SetTime("2030/01/14 00:01:00");  // until the next login the old pair counts, as the player sees it
    std::vector<int> roles;
    for (int summon = 0; summon < 5; ++summon) {
        const Json drawn = Run("GaChaRole", {{"rc_type", "2"}, {"rc_count", 10}});
        // The points run 10, 20, 30, 40 and wrap to 0 at the fiftieth summon.
        CHECK(drawn["point"] == (summon + 1) * 10 % 50);
        for (int role : drawn["role"]) roles.push_back(role);
    }
    REQUIRE(roles.size() == 50);
    CHECK(pools.begin().key() == "2030/01/14 00:00:00");
    CHECK((pools.front()[0] == roles.back() || pools.front()[1] == roles.back()));
    CHECK(std::ranges::count(roles, 7) == 0);  // summoned in battle only
    CHECK(Run("GetDay")["dailyPackage"]["saveTime"]["gachaPoint"]["_heapGachaPijiu"] == 50);
}

TEST_CASE_FIXTURE(BackendWorld, "a running week keeps its two roles when the operators choose others")
{
    const auto pools = [&] {
        Enter();
        return Run("GetStoreData")["SpecialHoliday"]["GachaUpPool"];
    };
    const Json before = pools();
    Json data = Json::parse(serverData);
    data["rateUpRoles"] = {{30, 31}};
    serverData = data.dump();
    // The changed text counts from a restart on, yet the running week keeps its pair; the new one
    // appears after Monday's midnight.
    Restart();
    CHECK(pools() == before);
    SetTime("2030/01/14 00:01:00");
    CHECK(pools() == Json{{"2030/01/21 00:00:00", {30, 31}}});
}

TEST_CASE_FIXTURE(BackendWorld, "random boxes are consumed from the end of the list that was sent")
{
    Enter();
    Give(Item::boxA, 5);
    const Json before = Run("EnemyRandomBox_GetData", {{"rc_isAwakeSet", true}});
    REQUIRE(before["A_Data"].size() == 20);

    // Sums what the last three boxes hold and adds the present stock, which gives the stock to
    // expect after opening them. It has to be done before the call below.
    std::map<int, int64_t> expected;
    for (int place : {19, 18, 17})
        for (const auto& [item, count] : before["A_Data"][place].items()) expected[std::stoi(item)] += count.get<int>();
    for (auto& [item, count] : expected) count += Stock(item);

    // The places are sent from high to low, so taking one out does not shift those still to come.
    // After 19, 18 and 17 the list has 17 entries, and neither the repeated 17 nor 55 names one.
    const Json after = Run("EnemyRandomBox_UpAndGetNew", {{"rc_upA", "['19','18','17','17','55']"},
                                                          {"rc_upS", "['']"},
                                                          {"rc_upSS", "['']"},
                                                          {"rc_canGetChildID", 0},
                                                          {"rc_getSliderBoxes", "['']"}});
    CHECK(after["A_Data"].size() == 20);
    CHECK(after["A_Data"][16] == before["A_Data"][16]);
    // Three boxes were opened: 5 points for each, and 5 - 3 = 2 left in stock.
    CHECK(after["havePoint"] == 15);
    CHECK(Stock(Item::boxA) == 2);
    for (const auto& [item, count] : expected) CHECK(Stock(item) == count);

    CHECK(Run("OpenBox", {{"rc_boxLine", "55"}}).is_array());
    CHECK(Stock(Item::boxA) == 0);
    CHECK(Run("OpenBox", {{"rc_boxLine", "55"}}) == "0");
}

TEST_CASE_FIXTURE(BackendWorld, "idle income waits for half a day, with a card for a whole one")
{
    Enter();
    Wait(13 * hour);
    // Half a day is 720 minutes, and the thirteenth hour adds nothing: 2 gold a minute make 1440,
    // 1 of item 4 makes 720.
    CHECK(Run("GetAllAutoItem") == Json{{{"item", 1}, {"count", 1440}}, {{"item", 4}, {"count", 720}}});
    CHECK(Run("GetAllAutoItem") == "0");
    Run("BuyVIPCard", Buy(0));
    CHECK(Run("BuyVIPCard", Buy(0)) == nullptr);
    Wait(13 * hour);
    // With the card all 13 hours count: 13 * 60 = 780, past the former end at 720.
    CHECK(Run("GetSetTime", {{"rc_getSetTimeData", "getdiffer"}})["_differMinutes"] == 780);
}

TEST_CASE_FIXTURE(BackendWorld, "boxes of a layer pay once, and a locked one refuses them all")
{
    Enter();
    const auto claim = [&](std::string boxes) {
        return Run("GetLevelStarReward", {{"rc_dataLines", boxes}, {"rc_type", "0"}});
    };
    const auto chest = [&] { return Run("GetLevelStageReward", {{"rc_dataLine", "2"}}); };
    Battle(0, 15);  // lost
    const int64_t gold = Stock(Item::gold);
    // Fifteen waves earn box 0 but not box 1. A single locked box turns the whole list down, so
    // not even the earned 500 gold are paid.
    CHECK(claim("['0|0','0|1']") == nullptr);
    CHECK(Stock(Item::gold) == gold);
    CHECK(claim("['0|0']") == Json{{{"item", 1}, {"count", 500}}});
    CHECK(chest() == "0");

    Battle(0, 31);
    // A box already paid is skipped and does not refuse the list, so only the ten pieces of box 1
    // come.
    CHECK(claim("['0|0','0|1']") == Json{{{"item", 20}, {"count", 10}}});
    CHECK(chest()["item"].size() == 3);
    CHECK(chest() == "0");

    Battle(1, 31);
    Battle(2, 31);
    // Equal items are added up: box 0 of layers 1 and 2 gives 500 + 500 gold.
    CHECK(claim("['1|0','1|1','2|0']") == Json{{{"item", 1}, {"count", 1000}}, {{"item", 20}, {"count", 10}}});
}

TEST_CASE_FIXTURE(BackendWorld, "each day one sign-in reward, and a second track for those who come back")
{
    Enter();
    const auto claim = [&](int track) { return Run("GetDailyPackage", {{"rc_dataDailyLine", std::to_string(track)}}); };
    const auto tracks = [&] { return Run("GetDay")["dailyPackage"]["package"]; };
    CHECK(claim(1) == "0");
    CHECK(claim(0) == Json{{"item", {{{"item", 1}, {"count", 2000}}}}});
    CHECK(claim(0) == "0");
    for (int day = 2; day <= 7; ++day) {
        Wait(Backend::day);
        Enter();
        const Json reward = claim(0);
        CHECK((day == 4) == reward.contains("role"));
    }
    Wait(Backend::day);
    Enter();
    CHECK(claim(0) == "0");

    Wait(16 * Backend::day);
    Enter();
    CHECK(tracks()["1"]["_huiguiMinutes"] == "23040");
    CHECK(tracks()["1"]["canGet"] == "true");
    CHECK(claim(1) != "0");
    Wait(Backend::day);
    Enter();
    // Still 16 * 1440 minutes: a login on the next day does not replace the absence that opened
    // the track.
    CHECK(tracks()["1"]["_huiguiMinutes"] == "23040");

    // The device may have slept with the game open.
    Wait(15 * Backend::day);
    // A call before the login must not pass for the player's return: Enter still finds 15 * 1440 =
    // 21600 minutes of absence and starts the track over.
    Run("GetLocalDeviceID");
    Enter();
    CHECK(tracks()["1"]["_huiguiMinutes"] == "21600");
    CHECK(tracks()["1"]["count"] == 0);
}

TEST_CASE_FIXTURE(BackendWorld, "mails, codes and daily ads pay once")
{
    Enter();
    struct {
        std::string function;
        Json parameters;
        Json again;
    } cases[] = {{"MailItemTake", {{"rc_newsID", "welcome"}}, "0"},
                 {"GMGetGiftPackage", {{"rc_giftID", "@giftwave"}}, nullptr},
                 {"OverDayADReward", {{"rc_rewardID", "0"}}, nullptr}};
    for (const auto& [function, parameters, again] : cases) {
        CAPTURE(function);
        CHECK(Run(function, parameters).is_array());
        CHECK(Run(function, parameters) == again);
    }
    CHECK(Run("OverDayADReward", {{"rc_rewardID", "1"}}) == Json{{{"item", 1}, {"count", 120}}});
}

TEST_CASE_FIXTURE(BackendWorld, "players meet on boards and in comments, and the week's end rewards their place")
{
    Enter("first");
    Battle(0, 31);
    Battle(1, 31);
    Run("SaveSpecialModeTeam", {{"rc_teamArray", "['0=14']"}, {"rc_type", "season"}});
    // The text contains the separator itself; only the first one splits off the role, and the rest
    // has to arrive whole.
    Run("SaveScoreTalk", {{"rc_input", "14|strong | early"}, {"rc_chkey", 14}});
    // Fetched before the second player enters, because later calls belong to whoever logged in
    // last.
    const std::string first = LogIn("first").accountId;

    Enter("second");
    Battle(0, 31);
    const Json board = Run("GetBackendRankData", {{"rc_rankName", "Rank_Season"}});
    // Positions count from 0: the first player leads with two layers cleared, the second follows
    // with one.
    CHECK(board["myPosition"] == 1);
    CHECK(board["data"]["Leaderboard"][0]["StatValue"] == 2);
    CHECK(Run("GetBackendRankData", {{"rc_rankName", "Rank_BossFight"}})["data"]["Leaderboard"].empty());
    CHECK(Run("GetRankData")["tongguan"]["1|40000"].size() == 2);
    CHECK(Run("GetPlayerTeamData", {{"rc_playerid", first}})["teamData"]["0"]["tankLine"] == 14);

    Run("SaveScoreFeedBack", {{"rc_Arr", "['14|" + first + "|0']"}});
    const Json comment = Run("GetScoreData")["14"][first];
    CHECK(comment["content"] == "strong | early");
    CHECK(comment["up"] == 1);

    for (const char* monday : {"2030/01/14 10:00:00", "2030/01/21 10:00:00"}) {
        SetTime(monday);
        Enter("second");
    }
    CHECK(Run("GetDay")["dailyPackage"]["saveTime"]["Rank"]["rankRewards"] == 1);
    CHECK(Run("GetRankRewardsItems") == Json{{"item", {{{"item", 20}, {"count", 800}}}}});
    CHECK(Run("GetRankRewardsItems")["item"].empty());
}

TEST_CASE_FIXTURE(BackendWorld, "a number that is missing, no number or out of range refuses the call")
{
    Enter();
    const Json before = {Run("GetUserItems"), Run("GetDay"), Run("GetStoreData")};
    for (const Json& odd : {Json(), Json("junk"), Json(int64_t(4294967296)), Json(0.5), Json("-3")}) {
        INFO(odd.dump());
        for (const char* function : {"BuyDiamondStoreItem", "BuyRandomStoreItem", "MoneyBuyDiamond", "MoneyBuyPack",
                                     "MoneyBuyRolePack", "BuyVIPCard"})
            CHECK(Run(function, {{"rc_storeItemLine", odd}, {"rc_buyCount", "1"}}) == nullptr);
        CHECK(Run("BuyDiamondStoreItem", {{"rc_storeItemLine", "1"}, {"rc_buyCount", odd}}) == nullptr);
        CHECK(Run("SetBaoDiTalent", {{"rc_talentLine", odd}}) == nullptr);
        CHECK(Run("OverDayADReward", {{"rc_rewardID", odd}}) == nullptr);
        Run("GetDailyPackage", {{"rc_dataDailyLine", odd}});
    }
    CHECK(Run("BuyDiamondStoreItem", Buy(1, 0)) == nullptr);
    // None of the refused calls may leave a trace; this also covers GetDailyPackage, whose answer
    // is not checked above.
    CHECK(Json{Run("GetUserItems"), Run("GetDay"), Run("GetStoreData")} == before);
}

TEST_CASE_FIXTURE(BackendWorld, "packs of a day and of a week are sold once in it")
{
    constexpr int ofDay = 1, ofWeek = 2;
    // The 8th is a new day in the same week and reopens only the daily pack; Monday the 14th
    // reopens both.
    const struct {
        const char* time;
        bool b_day, b_week;
    } visits[] = {{"2030/01/07 08:00:00", true, true},  // a Monday
                  {"2030/01/07 09:00:00", false, false},
                  {"2030/01/08 08:00:00", true, false},
                  {"2030/01/14 08:00:00", true, true}};
    for (const auto& [time, b_day, b_week] : visits) {
        INFO(time);
        SetTime(time);
        Enter();
        CHECK((Run("MoneyBuyPack", Buy(ofDay)) != nullptr) == b_day);
        CHECK((Run("MoneyBuyPack", Buy(ofWeek)) != nullptr) == b_week);
    }
}

TEST_CASE_FIXTURE(BackendWorld, "diamonds come threefold once more on the double days of every month")
{
    // The 1st and the 15th bring the threefold amount back for one purchase. A double day runs on
    // a little past midnight: 00:01:30 on the 16th still counts, 00:03:00 does not, although
    // nothing was bought on 15 July.
    const std::pair<const char*, int> purchases[] = {{"2030/01/07 08:00:00", 180}, {"2030/01/14 23:00:00", 60},
                                                     {"2030/01/15 08:00:00", 180}, {"2030/01/15 09:00:00", 60},
                                                     {"2031/06/01 08:00:00", 180}, {"2031/06/16 00:01:30", 180},
                                                     {"2031/07/16 00:03:00", 60}};
    for (const auto& [time, diamonds] : purchases) {
        INFO(time);
        SetTime(time);
        Enter();
        CHECK(Run("MoneyBuyDiamond", Buy(0)) == diamonds);
    }
}

TEST_CASE_FIXTURE(BackendWorld, "a box is the same one however it is spelt")
{
    Enter();
    Battle(0, 31);
    // Read as numbers, all four name box 0 of layer 0: the separator, a leading zero and a plus
    // sign make no difference.
    CHECK(Run("GetLevelStarReward", {{"rc_dataLines", "['0|0','0=0','00|0','+0|0']"}}).size() == 1);
}

TEST_CASE_FIXTURE(BackendWorld, "days come whatever the clock has said before, and each pays once")
{
    // What a login at the given time should bring. Coming back from a later clock pays no income,
    // and a date seen before is no new day. A wrong clock does not use up the days before it
    // either: after 2036, 8 January 2030 is still new, but only once.
    struct {
        const char* time;
        bool b_newDay, b_newWeek;
        int idleMinutes;
    } logins[] = {
        {"2030/01/07 09:00:00", false, false, 60}, {"2030/01/06 23:00:00", false, false, 0},  // back to Sunday
        {"2030/01/07 09:00:00", false, false, 0},  {"2036/05/05 09:00:00", true, true, 720},  // a clock gone wrong
        {"2030/01/07 10:00:00", false, false, 0},  {"2030/01/08 00:30:00", true, false, 720},
        {"2030/01/07 10:00:00", false, false, 0},  {"2030/01/08 00:30:00", false, false, 0},
        {"2030/01/09 00:30:00", true, false, 720}, {"2036/05/05 09:30:00", false, false, 30},
        {"2030/01/09 01:30:00", false, false, 0},  {"2030/01/14 00:00:00", true, true, 720},
    };
    const auto claim = [&] { return Run("GetDailyPackage", {{"rc_dataDailyLine", "0"}}) != "0"; };
    const auto tasks = [&](const char* kind) { return Run("GetTaskData")[kind].size(); };
    Enter();
    Battle(0, 31);
    CHECK(claim());
    for (const auto& [time, b_newDay, b_newWeek, idleMinutes] : logins) {
        CAPTURE(time);
        // Saved under the old date, so that an empty list after Enter means the new day or week
        // has cleared it.
        Run("SaveTaskMain", {{"rc_taskID", "['daily|0|1','week|0|1']"}});
        SetTime(time);
        // Asked before Enter, which begins the new day. The reply may be the text "0", which has
        // no fields to look up.
        const Json waiting = Run("GetSetTime", {{"rc_getSetTimeData", "getdiffer"}});
        CHECK((waiting != "0" && waiting["b_newDay"] == true) == b_newDay);
        Enter();
        const Json income = Run("GetAllAutoItem");
        // Two gold a minute, so 1440 gold stand for 720 minutes.
        CHECK((income == "0" ? 0 : income[0]["count"].get<int>() / 2) == idleMinutes);
        CHECK(claim() == b_newDay);
        CHECK((tasks("daily") == 0) == b_newDay);
        CHECK((tasks("week") == 0) == b_newWeek);
        CHECK(Run("GetDay")["dailyPackage"]["saveTime"].contains("Rank") == b_newWeek);
        // Collects the week's reward, so that a Rank entry seen in the next round is a new one.
        Run("GetRankRewardsItems");
    }

    // The packs of a new role are not offered for six years.
    SetTime("2036/05/06 09:00:00");
    Enter();
    Run("MoneyBuyDiamond", Buy(0));
    Run("MoneyBuyPack", Buy(4));
    SetTime("2030/01/15 09:00:00");
    Enter();
    // The role was won in 2036; back in 2030 its date has moved to the time of this login, as a
    // date still to come would hold its packs back.
    CHECK(Role(11)["firstGetDate"] == "2030/01/15 09:00:00");
}
