#pragma once

namespace engine::Physics {

void FindContacts();     // leaves, then enters, at the positions of this moment
void LeaveCondemned();  // who is about to go leaves everything it touches

}  // namespace engine::Physics
