#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// The screen of the talent boxes. It also shows how near the two sure talents are: one of the second highest grade
// after 15 paid talents without a good one, and after 50 the one that the player has chosen.
class UI_TalentGacha : public engine::Component {
public:
    static engine::Ref<UI_TalentGacha> me;
    bool b_iAmOpen = false;
    engine::Event<> closed;

    void BtnOpenSet();
    void BtnCloseSet();

    void ResetBaoDiShow();          // as the backend last told it
    static int _BaodiTalentLine();  // the chosen talent, -1 for none

private:
    engine::Ref<engine::Text> tx_baodiGetName, tx_baodiCountQ4, tx_baodiCountQ3;
    engine::Ref<engine::Image> im_baodiGetItem;
    engine::Ref<engine::Slider> slider_baodiQ4, slider_baodiQ3;
    engine::Ref<engine::Object> obj_noTarget;

    void OnCreated() override { me = *this; }

    static const engine::Class<UI_TalentGacha> listed;
};

}  // namespace MyGame
