// What the player reads when something is wrong with the files on the device, and what is left afterwards.
#include <fstream>

#include "account/player/AccountNotes.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/assets/Bundle.h"
#include "engine/full_disk.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/Database.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/Text.h"
#include "play/played_game.h"

using namespace MyGame;
namespace fs = std::filesystem;

namespace {

constexpr const char* asGuest = "until btn_bigAnonymous\npress btn_bigAnonymous\n";

// Adds to PlayedGame what it takes to end a game, change its files from outside and start another
// on the same folder, in the order Quit, edit, Start.
struct TroubledGame : PlayedGame {
    const fs::path accounts = player / "backend/5741564553.db";

    TroubledGame() { ExpectTrouble("the player is told"); }

    // For an account that has yet to accept: the script waits until btn_accept is there. LogIn is
    // for one that has accepted before.
    void Begin() { Play(std::string(asGuest) + "until btn_accept\npress btn_accept\ngone login\nwait 1"); }
    void LogIn() { Play(std::string(asGuest) + "gone login\nwait 1"); }
    void Quit()
    {
        driver.reset();
        engine::Files::SetFolders(before);
    }
    void Start(const std::string& content = Content(), std::string_view time = "2030-01-07 09:00:00")
    {
        engine::DateTime clock;
        engine::ReadTime(time, clock);
        // The new driver is built before the assignment destroys an old one, so Quit has to come
        // first, or two games would be on the folder at once.
        driver =
            std::make_unique<GameDriver>(Game::Setup{.content = content, .data = player.string(), .seed = 2}, clock);
    }
    std::string Notice()
    {
        Play("until tx_trouble 20");
        return engine::World::Find("tx_trouble")->Get<engine::Text>()->text;
    }

    // The content, but for one bundle that is the test's to change.
    fs::path ContentWithOwn(const std::string& bundle)
    {
        const fs::path content = player / "content";
        fs::remove_all(content);
        fs::create_directories(content);
        // Links spare copying the large rest, but writing through one would change the shared
        // content. Only the bundle copied below may be altered.
        for (const auto& file : fs::directory_iterator(Content()))
            if (file.path().filename() != bundle) fs::create_symlink(file, content / file.path().filename());
        fs::copy(fs::path(Content()) / bundle, content / bundle);
        return content;
    }
};

struct LastWords : engine::Component {
    void OnQuit() override { BackendManager::me->AskOnce("UpLoadCoins", {{"rc_coinArr", "['20|7']"}}); }
};

}  // namespace

TEST_CASE_FIXTURE(TroubledGame, "the folder is private, and what is sent as the game ends arrives")
{
    CHECK(fs::status(player).permissions() == fs::perms::owner_all);
    Begin();
    const int diamonds = SaveManager::me->Stock(Item::diamonds);
    engine::Object::Create("last words").Add<LastWords>();
    Play("restart");
    LogIn();
    CHECK(SaveManager::me->Stock(Item::diamonds) == diamonds + 7);
}

TEST_CASE_FIXTURE(TroubledGame, "a second game on the folder says so in the player's language, and can only be left")
{
    // Has to come before Quit, which points the folders away from this player.
    engine::SaveFile::Save("Language_MyGame", std::string("Vietnam"));
    Quit();
    // The test itself plays the first game by holding the lock, taken after the fixture's own game
    // has gone and kept to the end of the test.
    const engine::FolderLock first(player.string());
    Start();
    CHECK(Notice().starts_with("Trò chơi đang chạy"));
    Play("press btn_trouble");
    CHECK(Game::IsOver());
}

TEST_CASE_FIXTURE(TroubledGame, "a disk that fills up in play is told, and OK leads to the login with nothing lost")
{
    ExpectTrouble("");  // whatever wanted to write
    Begin();
    const int diamonds = SaveManager::me->Stock(Item::diamonds);
    {
        // The disk is full only within this block. The notice and the way back to the login have
        // to work without space; the new login comes after.
        const FullDisk full;
        BackendManager::me->Ask("UpLoadCoins", {{"rc_coinArr", "['20|7']"}}, {});
        CHECK(Notice().starts_with("The game cannot save"));
        Play("press btn_trouble\nuntil btn_bigAnonymous\nwait 1\ngone tx_trouble 0.1");
    }
    LogIn();
    CHECK(SaveManager::me->Stock(Item::diamonds) == diamonds);
}

TEST_CASE_FIXTURE(TroubledGame, "a damaged account is told and kept, and harms no other")
{
    Begin();
    const std::string id = BackendManager::backendID;
    Quit();
    // A lone brace is not valid JSON, so the state of X cannot be read. The comment is a second
    // trace of X that the healthy player may meet.
    engine::Database(accounts).Run("INSERT INTO accounts VALUES('X', 1, '{')");
    engine::Database(accounts).Run("INSERT INTO comments(role, account, text) VALUES(0, 'X', 'strong')");
    Start();
    LogIn();
    Play("ask GetScoreData\nask GetPlayerTeamData rc_playerid=X\nwait 1");
    // The note belongs to progress that is damaged next. The check for layer 0 below shows that
    // the fresh start gains nothing from it.
    AccountNotes::Save("heldWaves", std::string("1|40005|12"));  // the game had ended in a battle

    Quit();
    // There is no WHERE, so the player's own row is hit too. The text breaks off inside a string.
    engine::Database(accounts).Run("UPDATE accounts SET state = '{\"half'");
    Start();
    Play(asGuest);
    CHECK(Notice().starts_with("Your saved progress is damaged"));
    Play("press btn_trouble\nwait 1");
    Play(asGuest);
    Play("until btn_accept\npress btn_accept\ngone login");
    CHECK(BackendManager::backendID == id);
    CHECK(SaveManager::me->GetNextLayer() == 0);
    CHECK(engine::Database(accounts).Run("SELECT state FROM damaged_accounts").at(0).at(0) == "{\"half");
}

