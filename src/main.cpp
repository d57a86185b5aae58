#include <filesystem>

#include "engine/assets/Resources.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/display/Display.h"

// Opens the game's window and runs it until the player closes it. The packed content lies beside the program.
int main(int, char** arguments)
{
    using namespace engine;
    const auto here = std::filesystem::absolute(arguments[0]).parent_path();
    Resources::SetFolders({(here / "content").string()});
    Resources::SetScenes({"field"});

    if (!Display::Open({.title = "Thirty Waves"})) return 1;
    Scenes::Load(0);
    while (Display::Poll()) World::Frame(Display::WaitForFrame());

    World::Quit();
    Display::Close();
}
