#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Describes an enemy. Opened by LobbyManager.
class EnemyInfoPanel : public engine::Component {
public:
    static engine::Ref<EnemyInfoPanel> me;  // empty while nobody needs it

    void CallMe(int _enemyLine);
    void CloseMe();

private:
    engine::Ref<engine::Image> im_head;
    engine::Ref<engine::Text> tx_title, tx_des;
    engine::Ref<engine::Text> tx_hp, tx_defenWL, tx_defenYS;

    void OnCreated() override { me = *this; }
    static const engine::Class<EnemyInfoPanel> listed;
};

}  // namespace MyGame
