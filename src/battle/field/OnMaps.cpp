/*
 * Registers the list of map ids under the name "maps".
 */
#include "battle/field/OnMaps.h"

#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<OnMaps> OnMaps::listed = engine::Class<OnMaps>("OnMaps").Field("maps", &OnMaps::maps);

}  // namespace MyGame
