#pragma once

namespace engine::Layout {

void Arrange();

}  // namespace engine::Layout
