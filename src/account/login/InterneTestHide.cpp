/*
 * Registers the component by name together with its list of objects, hideObjs.
 */
#include "account/login/InterneTestHide.h"

#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<InterneTestHide> InterneTestHide::listed =
    engine::Class<InterneTestHide>("InterneTestHide").Field("hideObjs", &InterneTestHide::hideObjs);

}  // namespace MyGame
