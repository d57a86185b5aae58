#pragma once
#include <optional>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_GaChaCard;

// Where the player chooses how to summon: three pages side by side, the two roles that come more often for a while,
// and how far the summon level has come.
class NormalModeGaChaChoice : public engine::Component {
public:
    bool b_iAmOpen = false;
    int _selectPos = 0;        // the page shown, 0 to 2
    int _selectNeedCount = 0;  // the price of the last summon

    void BtnOpenSet();
    void BtnCloseSet(bool b_noActionClose);                       // true: without its animation
    void MarkActionOver() { b_actionOver = true; }                // that animation has ended
    void SetLastNewRole(int _chKey) { _lastNewQ4Role = _chKey; }  // of a high grade: its packs are offered on leaving

    void BtnMovePageTo(int selectPos);
    void MovePage(bool b_right);  // as a finger would: to the right is back

    // Kinds are those of Rules::OfferOfSummon.
    void BuyGacha(int _selectType);
    bool B_NeedHave(int _selectType);   // takes the price, or tells the player what is missing
    void ShowMovePannel(bool b_shown);  // pages and buttons are away while the cards are turned over

    // Points: a full bar is one of the featured roles for sure.
    engine::Ref<engine::Slider> slider_progress;
    engine::Ref<engine::Text> slider_text;
    void SetSlider();                                           // copies them to the bar below the ten cards
    void ShowPijiuLevelProgress();                              // the summon level
    static void AddAndShowPijiuLevelProgress(bool b_oneGacha);  // after one summon, or after ten

private:
    engine::Ref<engine::Object> movePannel;
    engine::Ref<engine::Object> pagePannel;                  // carries the pages
    std::vector<engine::Ref<engine::Object>> page_cards;     // the chosen one is larger
    std::vector<engine::Ref<engine::Object>> page_controls;  // the buttons and the help mark of each
    engine::Ref<engine::Object> bar;                         // around the points
    engine::Ref<engine::Text> tx_type1_btnName;
    engine::Ref<engine::Image> im_leftPageBtn, im_rightPageBtn;
    engine::Ref<engine::Slider> slider_progress_Out, slider_progress_pjLevel;
    engine::Ref<engine::Text> slider_text_pjLevel, tx_pjLevel;

    // The roles that come more often, on each page that shows them.
    std::vector<engine::Ref<UI_GaChaCard>> im_upPoolRole_A, im_upPoolRole_B;
    std::vector<engine::Ref<engine::Text>> tx_upPoolRemainTime;

    int _lastNewQ4Role = -1;
    bool b_pulling = false;
    bool b_actionOver = false;
    std::optional<engine::Vec2> fingerBegin;  // of a press that has not turned a page yet
    engine::RoutineHandle co_change, co_close;

    void OnStarted() override;
    void OnFrame() override;
    engine::Routine CloseAction(bool b_noActionClose);
    void SetFirstOpen();  // the page to begin with
    void MovePageAction(int _position);
    void PageBtnLightONOFF(int _position);
    engine::Routine PageChangeIE(int _position);
    void ChangeDoingShow();  // only the cards, while they move
    void SetUpPoolRoleCard();
    void ShowUpRole(const std::vector<engine::Ref<UI_GaChaCard>>& cards, int chKey);

    static const engine::Class<NormalModeGaChaChoice> listed;
};

}  // namespace MyGame
