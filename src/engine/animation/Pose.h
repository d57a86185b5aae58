#pragma once
#include "engine/animation/Clip.h"

namespace engine {

// What an animation has taken hold of, and how that was before: at rest.
class Pose {
public:
    // Takes hold of what the clip moves. What only the clip before has moved goes back to rest.
    void Begin(Object& root, const Clip* clip);  // null: moves nothing
    void Write(float time);

    // The two links from here to what Write() touches.
    void PrefetchHolds() const { Prefetch(held.data(), held.size() * sizeof(Held)); }
    void PrefetchParts() const
    {
        for (const Held& hold : held) Prefetch(hold.target);
    }

private:
    struct Held {
        const Track* track = nullptr;
        void* target = nullptr;  // an object, or the field that a colour or a number is written to
        Ref<Thing> owner;        // that object, or the component with the field; none: there is no such part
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
