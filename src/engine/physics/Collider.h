#pragma once
#include "engine/core/Component.h"

namespace engine {

// A volume that meets others. It has no weight: everything moves by written positions. When two volumes
// meet or part, at least one of them a trigger, the components on both objects get OnEnter or OnLeave
// with the other's collider. Volumes of one object, or of an object and one below it, never meet.
//
// Every field may change at any time; a changed `b_trigger` counts as switched off and on in the next step.
class Collider : public Component {
public:
    bool b_trigger = false;
    Vec3 centre{0};  // seen from the object; scaled and turned with it

protected:
    Collider() = default;

private:
    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
    void OnDestroyed() override;

    int body = -1;  // its slot among the bodies
    bool b_bodyIsTrigger = false;
    friend struct Bodies;
};

class BoxCollider : public Collider {
public:
    Vec3 size{1};  // the full lengths of its edges

private:
    static const Class<BoxCollider> listed;
};

class SphereCollider : public Collider {
public:
    float radius = 0.5f;  // grows with the object's largest scale

private:
    static const Class<SphereCollider> listed;
};

}  // namespace engine
