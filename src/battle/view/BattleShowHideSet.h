#pragma once
#include <vector>
#include "engine/core/Component.h"

namespace MyGame {

// Shows what belongs to the mode that is played and hides the rest, once, when it starts.
class BattleShowHideSet : public engine::Component {
private:
    using Objects = std::vector<ObjectRef>;

    Objects shows_qumo, hides_qumo;                           // the loop mode; hidden ones stay active, at scale 0
    Objects shows_chongtu, hides_chongtu, scaleZero_chongtu;  // the clash mode
    // The first five levels of the normal mode.
    Objects shows_1_1, shows_1_2, shows_1_3, shows_1_4, shows_1_5;
    Objects hides_1_1, hides_1_2, hides_1_3, hides_1_4, hides_1_5;

    void OnStarted() override;

    static const engine::Class<BattleShowHideSet> listed;
};

}  // namespace MyGame
