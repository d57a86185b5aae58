#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <type_traits>

namespace engine {

class Thing;
class Object;

// The place a thing lives in. Places are never given back, so every handle can be tested for ever.
struct Place {
    Thing* thing = nullptr;
    uint32_t generation = 0;  // one more with each thing that lives here
    bool b_present = false;   // from being made until it goes at the end of a frame
};

extern Place* places;

[[noreturn]] void RaiseNone();  // "used a thing that is not there"
uint32_t PlaceOf(const Thing& thing);

// A weak handle to an object or component. It counts nothing and turns empty when the thing goes.
// Using an empty one raises an error, which ends only the running hook or handler. The plain fields
// of a component stay readable for a while after it has gone.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing)
    {
        if (thing) *this = Ref(*thing);
    }
    Ref(T& thing) : place(PlaceOf(thing)), generation(places[place].generation) {}

    template <class U>
    requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : place(other.place), generation(other.generation) {}

    explicit operator bool() const { return places[place].b_present && places[place].generation == generation; }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        const Place& here = places[place];
        if (here.generation != generation || place == 0) RaiseNone();
        if constexpr (std::same_as<std::remove_const_t<T>, Object>)
            if (!here.b_present) RaiseNone();
        return static_cast<T&>(*here.thing);
    }

    // For a short look inside one call; null when empty.
    T* Get() const { return *this ? static_cast<T*>(places[place].thing) : nullptr; }

    // A dead handle still equals its copies, so it can be found in a list and removed.
    bool operator==(const Ref&) const = default;

    uint32_t place = 0;
    uint32_t generation = 0;
};

// Anything that can be destroyed: an object or one of its components.
class Thing {
public:
    virtual ~Thing() = default;
    Thing(const Thing&) = delete;
    Thing& operator=(const Thing&) = delete;

    int Id() const { return int(id); }  // stays the same and is never used again

    // Destroyed, though the present frame may still be running.
    bool IsCondemned() const { return b_condemned; }

protected:
    Thing() = default;

    uint32_t place = 0;
    uint32_t id = 0;
    bool b_condemned = false;
    mutable uint32_t copyRound = 0;  // the copy call that last copied this thing
    mutable uint32_t copyPlace = 0;  // and where its copy lives

    friend uint32_t PlaceOf(const Thing& thing);
    friend struct Life;
};

inline uint32_t PlaceOf(const Thing& thing) { return thing.place; }

}  // namespace engine
