/*
 * Fades an overlay out while the pointer is pressed, and back in after the release. OnPointer sets
 * the state and restarts the timer; OnFrame moves the overlay's alpha towards the goal that
 * follows from both.
 */
#include "ui/widgets/UI_LongClickHide.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/ui/Groups.h"

namespace MyGame {

using namespace engine;

const Class<UI_LongClickHide> UI_LongClickHide::listed = Class<UI_LongClickHide>("UI_LongClickHide")
                                                             .Field("target", &UI_LongClickHide::target)
                                                             .Field("holdTime", &UI_LongClickHide::holdTime)
                                                             .Field("fadeSpeed", &UI_LongClickHide::fadeSpeed);

void UI_LongClickHide::OnStarted()
{
    targetCanvas = target->Get<AlphaGroup>();
    if (!targetCanvas) targetCanvas = target->Add<AlphaGroup>();
}

void UI_LongClickHide::OnFrame()
{
    // With a holdTime of 0.2, a hold of 0.1 s gives a goal of 0.5, and from 0.2 s on it stays 0.
    const float targetAlpha = isPointerDown ? std::max(0.f, 1 - pointerDownTimer / holdTime) : 1;
    if (isPointerDown) pointerDownTimer += FrameTime();
    // At a fadeSpeed of 6, a frame of 0.05 s closes 30 % of the gap. The cap at 1 keeps a long
    // frame from overshooting.
    targetCanvas->alpha += (targetAlpha - targetCanvas->alpha) * std::min(FrameTime() * fadeSpeed, 1.f);
}

void UI_LongClickHide::OnSwitchedOff()
{
    isPointerDown = false;
    // Set at once, so that the overlay is not left half faded. The group is missing if this never
    // started.
    if (targetCanvas) targetCanvas->alpha = 1;
}

bool UI_LongClickHide::Handles(PointerEvent::Kind kind) const
{
    return kind == PointerEvent::press || kind == PointerEvent::release;
}

void UI_LongClickHide::OnPointer(const PointerEvent& event)
{
    isPointerDown = event.kind == PointerEvent::press;
    pointerDownTimer = 0;
}

}  // namespace MyGame
