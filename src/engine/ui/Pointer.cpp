#include "engine/ui/Pointer.h"

namespace engine::Pointer {

void Dispatch() {}
void Clear() {}

}  // namespace engine::Pointer
