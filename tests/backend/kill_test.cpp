#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "backend/backend_fixture.h"

using namespace MyGame;
using namespace MyGame::Backend;

// Earns one gold after another and reports each that was answered. Never comes back.
[[noreturn]] static void EarnUntilKilled(BackendWorld& world, int report)
{
    world.Restart();
    world.LogIn();
    while (true) {
        world.Give(Item::gold, 1);
        if (write(report, "1", 1) != 1) _exit(1);
    }
}

TEST_CASE_FIXTURE(BackendWorld, "fifty killed processes lose nothing that was answered")
{
    Enter();
    int64_t gold = Stock(Item::gold);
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
        gold = now;
    }
}
