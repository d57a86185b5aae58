#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Pauses the game to tell that a role joins the team. Made by UIManager::CallOnceUI("MP_TipAddNewRole").
class TipAddNewRole : public engine::Component {
public:
    void ShowMe(int _tankLine);  // it can be closed two game seconds later

private:
    engine::Ref<engine::Object> obj_role0, obj_role26;  // the first role's picture, and that of any other
    engine::Ref<engine::Text> tx_name, tx_des;
    engine::Ref<engine::Button> btn_close;
    int arming = 0;  // the delayed call

    void CloseMe();

    static const engine::Class<TipAddNewRole> listed;
};

}  // namespace MyGame
