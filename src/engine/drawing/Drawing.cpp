#include "engine/drawing/Drawing.h"

namespace engine::Drawing {

void Draw() {}

}  // namespace engine::Drawing
