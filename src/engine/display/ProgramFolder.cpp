#include <SDL_filesystem.h>

#include <filesystem>
#include <memory>

#include "engine/core/Log.h"
#include "engine/services/Device.h"

// Here because this folder alone knows the window library, which has the answer for every system.
std::string engine::Device::ProgramFolder()
{
    const std::unique_ptr<char, void (*)(void*)> path(SDL_GetBasePath(), SDL_free);
    if (!path) throw Error("the program's folder cannot be found");
    return std::filesystem::path(path.get()).parent_path().string();
}
