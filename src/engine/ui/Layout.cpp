#include "engine/ui/Layout.h"

namespace engine::Layout {

void Arrange() {}

}  // namespace engine::Layout
