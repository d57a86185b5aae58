/*
 * Gives each test a LocalBackend of its own, with small tables, an empty folder and a clock that
 * moves only when told. The constructor clears the folder, sets the time and calls Restart, which
 * makes the backend and hands it the tables. Ask turns a call that answers through handlers into
 * one that waits and returns; LogIn and Run build on it, and Enter, Stock, Role, Give and Battle
 * build on those two. A login has to come before the cloud functions.
 */
#pragma once
#include <doctest/doctest.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "backend/LocalBackend.h"
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Numbers.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "data/Tasks.h"
#include "data/Weapons.h"
#include "engine/text/Times.h"
#include "server_data.h"
#include "testing.h"

// A small game world behind a real backend: tables of a few rows, a folder of its own and a settable clock.
namespace MyGame::Backend {

inline Tables SmallTables()
{
    Tables tables;
    std::vector<TankDataClass> roles(50);  // server.json names those of the real table
    for (size_t key = 0; key < roles.size(); ++key) {
        roles[key].expBase = "100|200|300|400|500";
        roles[key].expGrowing = "10|20|30|40|50";
        roles[key].weaponLine = int(key) % 2;
        roles[key].quality = Quality(key % 3);
        roles[key].iAmSummon = key == 7;
    }
    tables.dataTankM = TableRef<TankDataClass>(roles);
    tables.dataMyM = TableRef<MyDataClass>(std::vector<MyDataClass>{{}, {}, {"level cap", 50}});
    tables.dataItemM = TableRef<ItemDataClass>(std::vector<ItemDataClass>(58));

    std::vector<TalentDataClass> talents(10);  // two of each grade
    for (size_t line = 0; line < talents.size(); ++line) talents[line].quality = Quality(line / 2);
    tables.dataTalent = TableRef<TalentDataClass>(talents);

    std::vector<TechnologyDataClass> technology(3);
    for (auto& row : technology) row = {"", "0|0|0", "1|1|1", "1|1|5", "500|800|2"};
    tables.dataTechnologyM = TableRef<TechnologyDataClass>(technology);

    std::vector<LevelDataClass> levels(5);
    for (auto& level : levels) {
        level.item1 = "1|100";
        level.item2 = "20|50|888";
    }
    tables.dataLevelXunHuan = TableRef<LevelDataClass>(levels);

    std::vector<LevelStageRewardDataClass> steps(5);
    for (size_t line = 0; line < steps.size(); ++line)
        steps[line] = {"", "", int(line), "1|40000", "1|500", "20|10", "50|2"};
    tables.dataXunHuanLayerReward = TableRef<LevelStageRewardDataClass>(steps);
    tables.dataPassReward = TableRef<LevelStageRewardDataClass>(steps);
    tables.dataLevelStageRewardM = TableRef<LevelStageRewardDataClass>(steps);
    tables.dataTaskDailyListReward = TableRef<LevelStageRewardDataClass>(steps);

    std::vector<TaskDataClass> tasks(3);
    for (auto& task : tasks) task._needCoun = 2;
    // One set of rows serves all four lists, so a change to it reaches the tests of each.
    tables.dataTaskMainM = tables.dataTaskBranchM = tables.dataTaskDailyM = tables.dataTaskWeekM =
        TableRef<TaskDataClass>(tasks);

    std::vector<MyDataClass> summonLevels(10, {"", 100, "0.1|0.3|0.6"});
    tables.dataGachaRole = TableRef<MyDataClass>(summonLevels);
    tables.dataRankReward_Season = TableRef<MyDataClass>(
        std::vector<MyDataClass>{{"1", 0, "20|600", "50|10"}, {"2", 0, "20|400", "0"}, {"3-10", 0, "20|50", "0"}});

    const auto line = [](StoreItemType type, int what, int count, int priceItem, int price, int limit = 0) {
        StoreItemDataClass row;
        row.type = type;
        row._line = what;
        row._count = count;
        row._needItem = priceItem;
        row._needCount = price;
        row._buyLimit = limit;
        return row;
    };
    using enum StoreItemType;
    // Eight equal rows, of which the next two lines replace the second and third, so that each of
    // the three types is on offer.
    std::vector<StoreItemDataClass> random(8, line(item, Item::breakthroughStone, 5, Item::gold, 500));
    random[1] = line(role, 0, 3, Item::gold, 500);
    random[2] = line(talent, 1, 1, Item::gold, 500);
    tables.dataStoreM = TableRef<StoreItemDataClass>(random);
    tables.dataStoreDiamondM = TableRef<StoreItemDataClass>(std::vector<StoreItemDataClass>{
        line(item, Item::stamina, 30, Item::diamonds, 60), line(item, Item::gold, 500, Item::diamonds, 30),
        line(item, Item::gold, 5000, Item::diamonds, 250, 5), line(item, Item::gold, 2000, Item::diamonds, 120)});
    tables.dataStoreMoneyM = TableRef<StoreItemDataClass>(std::vector<StoreItemDataClass>{
        line(item, Item::diamonds, 60, Item::realMoney, 8), line(item, Item::diamonds, 300, Item::realMoney, 38)});
    tables.dataStoreTalentChipM = tables.dataStoreSeasonM =
        TableRef<StoreItemDataClass>(std::vector<StoreItemDataClass>(2));

    std::vector<WeaponDataClass> weapons(2);
    for (auto& weapon : weapons) weapon.entrys = "0";
    tables.dataWeaponM = TableRef<WeaponDataClass>(weapons);
    std::vector<WeaponEntryDataClass> entries(1);
    entries[0].type = WeaponEntry::critP;
    entries[0].quality3_area = entries[0].quality4_area = "0.05|0.12";
    tables.dataEntry = TableRef<WeaponEntryDataClass>(entries);
    return tables;
}

struct BackendWorld {
    const std::filesystem::path folder = FreshFolder("backend_test");
    std::string serverData = ServerDataText();
    std::unique_ptr<LocalBackend> backend;

