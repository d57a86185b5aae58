#pragma once

namespace engine::Drawing {

// The end of each frame: effects move on, and what the cameras see and the UI shows is drawn if there is
// a display.
void Draw();

}  // namespace engine::Drawing
