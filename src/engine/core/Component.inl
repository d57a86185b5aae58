#pragma once
#include <concepts>
#include <new>

namespace engine {

struct Hooks {
    bool b_step, b_frame, b_late;
};
ClassInfo& MakeInfo(size_t size, Component* (*make)(void* memory), Hooks hooks);

// Whether a class does not override a hook, so that the frame need not call it. A private override makes
// `&T::Hook` ill-formed here, which gives the right answer too: false.
#define LEAVES_ALONE(Hook) \
    requires { requires std::same_as<decltype(&T::Hook), void (Component::*)()>; }
template <class T>
concept LeavesStep = LEAVES_ALONE(OnStep);
template <class T>
concept LeavesFrame = LEAVES_ALONE(OnFrame);
template <class T>
concept LeavesLate = LEAVES_ALONE(OnLate);
#undef LEAVES_ALONE

template <class T>
ClassInfo& InfoOf()
{
    static ClassInfo& info = MakeInfo(sizeof(T), [](void* memory) -> Component* { return new (memory) T; },
                                      {!LeavesStep<T>, !LeavesFrame<T>, !LeavesLate<T>});
    return info;
}

}  // namespace engine
