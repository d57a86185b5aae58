#pragma once

namespace engine::Pointer {

void Dispatch();
void Clear();

}  // namespace engine::Pointer
