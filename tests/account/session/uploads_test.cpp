/*
 * Fills the queues of a logged-in session as the panels do, starts the uploads and compares the
 * calls that the watched backend has recorded with what the player should have. An entry in
 * server.replies takes the place of an answer, and one in server.failures loses that many calls,
 * which is how sending again is provoked. Nothing arrives until Frames or Settle lets time pass,
 * so checks between the two look at uploads under way. Tests of what is really kept log in anew
 * and read the state that the backend gives back.
 */
#include "account/player/Grants.h"
#include "account/watched_world.h"
#include "data/Levels.h"
#include "data/Talents.h"
#include "data/Tasks.h"
#include "engine/services/Device.h"
#include "rules/LordLevel.h"

using namespace MyGame;
using engine::Json;

namespace {

// The base has put the watched backend in place before this constructor runs, so the calls of the
// login are recorded as well.
struct UploadWorld : WatchedWorld {
    UploadWorld() { LogIn(); }

    // As the task panel does it.
    static void Claim(int line)
    {
        // An entry is the kind of task and its line. Claim only queues: neither the mark nor the
        // diamonds leave before an upload is started.
        Session().readySave_TaskList.push_back("daily|" + std::to_string(line));
        Rewards::Grant({{Item::diamonds, 20}});
    }
    // False in the map means claimed. A line that is missing there counts as true, so it is not
    // claimed.
    static bool IsClaimed(int line) { return !ValueOr(Player().dic_TaskOverSave_Daily, line, true); }
};

}  // namespace

TEST_CASE_FIXTURE(UploadWorld, "queues leave in the order in which they were filled, levels after the coins")
{
    server.replies["ChangeRoleLevels"] = "1";
    // The same item is added up in its first place: 50 + 1 diamonds leave as "20|51", ahead of the
    // stamina.
    Rewards::Grant({{Item::diamonds, 50}, {Item::stamina, 5}, {Item::diamonds, 1}});
    Player().ClearAndUpload_ReadyToServerCoins();
    // Role 7 comes twice: the later level replaces the earlier one but keeps its place, which
    // gives 7=3 before 3=12.
    for (const auto& [role, level] : {std::pair(7, 2), {3, 12}, {7, 3}}) Session().AddChkeyLevelToReadyDic(role, level);
    Session().SaveToServer_ChLevel();
    Frames(1);
    CHECK(server.Sent("UpLoadCoins", "rc_coinArr") == Texts{"['20|51','6|5']"});
    // After one frame the coins are on their way and the levels still wait for them, so the
    // function has not been called at all.
    CHECK(server.Sent("ChangeRoleLevels", "rc_newTupo").empty());

    Session().AddChkeyTuPoToReadyDic(3, 15);  // while the upload is on its way
    Settle();
    CHECK(server.Sent("ChangeRoleLevels", "rc_newLevels") == Texts{"['7=3','3=12']"});
    // The breakthrough was queued too late for this upload. It must not be lost, so the flag
    // checked below still says that something is left to send.
    CHECK(server.Sent("ChangeRoleLevels", "rc_newTupo") == Texts{"['']"});
    CHECK(Session().ch_LevelIsEditChge);

    Rewards::Grant({{Item::gold, 5}});
    Player().ClearAndUpload_ReadyToServerCoins();
    Settle();
    CHECK(Session().b_rankNeedUpData);  // the boards show the team, and nobody has looked at them since
}

TEST_CASE_FIXTURE(UploadWorld, "refused coins are sent again after a second")
{
    // A null answer is a refusal, unlike the lost calls of server.failures.
    server.replies["UpLoadCoins"] = nullptr;
    Rewards::Grant({{Item::gold, 5}});
    Player().ClearAndUpload_ReadyToServerCoins();
    // 55 frames are just short of the second, so the first call is still the only one.
    Frames(55);
    CHECK(server.Sent("UpLoadCoins", "rc_coinArr").size() == 1);
    // Stays set while the upload waits for its next attempt, not only while a call is out.
    CHECK(SaveManager::b_upCoinDoing);
    // From here on the local backend answers, and the second attempt succeeds.
    server.replies.clear();
    Settle();
    CHECK(server.Sent("UpLoadCoins", "rc_coinArr") == Texts{"['1|5']", "['1|5']"});
    CHECK_FALSE(SaveManager::b_upCoinDoing);
}

