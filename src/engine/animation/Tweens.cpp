/*
 * Gives Advance and Clear empty bodies, so calling either changes nothing.
 */
#include "engine/animation/Tweens.h"

namespace engine::Tweens {

void Advance() {}
void Clear() {}

}  // namespace engine::Tweens
