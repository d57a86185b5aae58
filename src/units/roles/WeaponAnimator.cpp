/*
 * Makes the component's five fields known to the engine by name through one static engine::Class
 * entry; the animator and the effect's point are entered as optional, the rest as plain fields.
 */
#include "units/roles/WeaponAnimator.h"

#include "engine/animation/Controller.h"
#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<WeaponAnimator> WeaponAnimator::listed =
    engine::Class<WeaponAnimator>("WeaponAnimator")
        .Optional("newAnimator", &WeaponAnimator::newAnimator)
        .Field("haveReadyEffect", &WeaponAnimator::haveReadyEffect)
        .Field("weaReadyEffectName", &WeaponAnimator::weaReadyEffectName)
        .Field("efNeedParent", &WeaponAnimator::efNeedParent)
        .Optional("weaEFPoint", &WeaponAnimator::weaEFPoint);

}  // namespace MyGame
