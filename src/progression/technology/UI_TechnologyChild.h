#pragma once
#include <array>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "progression/technology/UI_TechnologyBall.h"
#include "rules/Technology.h"

namespace MyGame {

// A row of the technology track: three nodes, which one level of the player opens.
class UI_TechnologyChild : public engine::Component {
public:
    std::vector<int> needCounts;  // the price of each node

    void SetMe(int line);
    void SelectMe();
    void ActiveMe();  // node UI_Technology::_select_i; nothing unless it is the available one

    bool B_Lock(int i) const;
    bool B_Active(int i) const;
    int NeedItem(int i) const;
    static bool B_IntType(int type) { return type == 0 || type == 2; }  // the others are shares

    static Rules::TechnologyNode Reached();  // the last node that the player has activated

private:
    std::vector<engine::Ref<UI_TechnologyBall>> btn_ball;
    engine::Ref<engine::Text> tx_needLordLevel;
    engine::Ref<engine::Object> obj_lock;
    int _dataLine = 0;
    std::array<UI_TechnologyBall::State, 3> states{};

    void ActiveCheck(int i);
    void AddToServerDic(int i) const;

    static const engine::Class<UI_TechnologyChild> listed;
};

}  // namespace MyGame
