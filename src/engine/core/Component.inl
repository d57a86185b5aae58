#pragma once
#include <concepts>
#include <new>

namespace engine {

struct Hooks {
    bool b_step, b_frame, b_late, b_contacts;
};
ClassInfo& MakeInfo(size_t size, Component* (*make)(void* memory), Hooks hooks);

// Whether a class does not override a hook, so that it need not be called. A private override makes
// `&T::Hook` ill-formed here, which gives the right answer too: false.
#define LEAVES_ALONE(Hook) \
    requires { requires std::same_as<decltype(&T::Hook), decltype(&Component::Hook)>; }
template <class T>
concept LeavesStep = LEAVES_ALONE(OnStep);
template <class T>
concept LeavesFrame = LEAVES_ALONE(OnFrame);
template <class T>
concept LeavesLate = LEAVES_ALONE(OnLate);
template <class T>
concept LeavesContacts = LEAVES_ALONE(OnEnter) && LEAVES_ALONE(OnLeave);
#undef LEAVES_ALONE

template <class T>
ClassInfo& InfoOf()
{
    static ClassInfo& info = MakeInfo(sizeof(T), [](void* memory) -> Component* { return new (memory) T; },
                                      {!LeavesStep<T>, !LeavesFrame<T>, !LeavesLate<T>, !LeavesContacts<T>});
    return info;
}

}  // namespace engine
