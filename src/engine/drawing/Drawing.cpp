/*
 * Ends a frame: effects and the warm-up move on first, then the picture is drawn and handed to the
 * hooks of running cameras. With no hooks waiting, the display only updates, and only if it draws
 * each frame.
 */
#include "engine/drawing/Drawing.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/display/Display.h"
#include "engine/display/WarmUp.h"
#include "engine/drawing/ActiveList.h"
#include "engine/drawing/Effects.h"

namespace engine {

static std::vector<CameraHook*> WaitingHooks()
{
    // The calls to OnDrawn go through this copy, so changes to the active list do not disturb
    // them.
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
    WarmUp::Advance();

    const std::vector<CameraHook*> hooks = WaitingHooks();
    const bool b_seen = Display::DrawsEachFrame();
    if (hooks.empty()) {
        if (b_seen) Display::Update();
        return;
    }

    Display::Draw();
    const AssetRef<Texture> drawn = Display::Drawn();
    for (CameraHook* hook : hooks) Guarded(hook, "OnDrawn", [&] { hook->OnDrawn(drawn); });
    if (b_seen) Display::Show();
}

}  // namespace engine
