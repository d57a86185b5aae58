#include "engine/display/SystemEnd.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <string_view>
#include <utility>

#include "engine/core/Log.h"
#include "engine/display/Sdl.h"

namespace engine::Display {

namespace {

struct XLibrary : LateLibrary {
    XLibrary() : LateLibrary("libX11.so.6") {}
    using Handler = int (*)(void* display);
    Handler (*XSetIOErrorHandler)(Handler) = reinterpret_cast<Handler (*)(Handler)>(Find("XSetIOErrorHandler"));
};

}  // namespace

static std::function<void()> whenLost;

void HearSystemEnd(std::function<void()> lost)
{
    // SDL's handler of SIGTERM only sets a flag, so it may be called from here. `nohup` has SIGHUP ignored.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);

    // A write to a window system that has gone would end the program at once, before it has saved.
    std::signal(SIGPIPE, SIG_IGN);

    whenLost = std::move(lost);
    const char* driver = Sdl().SDL_GetCurrentVideoDriver();
    if (!driver || driver != std::string_view("x11")) return;
    XLibrary().XSetIOErrorHandler([](void*) {
        if (const auto tell = std::exchange(whenLost, nullptr)) Guarded("the end of the window system", tell);
        // Xlib would end the program by `exit`, whose destructors close the window and wait for an answer to that.
        std::fflush(nullptr);
        std::_Exit(EXIT_FAILURE);
        return 0;
    });
}

}  // namespace engine::Display
