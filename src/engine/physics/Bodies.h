#pragma once
#include "engine/physics/BroadPhase.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Shape.h"

// The colliders that are switched on, and who touches whom. Only Physics uses this.
namespace engine {

struct Body {
    Collider* collider = nullptr;  // null: a free slot
    const Object* object = nullptr;
    bool b_gone = false;  // touches nobody any more; those it touched may not know yet
    Shape shape;

    // What the shape was made from.
    uint32_t moveCount = 0;
    Vec3 centre{0}, extent{-1};
    glm::mat3 turn{0};
};

struct BodyGroup {
    std::vector<Body> bodies;    // ends with the last one in use
    std::vector<int> freeSlots;  // a heap: the first one goes next, whatever was here before
    Balls balls;
    int hearers = 0;  // whose components have hooks for contacts

    void Refresh(int slot);  // shape and ball as they are at this moment
    void Retire(int slot);
};

struct Bodies {
    // Two solids never meet, so they are kept apart from the triggers.
    static BodyGroup triggers, solids;

    static void Add(Collider& collider);
    static void SwitchOff(Collider& collider);  // those it touched hear of it in the next step
    static void TakeAway(Collider& collider);   // or now, as it goes

    static void Sort();  // gives each new one its slot among the solids or the triggers
    static void FindContacts();

private:
    static void GiveSlot(Collider& collider);
};

}  // namespace engine
