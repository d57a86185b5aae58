#pragma once
#include <cstddef>
#include <vector>

namespace engine {

class Animator;
enum class AnimatorMode { frame, physics };

// Those that are switched on. Only the frame uses this.
struct Animators {
    static void Advance(AnimatorMode mode);

private:
    static std::vector<Animator*> running;
    static void PrefetchAfter(std::size_t index);
    friend class Animator;
};

}  // namespace engine
