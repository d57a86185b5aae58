/*
 * Advancing takes either mode and does nothing with it.
 */
#include "engine/animation/Animators.h"

namespace engine {

void Animators::Advance(AnimatorMode) {}

}  // namespace engine
