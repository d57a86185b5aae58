#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class ui_ShowGetTalentChild;

// Shows what came out of a talent box: cards that the player breaks open, one by one or all at once.
//
//     UI_ShowGetTalent::me->CallShowMe(5);          // the box has been asked for
//     UI_ShowGetTalent::me->ShowGetOver(talents);   // here it is; BtnCloseSet() when none came
class UI_ShowGetTalent : public engine::Component {
public:
    static engine::Ref<UI_ShowGetTalent> me;
    bool iAmOpen = false;

    void CallShowMe(int count);                             // 1, 3 or 5 closed cards
    void ShowGetOver(const std::vector<int>& talentLines);  // grants the talents and puts them under the cards
    void BtnOpenAll();
    void BtnCloseSet();

private:
    std::vector<engine::Ref<ui_ShowGetTalentChild>> ui_showChilds_Ls;      // five, side by side
    std::vector<engine::Ref<ui_ShowGetTalentChild>> ui_showChilds_select;  // those in use
    engine::Ref<engine::Button> btn_openAll, btn_close;
    engine::Ref<engine::Object> btn_bigClose;  // the whole screen, once all is open

    void OnCreated() override;
    engine::Routine ShowButtonsIE();
    engine::Routine OpenAllIE();

    static const engine::Class<UI_ShowGetTalent> listed;
};

}  // namespace MyGame
