#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "backend/backend_fixture.h"
#include "engine/core/World.h"

using namespace MyGame;
using namespace MyGame::Backend;

// Earns a gold and a stone in two calls of one frame, again and again, and reports each that was answered.
// Never comes back.
[[noreturn]] static void EarnUntilKilled(BackendWorld& world, int report)
{
    using namespace engine::BackendClient;
    world.Restart();
    world.LogIn();
    engine::World::Reset();
    Connect(world.backend.get());
    while (true) {
        RunCloudFunction({"UpLoadCoins", {{"rc_coinArr", "['1|1']"}}}, [&](const engine::Json&) {
            if (write(report, "1", 1) != 1) _exit(1);
        });
        RunCloudFunction({"UpLoadCoins", {{"rc_coinArr", "['5|1']"}}});
        engine::World::Frame(1 / 60.0);
    }
}

TEST_CASE_FIXTURE(BackendWorld, "fifty killed processes lose nothing that was answered, and store no frame by half")
{
    Enter();
    int64_t gold = Stock(Item::gold);
    const int64_t moreGold = gold - Stock(Item::breakthroughStone);
    for (int killed = 0; killed < 50; ++killed) {
        backend.reset();  // a database must not be taken into another process
        int ends[2];
        REQUIRE(pipe(ends) == 0);
        const pid_t player = fork();
        REQUIRE(player >= 0);
        if (player == 0) EarnUntilKilled(*this, ends[1]);

        close(ends[1]);
        int64_t answered = 0;
        for (char sign; answered <= killed % 3; ++answered) REQUIRE(read(ends[0], &sign, 1) == 1);
        usleep(useconds_t(killed * 97 % 1000));  // somewhere in the next call
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);

        for (char sign; read(ends[0], &sign, 1) == 1;) ++answered;
        close(ends[0]);

        Restart();
        LogIn();
        const int64_t now = Stock(Item::gold);
        CHECK(now >= gold + answered);
        CHECK(now <= gold + answered + 1);  // the one it was killed in
        CHECK(now - Stock(Item::breakthroughStone) == moreGold);
        gold = now;
    }
}
