#include "battle/field/BaseKeep.h"

#include "battle/field/SupplyHome.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<BaseKeep> BaseKeep::listed =
    engine::Class<BaseKeep>("BaseKeep").Field("animator", &BaseKeep::animator).Field("harms", &BaseKeep::harms);

void BaseKeep::OnFrame()
{
    const SupplyHome& base = *SupplyHome::me;
    if (base._hp == shownHp) return;
    if (base._hp < shownHp) animator->SetTrigger("Atk");
    shownHp = base._hp;

    const int steps = int((1 - base._hp / base._allhp) * float(harms.size() + 1));
    for (int i = 0; i < int(harms.size()); ++i) harms[i]->SetActive(i < steps);
}

}  // namespace MyGame
