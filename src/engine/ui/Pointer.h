#pragma once
#include "engine/core/Object.h"

namespace engine {
constexpr float fingerSize = 76;  // canvas units: no button is smaller than this for a touch
}

// Where fingers meet the UI.
namespace engine::Pointer {

bool IsOverUI();  // something of the layer UI lies under the first finger

// The graphic that a touch at this position would meet, none over the field.
Ref<Object> TopAt(Vec2 screenPoint);

// Whether what lies there would hear a tap by now, see HastyTaps.h.
bool Answers(Vec2 screenPoint);

// ---- called by the frame
void Dispatch();
void Clear();

}  // namespace engine::Pointer
