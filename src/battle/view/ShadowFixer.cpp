/*
 * Registers the component; its only behaviour, OnLate, is in the header.
 */
#include "battle/view/ShadowFixer.h"

#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<ShadowFixer> ShadowFixer::listed = engine::Class<ShadowFixer>("ShadowFixer");

}  // namespace MyGame