TEST_CASE_FIXTURE(UploadWorld, "claims leave in the frame of their coins, whoever sends those")
{
    Claim(0);
    Player().ClearAndUpload_ReadyToServerCoins();  // as a purchase does
    Claim(1);
    Session().SaveToServer_OverTaskMain();  // would wait for the first ones
    Player().ClearAndUpload_ReadyToServerCoins();
    Frames(1);
    // Two calls with one claim each: the second claim neither joins the first nor waits for its
    // answer.
    CHECK(server.Sent("OverTaskMain", "rc_taskID") == Texts{"['daily|0']", "['daily|1']"});
    CHECK(server.Sent("UpLoadCoins", "rc_coinArr").size() == 2);
}

TEST_CASE_FIXTURE(UploadWorld,
                  "a claim and its coins both arrive, though one of them keeps failing until the session has ended")
{
    // Each round loses the calls of one function while the other gets through. The line goes up
    // with each round, as a task can be claimed only once.
    for (int line = 0; const char* function : {"OverTaskMain", "UpLoadCoins"}) {
        const int diamonds = Player().Stock(Item::diamonds);
        server.failures[function] = 9;
        Claim(line);
        Player().ClearAndUpload_ReadyToServerCoins();
        Frames(30);
        // The failures have ended the session, so what was left unsent has to outlast SaveManager.
        REQUIRE_FALSE(SaveManager::me);
        LogIn();
        CHECK(IsClaimed(line++));
        // Exactly 20 more: the coins are neither lost nor booked twice.
        CHECK(Player().Stock(Item::diamonds) == diamonds + 20);
    }
}

TEST_CASE_FIXTURE(UploadWorld, "an upload that has to be sent again undoes no later one, and costs it nothing")
{
    ExpectTrouble("重新上传");  // it is sent again
    // Pays for the box below, so it has to be uploaded before the box is bought.
    Rewards::Grant({{Item::talentTicket, 1}});
    Player().ClearAndUpload_ReadyToServerCoins();
    int talent = -1;
    // The answer writes into a local variable, which holds -1 until Settle has run.
    Session().Ask("BuyTalentBox", {{"rc_typeID", "box"}, {"rc_count", "1"}},
                  [&](const Json& answer) { talent = answer["talentArry"][0]["talentKey"]; });
    Settle();

    const int from = Player().haveChList[0], to = Player().haveChList[1];
    // Only the first call of each function is lost, so the older upload is sent again while the
    // newer one already waits.
    server.failures["TalentWash"] = server.failures["TechnologyLevelUp"] = 1;
    // Two rounds without a pause: first one role wears the talent and node 0 is set, then the
    // other role wears it and node 1 is set. The second round must win.
    for (int node = 0; const int wearer : {from, to}) {
        for (const int role : {from, to}) {
            Player().dic_ChKey_TalentIDs[role][0] = role == wearer ? talent : -1;
            // Both roles are queued, since moving a talent empties one place and fills another.
            Session().AddTalentLocationToReadyDic(role);
        }
        Session().Cloud_TalentWash();
        Session().readyDic_technology_ActiveLine = {"0=" + std::to_string(node++)};
        Session().technology_LevelIsEditChge = true;
        Session().SaveToServer_TechnologyLevel();
    }
    Settle();
    LogInAnew();
    CHECK(Player().dic_ChKey_TalentIDs[from][0] == -1);
    CHECK(Player().dic_ChKey_TalentIDs[to][0] == talent);
    CHECK(Player().dic_TechnologyActiveLine_child == std::map<int, int>{{0, 1}});
}

