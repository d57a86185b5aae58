#pragma once
#include <map>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class cSelectRandomUp;

// One role in the box below.
class RoleLevelHead : public engine::Component {
public:
    engine::Ref<engine::Image> roleIcon, roleQuality;
    engine::Ref<engine::Text> tx_nowLevel, tx_damage;
    engine::Ref<engine::Slider> slider_vaule;
    ObjectRef im_canUp;

private:
    static const engine::Class<RoleLevelHead> listed;
};

// A row of heads, one for each role of the team: its battle level and its part of the damage. A tap buys a
// level for two summons.
class cRoleLevelBox : public engine::Component {
public:
    void InitMe();     // a battle begins
    void RefreshMe();  // shows the present team and levels
    void BtnSelecMe(int _chKey);
    static constexpr int levelUpNeedPoint = 2;  // summons

private:
    std::vector<engine::Ref<RoleLevelHead>> heads;
    std::vector<int> dic_head_chKey;                                       // the role of each head
    std::map<int, engine::Ref<RoleLevelHead>> dic_tankLine_headTransform;  // and the other way round
    engine::Ref<MyGame::cSelectRandomUp> cSelectRandomUp;
    float toStay = 0;  // real seconds for which the heads keep their order; a pause does not count

    std::vector<int> RolesOfTeam() const;
    void SetHead(int i, int _chKey);
    void SetNowLevel(int i, int _chKey);
    static bool B_CanLevelUp(int _chKey);
    void OnFrame() override;
    void UpdateDamageRank();

    static const engine::Class<cRoleLevelBox> listed;
};

}  // namespace MyGame
