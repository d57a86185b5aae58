/*
 * Declares the panel for a single enemy: CallMe fills and opens it, CloseMe closes it, and the
 * private fields are its widgets.
 */
#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Describes an enemy. Opened by LobbyManager.
class EnemyInfoPanel : public engine::Component {
public:
    void CallMe(int _enemyLine);
    void CloseMe();

private:
    engine::Ref<engine::Image> im_head;
    engine::Ref<engine::Text> tx_title, tx_des;
    engine::Ref<engine::Text> tx_hp, tx_defenWL, tx_defenYS;

    static const engine::Class<EnemyInfoPanel> listed;
};

}  // namespace MyGame
