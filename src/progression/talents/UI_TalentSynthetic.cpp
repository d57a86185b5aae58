/*
 * Registers a component that has no fields, operations or behaviour of its own.
 */
#include "progression/talents/UI_TalentSynthetic.h"

#include "engine/core/Class.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentSynthetic> UI_TalentSynthetic::listed = Class<UI_TalentSynthetic>("UI_TalentSynthetic");

}  // namespace MyGame
