#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The screen of the talent boxes. It also shows how near the two sure talents are (BaoDi: guarantee): one of the second
// highest grade after 15 paid talents without a good one, and after 50 the one that the player has chosen.
class UI_TalentGacha : public engine::Component {
public:
    static engine::Ref<UI_TalentGacha> me;
    static int _baodiTalentLine;  // the chosen talent, -1 for none
    bool b_iAmOpen = false;
    engine::Ref<engine::Image> im_baodiGetItem;  // its picture; the parent is its frame

    void BtnOpenSet();
    void BtnCloseSet();

    void ResetBaoDiShow();  // as the backend last told it
    void ShowBaoDiPannle();
    void HideBaoDiPannle();

private:
    engine::Ref<engine::Object> baodiPannel, obj_noTarget;
    engine::Ref<engine::Text> tx_baodiGetName, tx_baodiCountQ4, tx_baodiCountQ3;
    engine::Ref<engine::Slider> slider_baodiQ4, slider_baodiQ3;

    void OnCreated() override { me = *this; }
    void OnStarted() override { ResetBaoDiShow(); }

    static const engine::Class<UI_TalentGacha> listed;
};

}  // namespace MyGame