    BackendWorld()
    {
        std::filesystem::remove_all(folder);
        // Set before the backend is made, so that it never sees the real date.
        SetTime("2030/01/07 08:00:00");  // a Monday
        Restart();
    }
    ~BackendWorld()
    {
        // The backend has to let go of its files before the folder is removed.
        backend.reset();
        std::filesystem::remove_all(folder);
        engine::UseDeviceClock();
    }

    void Restart()
    {
        // Without this, the assignment below would build the new backend while the old one still
        // had the same folder open.
        backend.reset();
        backend = std::make_unique<LocalBackend>(LocalBackend::Settings{folder, serverData, 7});
        backend->UseTables(SmallTables());
    }

    static void SetTime(std::string_view text)
    {
        engine::DateTime time;
        engine::ReadTime(text, time);
        engine::SetWallClock(time);
    }
    // Does not sleep; it only moves the clock. Waiting a day from 08:00 on the 7th gives 08:00 on
    // the 8th at once.
    static void Wait(Time seconds) { engine::SetWallClock(engine::UtcNow() + seconds * engine::DateTime::second); }

    // A call with its answer: the result, or what went wrong. Passwords take their time.
    template <class Result>
    struct Reply {
        // Set on success, with an empty error. After a failure it is empty and error holds the
        // message.
        std::optional<Result> result;
        std::string error;
    };
    template <class Result, class Send>
    static Reply<Result> Ask(const Send& send)
    {
        // Owned by the caller and both handlers together, so an answer that comes after the wait
        // has been given up still has somewhere to go.
        struct Shared {
            std::mutex mutex;
            std::condition_variable ended;
            std::optional<Reply<Result>> reply;
            void End(Reply<Result> given)
            {
                const std::scoped_lock lock(mutex);
                reply = std::move(given);
                ended.notify_all();
            }
        };
        const auto shared = std::make_shared<Shared>();
        send(engine::BackendAnswer<Result>{[shared](Result result) {
                                               shared->End({std::move(result), ""});
                                           },
                                           [shared](engine::BackendError error) {
                                               shared->End({{}, error.message});
                                           }});
        std::unique_lock lock(shared->mutex);
        // The condition is looked at before waiting, so an answer given during send itself is not
        // missed, and waking without an answer does not end the wait. After 20 seconds the test
        // fails instead of hanging.
        REQUIRE(shared->ended.wait_for(lock, std::chrono::seconds(20), [&] { return shared->reply.has_value(); }));
        return *shared->reply;
    }

    engine::LoginResult LogIn(std::string device = "device")
    {
        const auto reply =
            Ask<engine::LoginResult>([&](auto answer) { backend->LoginWithCustomId(device, true, answer); });
        REQUIRE(reply.result);
        return *reply.result;
    }

    engine::Json Run(std::string function, engine::Json parameters = engine::Json::object())
    {
        const auto reply = Ask<engine::Json>([&](auto answer) {
            backend->RunCloudFunction({function, parameters, true}, answer);
        });
        // Printed only if a check fails, to tell which function it was.
        INFO(function, ": ", reply.error);
        REQUIRE(reply.result);
        return *reply.result;
    }

    // As the client enters the lobby.
    void Enter(std::string device = "device")
    {
        // The login comes first because the functions work on the logged-in account. After the
        // last step, saveNow, a later login no longer reports the account as newly created.
        LogIn(device);
        Run("LoadHaveRole");
        Run("GetUserItems");
        Run("GetLevelOpenData");
        Run("GetSetTime", {{"rc_getSetTimeData", "saveNow"}});
    }

    int64_t Stock(int item)
    {
        // The list arrives as JSON text inside the JSON answer, so it is parsed a second time. An
        // item that is not listed counts as 0.
        const engine::Json items = *engine::ReadJson(engine::StrictText(Run("GetUserItems")[0]));
        for (const engine::Json& entry : items)
            if (entry["item"] == item) return entry["count"];
        return 0;
    }
    engine::Json Role(int key)
    {
        const engine::Json roles = *engine::ReadJson(engine::StrictText(Run("LoadHaveRole")[1]));
        // Roles are keyed by their number as text. One that the account does not have gives null.
        return roles.value(std::to_string(key), engine::Json());
    }
    void Give(int item, int count)
    {
        // Give(20, 7) sends ['20|7'], the item before the count.
        Run("UpLoadCoins", {{"rc_coinArr", "['" + std::to_string(item) + "|" + std::to_string(count) + "']"}});
    }
    engine::Json Battle(int layer, int waves, bool b_ad = false)
    {
        // Layers are numbered from 40000: Battle(1, 31) sends "1|40001" and "31" waves.
        return Run("SaveLevelXunHuan", {{"rc_saveLevel", "1|" + std::to_string(40000 + layer)},
                                        {"rc_lookAD", b_ad},
                                        {"rc_waveOver", std::to_string(waves)}});
    }
};

}  // namespace MyGame::Backend
