#pragma once
#include "engine/drawing/UiList.h"

namespace engine {

class Camera;

// Adds what the canvases of this camera show, from back to front. Null: those without a camera, which lie
// over everything that cameras draw.
void Paint(UiList& list, const Camera* camera);

}  // namespace engine
