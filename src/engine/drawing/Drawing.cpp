#include "engine/drawing/Drawing.h"

#include "engine/core/Clock.h"
#include "engine/drawing/Effects.h"

namespace engine {

void Drawing::Draw() { Effects::Advance(FrameTime()); }

}  // namespace engine
