#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Button;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

class ui_ShowGetTalentChild;

// Shows what came out of a talent box: cards that the player breaks open, one by one or all at once.
//
//     UI_ShowGetTalent::me->CallShowMe(5);          // the box is on its way
//     UI_ShowGetTalent::me->ShowGetOver(answer);    // here it is; or BtnCloseSet() when none came
class UI_ShowGetTalent : public engine::Component {
public:
    static engine::Ref<UI_ShowGetTalent> me;
    bool iAmOpen = false;

    void CallShowMe(int count);                             // 1, 3 or 5 closed cards
    void ShowGetOver(const std::vector<int>& talentLines);  // grants the talents; their cards can be opened now
    void BtnOpenAll();
    void BtnCloseSet();

private:
    void OnCreated() override;

    static const engine::Class<UI_ShowGetTalent> listed;
};

}  // namespace MyGame
