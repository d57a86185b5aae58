/*
 * Brings an account to four ages by script, lets a ThoroughPlayer go a list of ways through the
 * lobby at each, and compares the joined text with the kept presses.txt. An Age carries the
 * script, the ways and the choice to press kinds in turn as well; PressAll makes one chapter with
 * a heading out of it. The script has to run before the accounts begin their part and the pressing
 * starts. The frame hook is static, so PressAll clears it before the next age.
 */
#include "play/presses/AccountsInMemory.h"
#include "play/presses/PressList.h"
#include "play/presses/ThoroughPlayer.h"

using namespace engine;

namespace {

// A player at some time, and where he presses everything.
struct Age {
    const char* title;
    std::string script;
    std::vector<std::string> ways;
    bool b_inTurn = false;
};

constexpr const char* firstDay = R"(
    play tools/tours/steps/guest.drive
    taught
    ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31
    ask SaveLevelXunHuan rc_saveLevel=1|40001 rc_waveOver=31
    ask BuyTalentBox rc_typeID=one rc_count=1
    play tools/tours/steps/return.drive
    wait 10
)";

// Much money, full bars, a role before its next band of prices and one before its breakthrough, and three days later
// tasks to claim.
std::string Ripe()
{
    std::string script = R"(
        play tools/tours/steps/grown.drive
        ask UpLoadCoins rc_coinArr=['1|9000000','20|90000','7|90000','5|200','50|400','36|400','55|20','56|2','57|2']
    )";
    // The added commands bring their own line breaks; the raw text before them ends in a break and
    // the one after them starts with one, so no two commands share a line.
    for (int times = 0; times < 8; ++times) script += "play tools/tours/steps/hundred_draws.drive\n";
    for (int times = 0; times < 36; ++times) script += "ask SaveLevelXunHuan rc_saveLevel=1|40013 rc_waveOver=31\n";
    return script + R"(
        ask ChangeRoleLevels rc_newLevels=['0=9','16=15'] rc_newTupo=[]
        ask TalentLevelUp rc_newLevels=['26=3']
        ask TalentWash rc_washArr=['0|0=1=2']
        ask SaveScoreTalk rc_input=0|Good_by_the_road
        ask MoneyBuyDiamond rc_storeItemLine=0
        ask GetDailyPackage rc_dataDailyLine=0
        restart 3
        play tools/tours/steps/return.drive
        ask SaveTaskMain rc_taskID=['daily|1|2','daily|2|1','daily|3|1','daily|4|1','week|2|5']
        ask OverTaskMain rc_taskID=['daily|0','daily|1'] rc_dailyRewardID=[]
        play tools/tours/steps/return.drive
        wait 10
    )";
}

// Of the tasks only a weekly one is left, and the team is another.
constexpr const char* claimAndSwap = R"(
    press btn_inTask
    wait 1
    press listRewardChilds/chest_0
    wait 2
    press buttonOK
    wait 1
    press ui_TaskChildCach (Copy)/btn_complet
    wait 1
    press ui_TaskChildCach (Copy)/btn_complet
    wait 1
    press ui_TaskChildCach (Copy)/btn_complet
    wait 1
    press listRewardChilds/chest_1
    wait 2
    press buttonOK
    wait 1
    press tasks/btn_close
    wait 1
    press btn_roles
    wait 1
    press grid_inBag/headPrefab (Copy)
    wait 1
    press btn_SetToTeam
    wait 1
    press grid_inTeam/headPrefab (Copy)[6]
    wait 1
    press roleBag/btn_retrun
    wait 1
    play tools/tours/steps/return.drive
    wait 10
)";

std::string PressAll(const Age& age)
{
    // Made before the game and so destroyed after it. Begin waits until the script has run, so
    // that it finds the accounts as the script leaves them.
    const AccountsInMemory accounts;
    PlayedGame game;
    game.Play(age.script);
    accounts.Begin();
    // At the game's lowest frame rate, which halves the work.
    Driver::aroundFrame = [b_due = true](const auto&) mutable {
        // The exchange gives back the old value and stores its opposite: true, false, true. So the
        // first, third and fifth call run a frame of 1/30 s, and those between run none.
        if (std::exchange(b_due, !b_due)) World::Frame(1 / 30.0);
    };
    const std::string list = ThoroughPlayer(game, age.b_inTurn).PressEverything(age.ways);
    // The hook outlives this call; left in place it would also drop frames while the script of the
    // next age plays.
    Driver::aroundFrame = {};
    return std::string("# ") + age.title + "\n\n" + list + "\n";
}

}  // namespace

// With sanitizers it takes minutes.
TEST_CASE("every button of the lobby does what docs/presses.txt says" * doctest::skip(__has_feature(address_sanitizer)))
{
    const std::string card = "btn_roles > grid_inTeam/headPrefab (Copy)", talent = "btn_talents > grid_talent/face";
    // Their order is the order of the chapters. The last age plays the ripe script first and
    // claimAndSwap on top of it, so both start from the same steps.
    const Age ages[] = {
        {"On the first day",
         firstDay,
         {"", "btn_goMall > tab_specials", "btn_inTask > tab_daily", "btn_listReward", card, "btn_tech", talent}},
        {"In the second week", "play tools/tours/steps/grown.drive", AllWays()},
        {"When all is ripe",
         Ripe(),
         {"", "btn_inTask > tab_daily", "btn_inTask > tab_week", "btn_page_qiandao0", "btn_idle", "btn_boxes",
          "btn_piggyBank", "btn_goFirstPayPack", card, card + " > ID0/slot", card + " > btn_comments", card + "[5]",
          card + "[5] > btn_comments", talent, "btn_book > handBook/btn_talent"},
         true},
        {"After a new start", Ripe() + claimAndSwap, {"", "btn_inTask > tab_daily", "btn_roles"}},
    };
    std::string list;
    for (const Age& age : ages) list += PressAll(age);

    CompareWithKept(list, "presses.txt", PressList::ReadLines);
}
