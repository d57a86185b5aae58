#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/Technology.h"

namespace MyGame {

// One node of the technology track. A tap on the one that comes next offers to activate it.
class UI_TechnologyBall : public engine::Component {
public:
    void SetMe(Rules::TechnologyNode node);
    void ResetMe();  // locked, activated or next

private:
    friend class UI_TechnologyChild;
    Rules::TechnologyNode me;
    ItemCount price;

    engine::Ref<engine::Slider> slider_active;  // the way to it
    engine::Ref<engine::Object> ball;
    engine::Ref<engine::Image> im_icon;
    engine::Ref<engine::Object> im_light, im_next, mask;  // behind an activated one, around the next, over the others
    engine::Ref<engine::Text> tx_des;
    engine::Ref<engine::Object> need;  // the price
    engine::Ref<engine::Image> im_need;
    engine::Ref<engine::Text> tx_need;

    std::string Des() const;
    bool B_Next() const;
    void ActiveMe();

    static const engine::Class<UI_TechnologyBall> listed;
};

// Three nodes, which one level of the player opens.
class UI_TechnologyChild : public engine::Component {
public:
    void SetMe(int line);
    void ResetMe();

    // For the tooltip of node i.
    bool B_Lock(int i) const { return !B_Active(i) && !btn_ball[i]->B_Next(); }
    bool B_Active(int i) const { return btn_ball[i]->me <= Reached(); }
    int NeedItem(int i) const { return btn_ball[i]->price.item; }
    std::vector<int> needCounts;
    void ActiveMe();  // the node UI_Technology::_select_i

    static Rules::TechnologyNode Reached();  // the last node that the player has activated
    static bool B_CanGoOn();                 // the next one is open, and there is enough to pay for it

private:
    std::vector<engine::Ref<UI_TechnologyBall>> btn_ball;
    engine::Ref<engine::Text> tx_needLordLevel;
    engine::Ref<engine::Object> obj_lock;
    int _dataLine = 0;

    static const engine::Class<UI_TechnologyChild> listed;
};

}  // namespace MyGame
