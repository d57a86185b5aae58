#include "engine/physics/Physics.h"

namespace engine::Physics {

void FindContacts() {}
void LeaveCondemned() {}

}  // namespace engine::Physics
