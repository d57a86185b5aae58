/*
 * Holds at most one pending scene switch: a request asks the provider for a source and stores it,
 * and the frame loop carries it out later. A switch in the background shares a progress record
 * with its caller, which `Advance` raises and `Perform` completes.
 */
#include "engine/core/Scenes.h"

#include "engine/core/Lifecycle.h"
#include "engine/core/Log.h"
#include "engine/core/SceneSwitch.h"

namespace engine::Scenes {

static std::function<Source(int, std::string_view)> provider;
static Source next;
static std::shared_ptr<Progress> progress;  // of a switch in the background
static std::string activeName;

void SetProvider(std::function<Source(int, std::string_view)> newProvider) { provider = std::move(newProvider); }

const std::string& ActiveName() { return activeName; }

static bool Ask(int index, std::string_view name, bool b_inBackground)
{
    Source source = provider ? provider(index, name) : Source{};
    if (source.name.empty()) {
        LogError("there is no scene " + (name.empty() ? std::to_string(index) : std::string(name)));
        return false;
    }
    // Only a known scene gets here, so a failed request leaves an earlier pending switch in place.
    next = std::move(source);
    progress = b_inBackground ? std::make_shared<Progress>() : nullptr;
    return true;
}

bool Load(int index) { return Ask(index, {}, false); }
bool Load(std::string_view name) { return Ask(-1, name, false); }

std::shared_ptr<const Progress> LoadInBackground(int index) { return Ask(index, {}, true) ? progress : nullptr; }

std::shared_ptr<const Progress> LoadInBackground(std::string_view name)
{
    return Ask(-1, name, true) ? progress : nullptr;
}

}  // namespace engine::Scenes

namespace engine::SceneSwitch {

using namespace Scenes;

void Advance()
{
    // Three calls raise it from 0 to about 0.9, so at most three shares of `ahead` are done before
    // the switch falls due.
    if (!progress || progress->progress >= 0.9f) return;
    progress->progress += 0.3f;
    if (next.ahead.empty()) return;
    Guarded("scene", next.ahead.front());
    next.ahead.erase(next.ahead.begin());
}

void Perform()
{
    if (!next.build || (progress && progress->progress < 0.9f)) return;

    // Both are taken out first: a scene asked for by a destroyed hook or by `build` then stays
    // pending for a later call.
    const Source source = std::exchange(next, {});
    const auto finished = std::exchange(progress, nullptr);
    Lifecycle::DestroyScene();
    activeName = source.name;
    Guarded("scene", source.build);
    if (!finished) return;
    finished->progress = 1;
    finished->b_done = true;
}

void Clear()
{
    next = {};
    progress = nullptr;
}

}  // namespace engine::SceneSwitch