TEST_CASE_FIXTURE(UploadWorld, "all that waits is sent, once, in the background and before the login")
{
    const int role = Player().haveChList[0];
    const int diamonds = Player().Stock(Item::diamonds);
    Claim(0);
    // Just the experience that level 1 asks for, so that a rise of the lord's level is waiting
    // too.
    Rewards::Grant({{Item::lordExperience, Rules::GetLevelExpRequirement(1)}});
    Session().AddChkeyLevelToReadyDic(role, 2);
    Session().readyDic_technology_ActiveLine = {"0=0"};
    Session().technology_LevelIsEditChge = true;
    Session().readyDic_handBookType_LineOrqID["role"] = {std::to_string(role) + "|0"};
    // The list must not be empty, because back() is used on it below.
    REQUIRE_FALSE(Player().list_haveLordHeadIDs.empty());
    Session().lordHeadID = std::to_string(Player().list_haveLordHeadIDs.back());
    TeamDataManager::me->DataRplace_ChangeTeam(role, role);
    const int technology = Rules::TechnologyPrice(Player().dataTechnologyM[0], 0).item;
    // A technology paid for with diamonds would upset the sum that is checked at the end.
    REQUIRE(technology != Item::diamonds);

    // The body runs once for each subcase. The first goes straight to the new login, the second is
    // paused before.
    bool b_seen = false;
    SUBCASE("a return to the login") {}
    SUBCASE("the background first")
    {
        engine::World::TellPause(true);
        Frames(1);
        // No upload was asked for: the pause alone sends the levels, within a frame.
        CHECK(server.Sent("ChangeRoleLevels", "rc_newLevels").size() == 1);
        engine::World::TellPause(false);
        Player().LordLevel_CheckUP();
        CHECK(SaveManager::b_lordLevelNeedUp);  // its panel still comes
        Player().PayLordLevelReward();
        b_seen = true;
    }
    LogInAnew();
    CHECK(IsClaimed(0));
    // 20 are from the claim. The other 50 must come once in both subcases, whether
    // PayLordLevelReward was called or not.
    CHECK(Player().Stock(Item::diamonds) == diamonds + 20 + 50);
    CHECK(Player().Get_ChKey_Level(role) == 2);
    CHECK(Player().dic_TechnologyActiveLine_child.size() == 1);
    CHECK(Player().dicHandBook_Type_Line_QIDOrStatus["role"][role][0] == Rules::awakened);
    CHECK(Player()._lordHeadID == Player().list_haveLordHeadIDs.back());
    CHECK(TeamDataManager::me->dic_TeamDataOtherMode["season"].back() == role);
    // The panel is still due after the new login unless its reward was paid before.
    CHECK(SaveManager::b_lordLevelNeedUp != b_seen);
}

TEST_CASE_FIXTURE(UploadWorld, "results of challenges and of the season bring their own lists")
{
    LevelDataClass challenge;
    challenge._ticketNeed = 2;
    Player().dataLevelChallengeM = TableRef<LevelDataClass>(std::vector{LevelDataClass(), challenge});
    int tried = -1;
    SaveManager::Action_ChallengeTried.Bind(Player(), [&](int type) { tried = type; });
    server.replies["SaveLevelChallenge"] = Parsed(R"([{"item":1,"count":300}])");
    // Seven lost calls in a row, and the result still has to arrive and be paid once.
    server.failures["SaveLevelChallenge"] = 7;
    const int gold = Player().Stock(Item::gold);

    Player().levelMode = LevelMode::Challenge;
    Player().SaveLevelToServer("1|10001", 2, 0.1f);
    Settle();
    // Sent lists lost calls too, so the attempt that got through is the last one.
    CHECK(server.Sent("SaveLevelChallenge", "rc_levelTye").back() == "2");
    CHECK(tried == 2);
    CHECK(Player().b_levelHavePerItem);
    CHECK(Player().dic_levelOpen["1|10001"] == 2);

    int builds = 0;
    // Adds 1 only when b_box is true.
    SaveManager::Action_BuildItemArrived.Bind(Player(), [&](bool b_box) { builds += b_box; });
    server.replies["SaveLevelSeason"] = Parsed(R"({"item":[{"item":14,"count":1},{"item":1,"count":20}]})");
    Player().levelMode = LevelMode::Season;
    for (const char* level : {"1|54999", "1|55000"}) Player().SaveLevelToServer(level, 31, 1);
    Settle();
    CHECK(builds == 2);
    // Both levels bring items, yet only one of them is counted for the week.
    CHECK(Player().hasSeasonData["weekCount"] == 1);
    CHECK(Player().serverBackLevelItemArr->size() == 2);
    // 300 from the challenge and 20 from each of the two season levels.
    CHECK(Player().Stock(Item::gold) == gold + 340);
    CHECK_FALSE(SaveManager::saveLevelDataDoing);

    TaskDataClass level, mode;
    level.type = TaskType::assignLevelOver;
    level.id = Player()._getLevelID = "1|55000";
    mode.type = TaskType::typeLevelOver;
    mode.id = "50000";
    // The place in this table is the line that is sent: mode is 0 and level is 1. The exact level
    // is reported first, and each task has a call of its own.
    Player().dataTaskBranchM = TableRef<TaskDataClass>(std::vector{mode, level});
    Player().CheckSaveTask();
    Settle();
    CHECK(server.Sent("SaveTaskMain", "rc_taskID") == Texts{"['branch|1|1']", "['branch|0|1']"});
}

