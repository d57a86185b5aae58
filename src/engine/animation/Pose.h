#pragma once
#include "engine/animation/Clip.h"

namespace engine {

// What an animation has taken hold of, and how that was before: at rest.
class Pose {
public:
    // Takes hold of what the clip moves. What only the clip before has moved goes back to rest.
    void Begin(Object& root, const Clip* clip);  // null: moves nothing
    void Write(float time);

    // The three links from here to what Write() touches.
    void PrefetchHolds() const { Prefetch(held.data(), held.size() * sizeof(Held)); }
    void PrefetchSlots() const
    {
        for (const Held& hold : held) hold.part.PrefetchSlot();
    }
    void PrefetchParts() const
    {
        for (const Held& hold : held) hold.part.PrefetchThing();
    }

private:
    struct Held {
        const Track* track = nullptr;
        Track::Kind value = Track::move;  // what is written: a position for `move` and for `position`
        Ref<Object> part;
        Ref<Component> owner;  // of the field that a colour or a number is written to
        void* field = nullptr;
        Vec4 rest{0};

        bool IsSameAs(const Held& other) const;
        Vec4 Read() const;
        void Write(Vec4 now) const;
        Vec4 Goal(Vec4 key) const;  // what the key asks for, seen from the rest
    };
    std::vector<Held> held;

    static Held TakeHold(Object& root, const Track& track);
};

}  // namespace engine
