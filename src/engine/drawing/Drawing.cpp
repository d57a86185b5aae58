#include "engine/drawing/Drawing.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/display/Display.h"
#include "engine/drawing/ActiveList.h"
#include "engine/drawing/Effects.h"

namespace engine {

static std::vector<CameraHook*> WaitingHooks()
{
    std::vector<CameraHook*> hooks;
    for (CameraHook* hook : ActiveList<CameraHook>::all) {
        const Ref<Camera> camera = hook->Get<Camera>();
        if (camera && camera->IsRunning() && !hook->IsCondemned()) hooks.push_back(hook);
    }
    return hooks;
}

void Drawing::Draw()
{
    Effects::Advance(FrameTime());

    const std::vector<CameraHook*> hooks = WaitingHooks();
    if (Display::DrawsEachFrame() || !hooks.empty()) Display::Draw();
    if (hooks.empty()) return;

    const AssetRef<Texture> drawn = Display::Drawn();
    for (CameraHook* hook : hooks) Guarded(hook, "OnDrawn", [&] { hook->OnDrawn(drawn); });
}

}  // namespace engine
