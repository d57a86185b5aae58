#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

class cSelectRandomUp;

// A row of heads, one for each role of the team: its battle level and its part of the damage. A tap buys a
// level for two summons.
class cRoleLevelBox : public engine::Component {
public:
    void InitMe();     // a battle begins
    void RefreshMe();  // shows the present levels
    void BtnSelecMe(int _chKey);

private:
    std::vector<engine::Ref<engine::Object>> heads;
    std::vector<int> lines;  // the role of each head
    engine::Ref<MyGame::cSelectRandomUp> cSelectRandomUp;

    static bool B_CanLevelUp(int _chKey);
    void OnFrame() override;
    void UpdateDamageRank();

    static const engine::Class<cRoleLevelBox> listed;
};

}  // namespace MyGame
