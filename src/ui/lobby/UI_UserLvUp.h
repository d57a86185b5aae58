#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Shows the player's old and new level.
class UI_UserLvUp : public engine::Component {
public:
    void CallMe(int _newUserLv);
    void BtnCloseSet();

private:
    engine::Ref<engine::Text> tx_oldLevel, tx_newLevel;
    ObjectRef p_getGeniusPoint;  // a talent point comes with the levels 2, 4, 8 ...

    static const engine::Class<UI_UserLvUp> listed;
};

}  // namespace MyGame
