#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/display/Quality.h"
#include "engine/drawing/Frame.h"

// The window, or a picture nobody sees. The game runs the same with and without.
namespace engine {
class WorldPainter;
}

namespace engine::Display {

struct Settings {
    std::string title;
    AssetRef<Sprite> icon;  // none: the system's
    int width = 1334;       // a window opens smaller where the screen has less room
    int height = 750;
    bool b_window = true;  // false: draws only when a shot is taken or a camera hook waits for the picture
    std::optional<PictureQuality> quality;  // none: the best that the device keeps up with
    // The same pictures with more draw calls, which a software driver makes in half the time.
    bool b_forSoftware = false;
    std::function<void()> lost;  // called when the window system goes away; the program ends with its return
};

// False, with the reason logged, when there is no screen or no graphics driver.
bool Open(const Settings& settings);
void Close();
bool IsOpen();

// A message box of the system, for when the game cannot draw one. Returns when the player has closed it.
void ShowSystemMessage(const std::string& title, const std::string& text);

// Passes on what happened to the window: touches, keys, pause and focus. False once the player closed it.
bool Poll();

// Waits until the next frame is due at the target frame rate; gives the real seconds since the last one.
double WaitForFrame();

// What a player would see now, a pixel for each canvas unit. The display must be open.
Texture Picture();
// Writes it as a PNG file. False, with the reason logged, when it cannot.
bool Shot(const std::string& path);

// The last drawn frame.
struct Statistics {
    int draws = 0;
    int triangles = 0;
    size_t textureBytes = 0;  // of all textures there are, without those that are drawn into
    size_t uploadedBytes = 0;
};
const Statistics& LastFrame();

// ---- for the engine's own drawing

WorldPainter& World();  // while a display is open
bool DrawsEachFrame();  // has a window, and that is neither hidden nor in the background
void SetInBackground(bool b_inBackground);
bool Update();              // draws and shows a frame; false when the window shows the same already
void Refresh();             // the next one is drawn anyway: the window may have lost it
void Draw();                // one frame
bool DrawWhenReady();       // the same, or false while more textures go up than one frame has time for
AssetRef<Texture> Drawn();  // a copy of what was drawn last; an empty picture of its size without a display
void Show();                // hands the drawn frame to the window, after which it can't be copied any more

}  // namespace engine::Display
