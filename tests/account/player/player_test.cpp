/*
 * Checks the player's state at two depths. The first tests put a bare SaveManager over a few
 * hand-written table rows, so that levels, traits, stock and lord experience can be worked out by
 * hand without a login. The later ones log in to an account world, because time, grants, tips and
 * tasks pass through the backend there. An upload is over after Settle, and what was really stored
 * shows after a new login.
 */
#include "account/account_fixture.h"
#include "account/player/ItemManager.h"
#include "data/Numbers.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "data/Tasks.h"
#include "engine/services/Device.h"

using namespace MyGame;

namespace {

// A player's state alone, with a few rows of its own.
struct LonePlayer : AccountWorld {
    SaveManager& player = engine::Object::Create("player").Add<SaveManager>();

    LonePlayer()
    {
        TankDataClass role;
        // One value for a band of levels, added up level by level: 1 to 9 give 10 each, 10 to 19
        // give 20, and so on, with 50 itself still in the last band. Level 25 is 9 × 10 + 10 × 20
        // + 6 × 30 = 470. Level 51 lies past the bands and gets the value of level 1.
        role.growing_Dmg_Lv = "10|20|30|40|50";
        // Indexed by star and wrapping after nine: star 9 reads the first value again, and star
        // 998 the last, as 998 = 110 × 9 + 8.
        role.starUpInBT_Dmg = "1|2|3|4|5|6|7|8|9";
        // An index and the level that opens it; the last one waits for a breakthrough instead.
        // Level 10 therefore opens 0 and 1, but not 2.
        role.traitsIDs = "0=1|1=5|2=20|3=tupo1";
        role.At2 = "301|302|303";
        // Two IDs where At2 has three, so that asking for At3 is reported as trouble and gives an
        // empty list.
        role.At3 = "301|302";
        role.zhu = ZhuDamage::All;
        player.dataTankM = TableRef<TankDataClass>(std::vector{role, role});
        player.dataMyM = TableRef<MyDataClass>(std::vector<MyDataClass>{{}, {}, {"level cap", 30}});
        player.traitsData = TableRef<TraitsDataClass>(
            std::vector<TraitsDataClass>{{"", "", 2, 0.05f}, {"", "", 2, 0.1f}, {"", "", 0, 0.2f}, {"", "", 1, 1}});
        player.traitsPassData = TableRef<MyDataClass>(std::vector<MyDataClass>(4));
        player.dataTechnologyM = TableRef<TechnologyDataClass>(
            std::vector<TechnologyDataClass>(3, {"", "0|2|0", "1|5|0.5", "1|1|1", "1|1|1"}));
    }
};

}  // namespace

TEST_CASE_FIXTURE(LonePlayer, "levels and stars raise a role's damage")
{
    const TankDataClass& role = player.dataTankM[0];
    struct {
        int level;
        float gain;
    } levels[] = {{1, 10}, {9, 90}, {10, 110}, {25, 470}, {50, 1540}, {51, 10}};
    for (const auto& [level, gain] : levels) CHECK(player.AWGetLevelUpAtt(role, level).damageYS == gain);
    CHECK(player.AWGetLevelUpAtt_InBattle(role, 31).damageWL == 10);

    struct {
        int star;
        float gain;
    } stars[] = {{0, 1}, {8, 9}, {9, 1}, {998, 9}};
    for (const auto& [star, gain] : stars) CHECK(player.AWGetStarUpAttInBattle(role, star).damageWL == gain);
}

TEST_CASE_FIXTURE(LonePlayer, "traits come by level, transfers by breakthroughs, technology in its order")
{
    ExpectTrouble("转职ID：At3");
    player.Set_ChKey_Level(0, 10);
    CHECK(player.Get_ChKey_TraitsID(0) == std::vector{0, 1});
    const auto traits = player.AWGetTraitsDic(0);
    // Traits 0 and 1 are both of kind 2, so their values add up: 0.05 + 0.1.
    CHECK(traits.at(2) == doctest::Approx(0.15));
    CHECK(traits.size() == 4);

    CHECK(player.GetTransferStr(0) == "");
    player.Set_ChKey_TuPoLevel(0, 30);
    CHECK(player.GetTransferStr(0) == "At2");
    CHECK(player.GetTansferList(0, "At2") == std::vector<std::string>{"301", "302", "303"});
    for (const char* none : {"At1", "At3", "Ct1"}) CHECK(player.GetTansferList(0, none).empty());

    CHECK(player.GetTechFloat(TechAtt::attack) == 0);
    // The last technology reached is row 2, node 1. Attack is 2 in each of the three rows but 4 in
    // sum, since row 2 has not come to its attack yet.
    player.dic_TechnologyActiveLine_child = {{2, 1}};
    CHECK(player.GetTechFloat(TechAtt::attack) == 4);
    CHECK(player.GetTechFloat(TechAtt::baseHp) == 15);
}

