#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <typeinfo>

#include "engine/core/Prefetch.h"

namespace engine {

class Thing;
class Object;

// The slot that a thing lives in. Slots are never freed, so every handle can be tested for ever.
struct HandleSlot {
    Thing* thing = nullptr;
    uint32_t generation = 0;  // one more with each thing that lives here
    bool b_present = false;   // from being made until it goes at the end of a frame
};

extern HandleSlot* slots;

// "UI_Mail.im_getOver (Image) was never set". The address tells which listed field or static it is, if any.
[[noreturn]] void RaiseEmpty(const void* handle, const std::type_info& type, bool b_wasSet);
uint32_t SlotOf(const Thing& thing);

// A weak handle to an object or component. It counts nothing and turns empty when the thing goes.
// Using an empty one raises an error, which ends only the running hook or handler.
//
// A component that has gone stays readable through its handles until the next component of its class is made in
// its slot, which can be in the next frame. So a missing `if (ref)` reads old values in a small test and raises in a
// full battle. The memory is never freed: a stale `this` silently is that next component, and no sanitizer sees it.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing)
    {
        if (thing) *this = Ref(*thing);
    }
    Ref(T& thing) : slot(SlotOf(thing)), generation(slots[slot].generation) {}

    template <class U>
    requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : slot(other.slot), generation(other.generation) {}

    explicit operator bool() const { return slots[slot].b_present && slots[slot].generation == generation; }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        const HandleSlot& here = slots[slot];
        if (here.generation != generation || slot == 0) RaiseEmpty(this, typeid(T), slot != 0);
        if constexpr (std::same_as<std::remove_const_t<T>, Object>)
            if (!here.b_present) RaiseEmpty(this, typeid(T), true);
        return static_cast<T&>(*here.thing);
    }

    // For a short look inside one call; null when empty.
    T* Get() const { return *this ? static_cast<T*>(slots[slot].thing) : nullptr; }

    void PrefetchSlot() const { Prefetch(&slots[slot]); }
    void PrefetchThing() const { Prefetch(slots[slot].thing); }

    // A dead handle still equals its copies, so it can be found in a list and removed.
    bool operator==(const Ref&) const = default;

    uint32_t slot = 0;
    uint32_t generation = 0;
};

// Anything that can be destroyed: an object or one of its components.
class Thing {
public:
    virtual ~Thing() = default;
    Thing(const Thing&) = delete;
    Thing& operator=(const Thing&) = delete;

    // Never used again. Who was there first has the lower one; what comes out of a pool is new.
    int Id() const { return int(id); }

    // Destroyed, though the present frame may still be running.
    bool IsCondemned() const { return b_condemned; }

protected:
    Thing() = default;

    uint32_t slot = 0;
    uint32_t id = 0;
    mutable uint32_t copyRound = 0;  // the copy call that last copied this thing
    mutable uint32_t copySlot = 0;   // and where its copy lives
    bool b_condemned = false;

    friend uint32_t SlotOf(const Thing& thing);
    friend struct Lifecycle;
};

inline uint32_t SlotOf(const Thing& thing) { return thing.slot; }

}  // namespace engine
