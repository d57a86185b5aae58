/*
 * Enters an empty component in the engine's class list by name.
 */
#include "progression/roles/UI_HeroStore.h"

#include "engine/core/Class.h"

namespace MyGame {

using namespace engine;

const Class<UI_HeroStore> UI_HeroStore::listed = Class<UI_HeroStore>("UI_HeroStore");

}  // namespace MyGame
