#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class ui_ShowGetTalentChild;

// Shows drawn talents: cards that the player breaks open, one by one or all at once. Others reach it by its statics.
//
//     UI_ShowGetTalent::Action_CallShowMe(5);               // the box has been asked for
//     UI_ShowGetTalent::Action_ShowGetOver(lines, false);   // here it is; Action_CloseBtnInvoke() when none came
class UI_ShowGetTalent : public engine::Component {
public:
    static bool iAmOpen;
    // Set before the opening; they last until it closes.
    static bool b_frmPopShowItem;  // the reward pop-up shows what is granted already
    static bool b_frmStore;        // the store's page opens again afterwards

    static engine::Callback<int> Action_CallShowMe;  // so many closed cards: 1, 3 or 5
    static engine::Callback<std::vector<int>, bool>
        Action_ShowGetOver;  // grants the talents, or only shows them (true)
    static engine::Callback<std::vector<std::string>, std::vector<int>>
        Action_ShowGetTalentBooksPop;  // "12=new", and its chips
    static engine::Callback<> Action_BtnOpenAll;
    static engine::Callback<> Action_BtnCloseSet;
    static engine::Callback<> Action_ShowCloseButton;     // one more card is open
    static engine::Callback<bool> Action_CloseBtnActive;  // shows "Open all"
    static engine::Callback<bool> Action_CloseBtnScale;   // true shrinks it to nothing
    static engine::Callback<> Action_CloseBtnInvoke;

    static engine::Routine WaitForBoxIE();  // behind the wait spinner, until the backend has drawn

private:
    std::vector<engine::Ref<ui_ShowGetTalentChild>> ui_showChilds_Ls;  // five, side by side
    std::vector<engine::Ref<engine::Object>> destoryList;              // the books on them
    engine::Ref<engine::Button> btn_openAll, btn_close;
    engine::Ref<engine::Object> btn_bigClose;  // the whole screen, once all is open
    engine::Ref<engine::Object> bigBg;
    int _openCount = 0;

    void OnCreated() override;
    void CallShowMe(int count);
    std::vector<engine::Ref<ui_ShowGetTalentChild>> PlacesFor(size_t count) const;
    void ShowGetOver(std::vector<int> talentLines, bool onlyShow);
    void ShowGetTalentBooksPop(std::vector<std::string> keys, std::vector<int> chips);
    void ShowCloseButton();
    void ShowWaysOut();
    void CloseBtnActive(bool b_shown);
    void CloseBtnScale(bool b_gone);
    void BtnOpenAll();
    engine::Routine OpenAllIE();
    void CloseBtnInvoke();
    void BtnCloseSet();

    static const engine::Class<UI_ShowGetTalent> listed;
};

}  // namespace MyGame
