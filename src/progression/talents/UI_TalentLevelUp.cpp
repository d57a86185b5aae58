#include "progression/talents/UI_TalentLevelUp.h"

#include "engine/core/Class.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentLevelUp> UI_TalentLevelUp::listed = Class<UI_TalentLevelUp>("UI_TalentLevelUp");

}  // namespace MyGame