TEST_CASE_FIXTURE(LonePlayer, "spending stops at nothing, stamina at its limit, and unknown items stay unknown")
{
    ExpectTrouble("要消耗的物品不存在");
    player.dic_HaveItems = {{Item::gold, 20}, {Item::stamina, 200}};
    player.SetItemToLocal(Item::gold, 30, false);
    CHECK(player.dic_HaveItems[Item::gold] == 0);
    player.SetItemToLocal(Item::stamina, 5, false);
    CHECK(player.dic_HaveItems[Item::stamina] == 195);
    // Adding even nothing brings the stock down to the limit of 180, while spending above it, from
    // 200 to 195, does not.
    player.SetItemToLocal(Item::stamina, 0, true);
    CHECK(player.dic_HaveItems[Item::stamina] == 180);
    player.SetItemToLocal(12, 1, false);
    CHECK_FALSE(player.dic_HaveItems.contains(12));
    player.SetItemToLocal(Item::gold, INT32_MAX, true);
    player.SetItemToLocal(Item::gold, 5, true);
    CHECK(player.dic_HaveItems[Item::gold] == INT32_MAX);
}

TEST_CASE_FIXTURE(LonePlayer, "the lord rises by experience")
{
    player.dic_HaveItems[Item::lordExperience] = 1200;
    CHECK(player.LordLevel_ReMainExpString() == "1000/1000");  // until the next level is shown
    struct {
        int experience, level;
        const char* shown;
    } cases[] = {{999, 0, "999/1000"}, {1000, 1, "0/1500"}, {3167499, 28, "315999/316000"}, {3167500, 29, "MAX"}};
    for (const auto& [experience, level, shown] : cases) {
        // The cases go upwards because less experience does not lower a level, as the last check
        // with 0 shows. The text counts from the start of the present level: 3167499 is one point
        // short of level 29, whose step is 316000.
        player.dic_HaveItems[Item::lordExperience] = experience;
        player.LordLevel_CheckUP();
        CHECK(player._lordLevel == level);
        CHECK(SaveManager::b_lordLevelNeedUp == (level > 0));
        CHECK(player.LordLevel_ReMainExpString() == shown);
    }
    player.dic_HaveItems[Item::lordExperience] = 0;
    player.LordLevel_CheckUP();
    CHECK(player._lordLevel == 29);
}

TEST_CASE_FIXTURE(AccountWorld, "the backend's time is known wherever the device is")
{
    for (int minutesAhead : {480, 0, -300}) {
        SetTime("2030/01/07 08:00:00", minutesAhead);
        LogIn();
        SaveManager& player = *SaveManager::me;
        CHECK(player.jetLagMinutes == minutesAhead);
        CHECK(player.GetNowJetTime().starts_with("2030-01-07 08:00"));
        CHECK(player.SecondsSince("2030/01/07 07:59:00") / 10 == 6);
        CHECK(player.SecondsSince("2030-01-07 09:00:00") == 0);
        CHECK(player.MinutesUntil("2030-01-07 09:00:00") / 10 == 6);
        // One second must not turn into a minute of offset, whichever way the device's clock is
        // shifted.
        player.NoteServerTime("2030-01-07 07:59:59");  // its answer was a second on its way
        CHECK(player.jetLagMinutes == minutesAhead);
        LogOut();
    }
    CHECK(SaveManager::TwoDifferTimeMinutes("2030-01-07 10:30:00", "2030/01/07 10:00:00") == -30);
    SetTime("2030/01/06 23:30:00");
    CHECK(SaveManager::CalculateMinutesUntilNextMonday() == 30);
    SetTime("2030/01/07 00:00:30");
    // A week has 10080 minutes; 30 seconds of it are gone, and the half minute left over is cut
    // off.
    CHECK(SaveManager::CalculateMinutesUntilNextMonday() == 10079);
    CHECK(SaveManager::GetDifferTimeStringNotMinutes("2030-01-07 10:30:00", "2030-01-08 12:29:00") == "1d 1h ");
    CHECK(SaveManager::GetDifferTimeStringNotMinutes("2030-01-08 12:29:00", "2030-01-07 10:30:00") == "1d 1h ");
}

