#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Who the selected role is, and its way into the team.
class UI_Left : public engine::Component {
    engine::Ref<engine::Text> tx_des, mark_tx_atkMode;
    engine::Ref<engine::Image> mark_im_dingwei;
    engine::Ref<engine::Text> mark_tx_dingwei;
    engine::Ref<engine::Object> btn_SetToTeam, mark_inTeam;

    void OnStarted() override;
    void CallLeftSet();

    static const engine::Class<UI_Left> listed;
};

}  // namespace MyGame
