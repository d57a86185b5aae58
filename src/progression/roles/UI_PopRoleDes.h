/*
 * Declares the popup that CallMe fills for one line of the role table; the widgets are private, so
 * a caller can open it and close it but not change its parts.
 */
#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Describes a role. Opened by LobbyManager.
class UI_PopRoleDes : public engine::Component {
public:
    void CallMe(int _tankLine);
    void CloseMe();

private:
    engine::Ref<engine::Image> im_head, im_quality, im_qualityMark;
    engine::Ref<engine::Text> tx_roleName, att_qualityName, tx_des, tx_skillDes;
    engine::Ref<engine::Text> mark_tx_atkMode, mark_tx_dingwei;
    engine::Ref<engine::Image> mark_im_dingwei;

    static const engine::Class<UI_PopRoleDes> listed;
};

}  // namespace MyGame
