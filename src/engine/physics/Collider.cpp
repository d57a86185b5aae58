/*
 * Passes a collider's life on to Bodies, which queues it for a slot, retires that slot or ends its
 * last contacts, and lists the fields of boxes and spheres by name.
 */
#include "engine/physics/Collider.h"

#include "engine/core/Class.h"
#include "engine/physics/Bodies.h"

namespace engine {

const Class<BoxCollider> BoxCollider::listed = Class<BoxCollider>("BoxCollider")
                                                   .Field("b_trigger", &BoxCollider::b_trigger)
                                                   .Field("centre", &BoxCollider::centre)
                                                   .Field("size", &BoxCollider::size);
const Class<SphereCollider> SphereCollider::listed = Class<SphereCollider>("SphereCollider")
                                                         .Field("b_trigger", &SphereCollider::b_trigger)
                                                         .Field("centre", &SphereCollider::centre)
                                                         .Field("radius", &SphereCollider::radius);

void Collider::OnSwitchedOn() { Bodies::Add(*this); }
void Collider::OnSwitchedOff() { Bodies::SwitchOff(*this); }
// TakeAway works from the entry that SwitchOff leaves in `gone`, so the switching off has to come
// first.
void Collider::OnDestroyed() { Bodies::TakeAway(*this); }

}  // namespace engine
