#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"

// Scene switches. The old scene goes, with its destroyed hooks, before the new one's first created hook;
// only objects marked with `KeepOverScenes` stay.
namespace engine::Scenes {

// At the end of this frame; the caller's code goes on. False when there is no such scene.
bool Load(int index);
bool Load(std::string_view name);

// The progress of a switch in the background: 0 to 0.9, then done, with the new created hooks run.
struct Progress {
    float progress = 0;
    bool b_done = false;
};
std::shared_ptr<const Progress> LoadInBackground(int index);  // none for a scene that cannot be loaded
std::shared_ptr<const Progress> LoadInBackground(std::string_view name);

const std::string& ActiveName();

// Where scenes come from. `build` makes the scene's objects with `World` empty of the old one.
struct Source {
    std::string name;
    std::function<void()> build;
    // Shares of its work that a switch in the background does earlier, one a frame. `build` works without them, too.
    std::vector<std::function<void()>> ahead;
};
void SetProvider(std::function<Source(int index, std::string_view name)> provider);  // an empty name: unknown

}  // namespace engine::Scenes
