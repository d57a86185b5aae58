// The whole game in a process of its own, killed after each thing that it stores.
#include <sys/wait.h>

#include <csignal>

#include "account/returning_player.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "engine/storage/Database.h"
#include "engine/text/Json.h"
#include "rules/LordLevel.h"

using namespace MyGame;
namespace fs = std::filesystem;

namespace {

// Prepares one account and keeps its folder as the morning of a day. That day is played once
// undisturbed, then again and again from a fresh copy in a child process, which is killed one
// stored change later each time.
struct KilledPlayer : ReturningPlayer {
    const fs::path morning = player.string() + "_morning";

    KilledPlayer()
    {
        Play(
            "ask SaveLevelXunHuan rc_saveLevel=1|40001 rc_waveOver=31\n"
            "ask SaveLevelXunHuan rc_saveLevel=1|40002 rc_waveOver=31\n"
            "ask UpLoadCoins rc_coinArr=['1|50000','50|100']\n"
            "ask GaChaRole rc_type=2\nask GaChaRole rc_type=2\nask GaChaRole rc_type=2\nwait 1");
        Restart();

        // One more point of experience brings the lord a level.
        int missing = 0;
        while (Rules::LordLevel(Stock(Item::lordExperience) + missing + 1) == SaveManager::me->_lordLevel) ++missing;
        // The loop stops at the largest amount that keeps the level. With 400 points and a level
        // due at 1000 it gives 599, and the next point brings the level.
        Play("ask UpLoadCoins rc_coinArr=['4|" + std::to_string(missing) + "']\nwait 1");
        // The game has its databases open in this folder, so it is closed before the folder moves.
        driver.reset();
        fs::rename(player, morning);
    }
    ~KilledPlayer() { fs::remove_all(morning); }

    void Start()
    {
        engine::DateTime clock;
        engine::ReadTime("2030-01-07 08:10:00", clock);
        // Clock and seed are the same in every run, so that the changes come in the same order and
        // a given number of them means the same moment.
        driver = std::make_unique<GameDriver>(Game::Setup{.content = Content(), .data = player, .seed = 1}, clock);
        LogIn();
    }
    void Quit()
    {
        driver.reset();
        engine::Files::SetFolders(before);  // no database may be taken into another process
    }
    void BeginDay()
    {
        fs::remove_all(player);
        fs::copy(morning, player, fs::copy_options::recursive);
    }

    // `done` is called whenever the screen shows an account that is whole.
    void PlayDay(const std::function<void()>& done)
    {
        done();
        ClaimTask();
        done();
        Play("press goldExp/gold\nwait 0.5\npress goldOffers/btn_buy\nwait 0.5\npress amount/btn_buy\nuntil buttonOK");
        done();
        Restart();
        Play("press btn_roles\nwait 0.3\npress grid_inTeam/im_qualityBigBG\nwait 0.3\npress btn_upgradeButton");
        Play("wait 0.3\nexpect att_level = 2\npress role/btn_retrun\nwait 0.3\npress roleBag/btn_retrun\nwait 0.5");
        done();
        Play("press btn_goSummon\nuntil btn_buy0\npress btn_buy0\nuntil btn_skip");
        done();
        Restart();
        Play("press btn_goBattle\nuntil btn_summon\nwait 1");
        EnemyOpen::me->_waveOver = 10;
        GameManager::gameManager->VictorySet();
        Play("until btn_returnToHome\nwait 2\npress btn_returnToHome\nuntil btn_goBattle\nwait 3");
        done();
    }

    static std::string Account()
    {
        const SaveManager& save = *SaveManager::me;
        auto items = save.dic_HaveItems;
        items.erase(Item::stamina);  // paid when the battle begins
        int claims = 0, roles = 0;
        for (const auto* tasks : {&save.dic_TaskOverSave_Main, &save.dic_TaskOverSave_Branch,
                                  &save.dic_TaskOverSave_Daily, &save.dic_TaskOverSave_Week})
            for (const auto& [line, b_waits] : *tasks) claims += !b_waits;
        // A level weighs 1000 and a chip 1: a role at level 2 with 30 chips adds 2030, so a level
        // gained without its chips being paid shows in the sum.
        for (int role : save.haveChList) roles += 1000 * save.Get_ChKey_Level(role) + save.Get_ChKey_StarChips(role);
        return engine::Json{{"items", items}, {"claims", claims}, {"roles", roles}}.dump();
    }

    // False when the day ended with fewer changes of the backend's file.
    bool KillAfter(int changes)
    {
        BeginDay();
        const pid_t game = fork();
        REQUIRE(game >= 0);
        if (game == 0) PlayUntilKilled(changes);
        int status = 0;
        waitpid(game, &status, 0);
        // Two endings are accepted: the planned kill, or a day played to its end. A crash, or the
        // exit code 1 that follows an exception, fails the test.
        REQUIRE((WIFSIGNALED(status) ? WTERMSIG(status) == SIGKILL : status == 0));
        return WIFSIGNALED(status);
    }
    // Leaves by _exit, so that the child neither returns into the test runner nor runs the
    // destructors that remove the parent's folders.
    [[noreturn]] void PlayUntilKilled(int changes)
    try {
        Start();
        engine::Database accounts(player / "backend/5741564553.db");
        const auto stored = [&] {
            return accounts.Run(
                "SELECT json_extract(state, '$.items', '$.roles', '$.levels'), "
                "(SELECT count(*) FROM json_tree(state, '$.tasks') WHERE key = 'status' AND value = '0') FROM "
                "accounts");
        };
        engine::Driver::aroundFrame = [&, last = stored()](const std::function<void()>& frame) mutable {
            frame();
            const auto now = stored();
            // One frame counts as one change, however much it stored. With changes at 2 the first
            // difference leaves 1 and the second kills, at once and without running any
            // destructor.
            if (std::exchange(last, now) != now && --changes == 0) raise(SIGKILL);
        };
        PlayDay([] {});
        _exit(0);
    } catch (...) {
        _exit(1);
    }
};

}  // namespace

TEST_CASE_FIXTURE(KilledPlayer,
                  "killed while it claims, buys, levels, summons or fights, the game stores nothing by half")
{
    std::vector<std::string> shown;
    BeginDay();
    Start();
    PlayDay([&] { shown.push_back(Account()); });
    Quit();

    int kills = 0;
    while (KillAfter(kills + 1)) {
        ++kills;
        CAPTURE(kills);
        Start();
        // The account on disk must equal one seen between two deeds of the undisturbed day; a
        // price paid without its goods would match none.
        CHECK_MESSAGE(std::ranges::count(shown, Account()) > 0, Account());
        Quit();
    }
    // Makes sure that the query did see changes, as a loop that ends at once would prove nothing.
    CHECK(kills >= 4);
}