TEST_CASE_FIXTURE(UploadWorld, "calls and records of the modes that are not played")
{
    Json answer;
    Session().SaveToServer_MinusCount([&](const Json& given) { answer = given; }, "boss");
    Session().SaveRank_ChongTu("1");
    Session().SaveDroppedData_Level("1|30000", 3);
    Session().GetServer_GetPlayModeData();
    Settle();
    CHECK(answer == "1");
    CHECK(server.Sent("SaveChongTuRank", "rc_victory") == Texts{"1"});
    CHECK(Session().list_DroppedSaveLevelID_Star == Texts{"1|30000=3"});
    CHECK(Player().weekPlayModeData);

    // Numbers in texts are read, and a missing _float2 becomes 0. A missing _float1 throws, as the
    // next check shows.
    CHECK(BackendManager::GetDataToSetDevAtt({{"level", 2}, {"_float1", "0.5"}}) ==
          SaveManager::Attributes{{"_float1", 0.5f}, {"_float2", 0.f}, {"level", 2.f}});
    CHECK_THROWS(BackendManager::GetDataToSetDevAtt({{"level", 2}}));

    ExpectTrouble("is known already");
    // The same key twice: the second call is reported and changes nothing, so the level stays at 4
    // and the bag holds one weapon.
    for (int level : {4, 9}) Player().SaveWeaponData("1|3|1", {{"level", level}, {"lock", 1}, {"critP+", 0.1}});
    const SaveManager::Attributes& weapon = Player().dic_WeaKey_Att["1|3|1"];
    CHECK(Player().list_BagHaveWeapons.size() == 1);
    CHECK(weapon.at("level") == 4);
    // Only three attributes were given; the others are filled in.
    CHECK(weapon.size() == 27);
    // The order matters here: level has to be the last attribute.
    CHECK((Player().GetNewWeaAttDic(1).end() - 1)->first == "level");
    CHECK(Player().dic_atName_weaGaiZGet_3.at("hp") == 0.2f);
}

TEST_CASE_FIXTURE(UploadWorld, "weapon entries that were paid for are back at the next login")
{
    const std::string weapon = Player().dic_chKey_WeaKey[Player().haveChList[0]];
    // The crystals have to be with the server before the entries are asked for, as it takes the
    // price from there.
    Rewards::Grant({{Item::entryCrystal, 10}});
    Player().ClearAndUpload_ReadyToServerCoins();
    const Json entry = {{"rc_weaKey", weapon}, {"rc_selectAttName", ""}, {"rc_selectID", "0"}};
    std::string offer;
    Session().Ask("WeaponEntryChange_GetOne", entry, [&](const Json& answer) { offer = engine::TextOf(answer); });
    Session().Ask("WeaponEntryChange_SetNewEntry", entry, {});
    Settle();
    LogInAnew();
    // An offer has the name of the attribute before its bar, and only that name is looked for.
    CHECK(Player().dic_WeaKey_Att[weapon].contains(offer.substr(0, offer.find('|'))));
    CHECK(Player().dic_WeaKey_Att[weapon]["level"] == 1);
}

TEST_CASE_FIXTURE(UploadWorld, "only look-ups are no events of the player")
{
    Player().SaveDataNowTimeToCloud();
    Session().AskOnce("GetSetTime", {{"rc_getSetTimeData", "getdiffer"}});
    Settle();
    // The calls of the login stand in the same list, so these two are counted from its end.
    CHECK_FALSE(server.calls.end()[-2].b_event);
    CHECK(server.calls.back().b_event);
}

TEST_CASE("a device without any number of its own is named after what it is")
{
    // The length is given because a plain literal would end at the null character. The identifier
    // must come out the same each time, hence the fixed value below.
    engine::Device::SetInfo({.uniqueId = "", .model = std::string("abc\0", 4)});
    CHECK(BackendManager::GetReliableDeviceID() == "FALLBACK_418632AA");
    engine::Device::ReadInfo();

    ExpectTrouble("GenerateEmergencyDeviceID");
    // The digits differ from run to run, so only the length can be compared: 10 + 10 + 1 + 5
    // characters.
    CHECK(BackendManager::GenerateEmergencyDeviceID().size() == std::string("EMERGENCY_1234567890_12345").size());
}