TEST_CASE_FIXTURE(TroubledGame, "missing and damaged bundles are told over whatever is on screen")
{
    ExpectTrouble("");  // whatever needed them
    Begin();
    const struct {
        const char* bundle;
        bool b_deleted;
    } cases[] = {{"com_data", true},
                 {"scene_lobby", true},
                 {"scene_lobby", false},
                 {"lobby_lobby_ui", false},
                 {"data_data_loop", true}};
    for (const auto& [bundle, b_deleted] : cases) {
        INFO(std::string(bundle));
        Quit();
        const fs::path content = ContentWithOwn(bundle);
        // What earlier games have taken from it would not be read again.
        if (const auto open = engine::Bundle::FromFile(content / bundle)) open->Close(engine::Bundle::Unload::full);
        std::string bytes = *engine::Files::Read(content / bundle);
        // Flips one bit every 5000 bytes, leaving the first 200 bytes and the last tenth alone.
        // With 12000 bytes the limit is 10800, so bytes 200, 5200 and 10200 change. The size stays
        // the same.
        for (size_t at = 200; at < bytes.size() * 9 / 10; at += 5000) bytes[at] ^= 1;
        b_deleted ? engine::Files::Delete(content / bundle) : engine::Files::Write(content / bundle, bytes);

        Start(content);
        Play("wait 1");
        // The notice may be up before any login, or come only with something that the login loads.
        // Just the second case needs the guest's way in.
        if (!engine::World::Find("tx_trouble")->IsActive()) Play(asGuest);
        CHECK(Notice().starts_with("Game files are missing or damaged"));
        Play("press btn_trouble\nuntil btn_bigAnonymous");
    }
}

TEST_CASE_FIXTURE(TroubledGame, "one changed bit in a bundle is noticed")
{
    Quit();
    const fs::path content = ContentWithOwn("resources");
    std::string bytes = *engine::Files::Read(content / "resources");
    // The quoted key has 12 characters, so offset 15 lies behind it. Flipping the lowest bit, as
    // from '2' to '3', keeps the length, so only a look at the contents can tell.
    bytes.at(bytes.find("\"newAccount\"") + 15) ^= 1;
    engine::Files::Write(content / "resources", bytes);
    CHECK_THROWS_WITH(Start(content), "bundle resources is damaged");
}

TEST_CASE_FIXTURE(TroubledGame, "the folder of a player of the first release loads with everything in it")
{
    Quit();
    fs::remove_all(player);
    fs::create_directories(player / "backend");
    std::optional<engine::Database> file;
    std::ifstream dump("tests/app/first_release_player.sql");
    for (std::string line; std::getline(dump, line);) {
        if (line.starts_with("-- key ")) {
            // SQLite turns the hex digits into bytes through a blob literal: "-- key 4142" would
            // give the two bytes AB.
            const auto bytes = engine::Database(":memory:").Run("SELECT X'" + line.substr(7) + "'");
            engine::Files::Write(player / "device.key", bytes[0][0]);
        } else if (line.starts_with("-- file ")) {
            // Closes the database opened before, so the statements that follow go to this file
            // until the next mark.
            file.emplace(player / line.substr(8));
        } else if (!line.starts_with("--")) {
            file->Run(line);
        }
    }
    file.reset();

    Start();
    Play("until email_id\nexpect email_id = anna@example.org\npress btn_go\ngone login");
    CHECK(BackendManager::backendID == "5BK9DUZKNVWF");

    // The first login went by the remembered email. With the preferences wiped, the player goes in
    // as a guest instead.
    engine::Preferences::DeleteAll();
    Play("restart");
    LogIn();
    SaveManager& save = *SaveManager::me;
    CHECK(save.Stock(Item::gold) == 8840);
    CHECK(save.Stock(Item::diamonds) == 750);
    CHECK(save.haveChList == std::vector{0, 1, 2, 5, 14, 16, 3});
    CHECK(save.GetNextLayer() == 3);
    Quit();

    // Whatever the client has not shown: nothing that the old account held has gone or changed by the login.
    const auto stateIn = [](const std::string& text) {
        // Finds the id, then the first quoted brace after it, and steps over the quote. From 'id',
        // 1, '{"a":1}'); this leaves {"a":1}, so the id must stand before the state in its row.
        const size_t from = text.find("'{", text.find("W6II0XK9W4KN")) + 1;
        return nlohmann::json::parse(text.substr(from, text.find("');", from) - from));
    };
    const nlohmann::json old = stateIn(*engine::Files::Read("tests/app/first_release_player.sql"));
    const nlohmann::json now = nlohmann::json::parse(
        engine::Database(accounts).Run("SELECT state FROM accounts WHERE id = 'W6II0XK9W4KN'")[0][0]);
    for (const char* part :
         {"roles", "talents", "technology", "book", "levels", "teams", "signIn", "summons", "claims"}) {
        // The diff lists the steps from old to new. New fields come as "add" and are welcome; a
        // "remove" or "replace" means that something the player had is gone or different.
        const nlohmann::json changes = nlohmann::json::diff(old[part], now[part]);
        for (const auto& change : changes) CHECK_MESSAGE(change["op"] == "add", part, change.dump());
    }
    CHECK(now["store"]["packLeft"]["once"][0] == old["store"]["packLeft"]["once"][0]);
}
