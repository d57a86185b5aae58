#pragma once
#include <string>

// The window, or a picture nobody sees. The game runs the same with and without.
namespace engine::Display {

struct Settings {
    std::string title;
    int width = 1334;
    int height = 750;
    bool b_window = true;  // false: draws only when a shot is taken or a camera hook waits for the picture
};

// False, with the reason logged, when there is no screen or no graphics driver.
bool Open(const Settings& settings);
void Close();
bool IsOpen();

// Passes on what happened to the window: touches, keys, pause and focus. False once the player closed it.
bool Poll();

// Waits until the next frame is due at the target frame rate; gives the real seconds since the last one.
double WaitForFrame();

// Writes what a player would see now as a PNG file. False, with the reason logged, when it cannot.
bool Shot(const std::string& path);

// The last drawn frame.
struct Statistics {
    int draws = 0;
    int triangles = 0;
    float milliseconds = 0;  // of the processor, without the graphics driver's own work
};
const Statistics& LastFrame();

}  // namespace engine::Display
