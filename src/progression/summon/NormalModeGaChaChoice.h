#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/ui/PointerEvents.h"

namespace MyGame {

// Where the player chooses how to summon: three pages side by side, the two roles that come more often for a while,
// and how far the summon level has come.
class NormalModeGaChaChoice : public engine::Component, public engine::PointerHandler {
public:
    bool b_iAmOpen = false;
    int _lastNewQ4Role = -1;  // the last new role of a high grade; its packs are offered on leaving

    void BtnOpenSet();
    void BtnCloseSet();
    void ResetMe();  // prices, points and level as they stand now

    // Kinds are those of Rules::OfferOfSummon. Takes the price, and the cards arrive.
    void BuyGacha(int _selectType);

private:
    int _selectPos = 0;
    float fingerSegmentX = 0;  // how far a finger has moved sideways

    engine::Ref<engine::Object> pagePannel;               // carries the pages
    std::vector<engine::Ref<engine::Object>> page_cards;  // the chosen one is larger
    engine::Ref<engine::Object> im_leftPageBtn, im_rightPageBtn;

    engine::Ref<engine::Button> btn_buy_one, btn_buy_ten;  // of the page shown

    // The roles that come more often, on each page that shows them.
    std::vector<engine::Ref<engine::Object>> im_upPoolRole_A, im_upPoolRole_B;
    std::vector<engine::Ref<engine::Text>> tx_upPoolRemainTime;

    engine::Ref<engine::Slider> slider_progress;  // points: a full bar is one of those roles for sure
    engine::Ref<engine::Text> slider_text;
    engine::Ref<engine::Slider> slider_progress_pjLevel;  // summon level
    engine::Ref<engine::Text> slider_text_pjLevel, tx_pjLevel;

    void OnStarted() override;
    void BtnMovePageTo(int selectPos);
    void MovePage(bool b_next);
    void SetUpPoolRoleCard();
    void ShowUpRole(const std::vector<engine::Ref<engine::Object>>& places, int chKey);
    void ShowPrice(engine::Button& button, int _selectType);
    void ShowPijiuLevelProgress();

    bool Handles(engine::PointerEvent::Kind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;

    static const engine::Class<NormalModeGaChaChoice> listed;
};

}  // namespace MyGame
