#pragma once

namespace engine {

enum class AnimatorMode { frame, physics };

namespace Animators {
void Advance(AnimatorMode mode);
}

}  // namespace engine
