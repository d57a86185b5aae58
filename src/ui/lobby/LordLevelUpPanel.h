#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Celebrates a new level of the player. LobbyManager opens it, and decides what comes afterwards.
class LordLevelUpPanel : public engine::Component {
public:
    void CallMe(int level);
    void CloseMe();  // its rewards fly to where they are counted

private:
    engine::Ref<engine::Button> BG;  // closes it
    engine::Ref<engine::Text> tx_lordLevel;
    engine::Ref<engine::Text> tx_moreTech;
    std::vector<engine::Ref<engine::Image>> newNodes;  // of the row that has opened

    void ShowTechnology(int level) const;  // says nothing of it to who has none yet

    static const engine::Class<LordLevelUpPanel> listed;
};

}  // namespace MyGame
