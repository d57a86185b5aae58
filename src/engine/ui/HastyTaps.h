#pragma once
#include "engine/core/Object.h"

// A deliberate button (one that pays, picks or buys) is deaf for a moment after it has come, moved or been uncovered,
// and for a longer one where somebody has just tapped. No further tap prolongs that, and all other buttons always hear.
namespace engine::HastyTaps {

bool IsHasty(const Ref<Object>& target);  // a finger that comes down now on what handles its click

// ---- called by the pointer
void Look();    // before a finger comes down
void Glance();  // each frame; looks a few times a second
void NoteTap(Vec2 place);
void Clear();

}  // namespace engine::HastyTaps
