#pragma once

namespace engine::Drawing {

void Draw();

}  // namespace engine::Drawing
