#pragma once
#include "engine/core/Object.h"

// Tells the taps that were meant for something else. A button marked as deliberate (one that pays, picks or
// buys, turns a page that is told once, or lies below a way back) is deaf for a moment after it has appeared, moved or
// been uncovered; longest to a finger that taps the same place again, and goes on without a pause. One that has been
// there all along hears every tap.
namespace engine::HastyTaps {

// What comes up now interrupts the player: who is busy tapping has to pause before the next deliberate button hears it,
// or to go on for some seconds.
void Interrupt();

bool IsHasty(const Ref<Object>& target, Vec2 place);  // a finger that comes down now on what handles its click

// ---- called by the pointer
void Look();    // before a finger comes down
void Glance();  // each frame; looks a few times a second
void NoteTap(const Ref<Object>& target, Vec2 place, bool b_heard);
void Clear();

}  // namespace engine::HastyTaps
