#pragma once
#include <doctest/doctest.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <string>

// A small screen without a window manager. Windows open on it while this lasts, and `xdotool` is the hand on its mouse.
class Desktop {
public:
    static constexpr int width = 1024, height = 600;
    int server = 0;  // its process

    Desktop()
    {
        const std::string size = std::to_string(width) + "x" + std::to_string(height) + "x24";
        FILE* begun = popen(("Xvfb -displayfd 1 -screen 0 " + size + " 2>/dev/null & echo $!").c_str(), "r");
        int number = 0;
        REQUIRE(fscanf(begun, "%d%d", &server, &number) == 2);
        pclose(begun);
        setenv("DISPLAY", (":" + std::to_string(number)).c_str(), 1);
        setenv("SDL_VIDEODRIVER", "x11", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        setenv("DBUS_SESSION_BUS_ADDRESS", "disabled:", 1);  // or one would be started
    }
    ~Desktop()
    {
        kill(server, SIGKILL);
        unsetenv("SDL_VIDEODRIVER");  // other cases draw without a window
    }
    Desktop(const Desktop&) = delete;

    // Commands of xdotool, which begin with the window.
    static void Use(const std::string& commands)
    {
        const std::string find = "xdotool search --sync --name '^game$' ";
        REQUIRE(std::system((find + commands).c_str()) == 0);
    }
};
