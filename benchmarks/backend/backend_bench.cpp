/*
 * Benchmarks the local backend without the rest of the game. BigTables makes up the game's tables,
 * and GrownAccount uses them to play up an account through the same cloud functions that are timed
 * later. The account lives in a temporary folder that goes with it. Setup happens before the timed
 * loops, and an error from the backend becomes an exception.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <fstream>
#include <sstream>

#include "backend/LocalBackend.h"
#include "backend/Storage.h"
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Numbers.h"
#include "data/Roles.h"
#include "data/Talents.h"

using namespace MyGame;
using namespace MyGame::Backend;

namespace {

// clearedLayers sets the rows of the level table, the number of layers saved and the spread of the
// other players' progress, so these change together.
constexpr int ownedRoles = 60, ownedTalents = 40, clearedLayers = 60;

Tables BigTables()
{
    Tables tables;
    std::vector<TankDataClass> roles(ownedRoles);
    for (TankDataClass& role : roles) {
        role.expBase = "100|200|300|400|500";
        role.expGrowing = "10|20|30|40|50";
    }
    tables.dataTankM = TableRef<TankDataClass>(roles);
    // The two empty rows put the level cap at index 2.
    tables.dataMyM = TableRef<MyDataClass>(std::vector<MyDataClass>{{}, {}, {"level cap", 50}});
    tables.dataItemM = TableRef<ItemDataClass>(std::vector<ItemDataClass>(58));
    tables.dataTalent = TableRef<TalentDataClass>(std::vector<TalentDataClass>(ownedTalents));
    tables.dataLevelXunHuan = TableRef<LevelDataClass>(std::vector<LevelDataClass>(clearedLayers));
    tables.dataGachaRole = TableRef<MyDataClass>(std::vector<MyDataClass>(10, {"", 100, "0.1|0.3|0.6"}));
    tables.dataStoreM = tables.dataStoreDiamondM = tables.dataStoreMoneyM =
        TableRef<StoreItemDataClass>(std::vector<StoreItemDataClass>(12));
    return tables;
}

// A backend in a folder of its own, with a player who has been there for months.
class GrownAccount {
public:
    GrownAccount()
    {
        std::stringstream serverData;
        // The path is relative, so the benchmark has to start in the folder that holds assets.
        serverData << std::ifstream("assets/server/server.json").rdbuf();
        backend = std::make_unique<LocalBackend>(LocalBackend::Settings{folder, serverData.str(), 1});
        // The tables come before the login and the calls below, which play against them.
        backend->UseTables(BigTables());

        LogIn();
        Run("LoadHaveRole");
        for (int summon = 0; summon < 40; ++summon) Run("GaChaRole", {{"rc_type", "2"}});
        Run("UpLoadCoins", {{"rc_coinArr", "['36|1000']"}});
        for (int draw = 0; draw < 60; ++draw) Run("BuyTalentBox", {{"rc_typeID", "box"}, {"rc_count", "5"}});
        // Saves layers 40000 to 40059 in rising order.
        for (int layer = 0; layer < clearedLayers; ++layer)
            Run("SaveLevelXunHuan",
                {{"rc_saveLevel", "1|" + std::to_string(40000 + layer)}, {"rc_lookAD", false}, {"rc_waveOver", "31"}});
        Run("SaveSpecialModeTeam", {{"rc_teamArray", "['0=0','0=1','0=2','0=3','0=4','0=5']"}, {"rc_type", "season"}});
    }
    ~GrownAccount()
    {
        // The backend goes first, so that its files are not removed while it still uses them.
        backend.reset();
        std::filesystem::remove_all(folder);
    }

    // Others with the same team, each as far as some stage.
    void AddPlayers(int count)
    {
        // Opens the backend's own database a second time and writes to it directly, as playing up
        // thousands of accounts by calls would take far longer. The first file that ends in .db is
        // taken, and the loop ends with it.
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() != ".db") continue;
            Storage storage(file);
            // All players are saved within one change and committed together, not one by one.
            auto change = storage.Begin();
            // The id is the one that LogIn uses, so the grown account has to exist by now.
            const Account grown = storage.Load(storage.FindLogin(LoginKind::device, "device")->account);
            for (int i = 0; i < count; ++i) {
                Account other = grown;
                other.id = "player" + std::to_string(i);
                // Keeps the first i % 60 + 1 levels: player 0 keeps 1, player 59 all 60, player
                // 125 keeps 6. The grown account needs at least 60 levels, or the iterator would
                // pass the end.
                other.levels.erase(std::next(other.levels.begin(), i % clearedLayers + 1), other.levels.end());
                storage.Save(other);
            }
            return change.Commit();
        }
        // Reached only when no file matched; the return above leaves after the first.
        throw std::runtime_error("there is no file of accounts");
    }

    void LogIn()
    {
        // The answer is dropped: the benchmarks care for the time, and only an error matters.
        backend->LoginWithCustomId("device", true, {[](const engine::LoginResult&) {}, Fail});
    }
    void Run(const char* function, engine::Json parameters = engine::Json::object())
    {
        backend->RunCloudFunction({function, std::move(parameters)}, {[](const engine::Json&) {}, Fail});
    }

private:
    static void Fail(const engine::BackendError& error) { throw std::runtime_error(error.message); }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("backend_bench_" + std::to_string(getpid()));
    std::unique_ptr<LocalBackend> backend;
};

}  // namespace

// Calls a second that change something, each on disk before its answer.
static void cloud_call(benchmark::State& state)
{
    GrownAccount player;
    for (auto _ : state) player.Run("UpLoadCoins", {{"rc_coinArr", "['1|5']"}});
    state.SetLabel("calls/s");
    // kIsRate divides by the elapsed time: 500 calls in 2 seconds give 250.
    state.counters["value"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
// Real time, because processor time would leave out the waiting for the disk.
BENCHMARK(cloud_call)->UseRealTime();

// All answers between the login and the open lobby.
static void login_grown_account(benchmark::State& state)
{
    GrownAccount player;
    // Logs in to the same account again each time and asks 16 functions one after another, so
    // their times add up.
    for (auto _ : state) {
        player.LogIn();
        for (const char* function : {"SetLocalDeviceID", "GetPost", "GetExchangeRate", "LoadHaveRole", "GetUserItems",
                                     "GetDay", "GetLevelOpenData", "GetStoreData", "GetTaskData",
                                     "GetNormalModeTeamData", "GetSetTime", "EnemyRandomBox_GetData", "GetRankData"})
            player.Run(function);
        for (const char* board : {"Rank_BossFight", "Rank_Season", "Rank_SmallGame"})
            player.Run("GetBackendRankData", {{"rc_rankName", board}});
    }
}
BENCHMARK(login_grown_account)->Unit(benchmark::kMillisecond)->UseRealTime();

// Both boards, as the lobby asks for them.
static void board_of_10k(benchmark::State& state)
{
    GrownAccount player;
    player.AddPlayers(10'000);
    for (auto _ : state) {
        player.Run("GetRankData");
        player.Run("GetBackendRankData", {{"rc_rankName", "Rank_Season"}});
    }
}
// With a fixed count the library need not call this function repeatedly to find one, which would
// build the 10,000 players anew each time.
BENCHMARK(board_of_10k)->Unit(benchmark::kMillisecond)->Iterations(10);
