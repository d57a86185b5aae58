// Whole battles, told by what the screen says: they notice what lies between the things that fights_test.cpp tells one
// by one. Any change moves them all, so they are few.
#include <set>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/hud/UI_StatData.h"
#include "battle/picks/cSelectRandomUp.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "data/Items.h"
#include "engine/audio/AudioSource.h"
#include "engine/drive/Reading.h"
#include "kept_list.h"
#include "play/played_game.h"

using namespace engine;
using namespace MyGame;

namespace {

// Plays the battles of one player and writes down in told what the screen said. Fight and BreakOff
// steer the game by scripts, while a hook around each frame notes the picks and sounds that come
// and go between these steps. The hook is static and holds this object, so only one session may
// exist at a time.
class Session {
public:
    std::string told;

    Session(std::string player, uint64_t seed, std::string way)
        : player(std::move(player)), way(std::move(way)), game("2030-01-07 08:00:00", seed)
    {
        // Set once the game is built, so the frames of its start are not listened to. Both readers
        // run after the frame and see what it has changed.
        GameDriver::aroundFrame = [this](const auto& frame) {
            frame();
            ReadPick();
            Listen();
        };
    }
    ~Session() { GameDriver::aroundFrame = {}; }

    void Play(const std::string& script) { game.Play(script); }

    // The next battle begins while a boss of this one still stands.
    void BreakOff(const std::string& name)
    {
        Name(name);
        while (!World::Find("box_bossSlider")->IsActive()) FightFor("5");
        // A pick or banner may have opened in the last seconds and would lie over the pause
        // button.
        GoOnUntilFree();
        Play("press btn_pause\nwait 0.5\npress btn_toLobby\nwait 2\npress beginAnew\nuntil btn_summon");
    }

    // To its result, and back to the lobby. Each sixth wave is told, with the statistics.
    void Fight(const std::string& name)
    {
        Name(name);
        constexpr int everySoMany = 6;
        for (int wave = everySoMany; wave <= EnemyOpen::_waveMax; wave += everySoMany) {
            while (GameManager::b_init && EnemyOpen::me->_waveNow < wave) FightFor("3");
            // Closing what lies open takes playing time, in which the battle can end. So b_init is
            // asked again before anything is told.
            GoOnUntilFree();
            if (!GameManager::b_init) break;
            // Told as wave + 1: the first stop, at _waveNow 6, is called wave 7.
            const std::string moment = "wave " + std::to_string(wave + 1);
            Tell(moment);
            GameManager::gameManager->BtnCallStatDataPannel();
            Play("wait 0.5");
            Tell(moment + ", statistics");
            World::FindFirst<UI_StatData>()->BtnCloseStatDataPannel();
        }
        Play("fight " + way + "\nwait 3");
        Tell("result");
        Tell("sounds", Heard());
        Play("press btn_returnToHome\nuntil btn_goBattle\nwait 5");
        std::vector<std::string> purse;
        for (const auto& [item, count] : SaveManager::me->dic_HaveItems)
            if (count > 0) purse.push_back(SaveManager::me->dataItemM[item].tip + " " + std::to_string(count));
        Tell("purse", purse);
    }

private:
    const std::string player, way;
    std::string battle;
    std::vector<std::string> pick;  // the cards that lie there
    int picks = 0;
    int rounds = 0;                        // the player was asked to go on
    // Kept from one battle to the next, unlike the counts, so a sound that still plays is not
    // counted twice.
    std::set<std::pair<int, int>> starts;  // of sounds: its source, and how often that one has played
    std::map<std::string, int> sounds;
    PlayedGame game;

    void Name(const std::string& name)
    {
        battle = name;
        picks = rounds = 0;
    }

    void FightFor(const std::string& seconds)
    {
        constexpr int farTooMany = 1000;
        // Counts the rounds of all loops since Name, so a battle that hangs fails with its name
        // instead of running on.
        REQUIRE_MESSAGE(++rounds < farTooMany, battle << " never ends");
        Play("fight " + way + " " + seconds);
    }

    // No pick and no banner lies over the battle.
    void GoOnUntilFree()
    {
        while (GameManager::b_init && SaveManager::gamePause) FightFor("0.5");
    }

    // The screen is read anew at each call that passes no lines. The blanks in front of each line
    // let ReadHeadedLines tell lines from moments.
    void Tell(const std::string& moment, const std::vector<std::string>& screen = ReadScreen(false))
    {
        told += player + ", " + battle + ", " + moment + "\n";
        for (const std::string& line : screen) told += "    " + line + "\n";
    }

    void Listen()
    {
        for (const Ref<AudioSource>& source : AudioSource::Playing())
            if (starts.emplace(source->Id(), source->PlayCount()).second) ++sounds[source->Heard()->assetName];
    }

    std::vector<std::string> Heard()
    {
        std::vector<std::string> heard;
        // Empties the counts, so the next battle starts from none.
        for (const auto& [sound, count] : std::exchange(sounds, {}))
            heard.push_back(sound + " " + std::to_string(count));
        return heard;
    }

    void ReadPick()
    {
        const kCreatRandomRoleManager* points = kCreatRandomRoleManager::me ? &*kCreatRandomRoleManager::me : nullptr;
        // Read again in each frame while the pick is open, and told once when it has closed. What
        // is told is thus its last state, with the cards as they lay when one was taken.
        if (points && points->cSelectRandomUp->B_IsOpen())
            pick = ReadScreen(false);
        else if (!pick.empty())
            Tell("pick " + std::to_string(++picks), std::exchange(pick, {}));
    }
};

}  // namespace

TEST_CASE("whole battles go as docs/battles.txt tells" * doctest::skip(__has_feature(address_sanitizer)))
{
    std::string list;
    {
        // In a block of its own: the destructor clears the static hook, which would silence the
        // next session if that one had begun already.
        Session session("New player", 1, "plain");
        session.Play("play tools/tours/steps/guest.drive\nuntil btn_summon");
        session.Fight("first battle");
        list += session.told;
    }
    {
        Session session("Second week", 2, "good");
        session.Play("play tools/tours/steps/grown.drive\npress btn_goBattle\nuntil btn_summon");
        session.Fight("first battle");
        session.Play("press btn_goBattle\nuntil btn_summon");
        // Ends with the next battle already waiting at btn_summon, so the third needs no steps to
        // get there.
        session.BreakOff("second battle");
        session.Fight("third battle");
        list += session.told;
    }
    CompareWithKept(list, "battles.txt", ReadHeadedLines);
}
