#pragma once

namespace engine::Tweens {

void Advance();
void Clear();

}  // namespace engine::Tweens
