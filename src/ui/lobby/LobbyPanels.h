#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The parts of the rarely used panels that LobbyManager fills and answers.

struct SetNamePanel : engine::Component {
    engine::Ref<engine::InputField> inputUserName;
    engine::Ref<engine::Button> btn_setOver, btn_close;
    ObjectRef price;

    static const engine::Class<SetNamePanel> listed;
};

struct LordLevelUpPanel : engine::Component {
    engine::Ref<engine::Button> BG;
    engine::Ref<engine::Text> tx_lordLevel;
    engine::Ref<engine::Text> tx_moreTech;
    std::vector<engine::Ref<engine::Image>> newNodes;  // of the row that has opened

    void Show(int level) const;  // says nothing of technology to who has none yet

    static const engine::Class<LordLevelUpPanel> listed;
};

struct EnemyInfoPanel : engine::Component {
    engine::Ref<engine::Button> BG;
    engine::Ref<engine::Image> im_head;
    engine::Ref<engine::Text> tx_title, tx_des;
    engine::Ref<engine::Text> tx_hp, tx_defenWL, tx_defenYS;

    static const engine::Class<EnemyInfoPanel> listed;
};

}  // namespace MyGame