TEST_CASE_FIXTURE(AccountWorld, "a grant is added and shown once for each kind")
{
    ExpectTrouble("no reward: nonsense");
    ExpectTrouble("no talent: junk");
    LogIn();
    SaveManager& player = *SaveManager::me;
    std::vector<Reward> shown;
    ItemManager::Action_ShowRewards.Bind(player, [&](std::vector<Reward> rewards) { shown = rewards; });
    const int gold = player.dic_HaveItems[Item::gold];
    const int role = player.haveChList[0];

    // Both gold entries are joined into one of 150, and what cannot be read is reported and
    // skipped. The first 12 becomes a talent, the second a chip of it; the role is already owned,
    // so it turns into star chips.
    ItemManager::CreatLocalAndShowMoreTypeItems({{"item", {"1|100", "nonsense", "20|5", "1|50"}},
                                                 {"talent", {12, "junk", 12}},
                                                 {"role", {std::to_string(role) + "|2"}}});
    CHECK(player.dic_HaveItems[Item::gold] == gold + 150);
    CHECK(player._HaveTalentChip(12) == 1);
    CHECK(player.Get_ChKey_StarChips(role) == 6);
    CHECK(shown.size() == 5);
    CHECK(shown.back().chips == 6);
    CHECK(shown[0] == Reward::OfItem({Item::gold, 150}));

    shown.clear();
    ItemManager::CreatLocalAndShowMoreTypeItems("0");
    CHECK(shown.empty());
}

TEST_CASE_FIXTURE(AccountWorld, "picture tips that were read stay read, up to number 9")
{
    LogIn();
    // The second 3 is not listed twice, and 12 lasts for this session but is gone after a new
    // login.
    for (int tip : {3, 12, 3}) SaveManager::me->SaveNewGameInfoOver(tip);
    CHECK(SaveManager::me->newGameInfoOver == std::vector{3, 12});
    LogInAnew();
    CHECK(SaveManager::me->newGameInfoOver == std::vector{3});
}

TEST_CASE_FIXTURE(AccountWorld, "events complete the tasks that count them, one upload after another")
{
    LogIn();
    SaveManager& player = *SaveManager::me;
    TaskDataClass ads, levels;
    ads.type = TaskType::ADCount;
    ads.id = "0";
    ads._needCoun = 3;
    levels.type = TaskType::roleUpLevelCount;
    levels.id = "5";
    // Progress is kept by row and not by id: the ads, whose id is 0, stand in row 1.
    player.dataTaskDailyM = TableRef<TaskDataClass>(std::vector{levels, ads});

    player.AddTaskMainAndSave(TaskType::roleUpLevelCount);
    CHECK_FALSE(player.dic_taskDailyLine_overCount.contains(0));
    for (int ad = 0; ad < 5; ++ad) player.AddTaskMainAndSave(TaskType::ADCount);
    // Set while an upload is on its way. Five ads were seen, but the count stops at the needed 3.
    CHECK(player.savedTask);
    CHECK(player.dic_taskDailyLine_overCount[1] == 3);
    CHECK(player.dic_TaskOverSave_Daily[1]);
    Settle();
    CHECK_FALSE(player.savedTask);
}

TEST_CASE_FIXTURE(AccountWorld, "a device keeps the name under which its guest is known")
{
    engine::DeviceInfo device;
    device.uniqueId = "00000000-0000-0000-0000-000000000000";
    device.interfaces = {{"lo", true, true, "000000000000"}, {"wifi", true, false, "A0B1C2D3E4F5"}};
    engine::Device::SetInfo(device);
    LogIn();
    CHECK(BackendManager::me->GetDeviceID() == "_A0B1C2D3E4F5");
    // Without an interface there is no address left to build the name from, so the one used at the
    // login must have been stored.
    device.interfaces.clear();
    engine::Device::SetInfo(device);
    CHECK(BackendManager::me->GetDeviceID() == "_A0B1C2D3E4F5");
    // The device's data is global, so the real one is read back for the tests that follow.
    engine::Device::ReadInfo();

    BackendManager::me->SetLocalDeviceID("");
    Settle();
    CHECK(BackendManager::me->serverCodeFixVersion == "1");
}

TEST_CASE("minors play from eight to nine on weekend evenings")
{
    struct {
        const char* serverTime;  // 8 hours behind
        bool b_closed;
    } cases[] = {{"2024-03-01 12:30:00", false},  // Friday
                 {"2024-02-29 12:30:00", true},   // Thursday
                 {"2024/03/02 12:59:00", false},
                 {"2024-03-02 12:59:30", true},
                 {"2024-03-03 13:00:00", true}};
    // The function answers true when play is closed. 12:59:30 is 20:59:30 for the player and
    // already closed, so the hour ends within its last minute.
    for (const auto& [time, b_closed] : cases) CHECK(BackendManager::IsBetweenAge18Time(time) == b_closed);
}
