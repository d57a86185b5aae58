#pragma once
#include "engine/core/Component.h"

namespace engine {
class Image;
class Slider;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// The screen of the talent boxes: a free one now and then, and those for tickets. After 50 paid talents without one of
// the highest grade the player gets the one he has chosen; after 15 without a good one, one of the second highest.
class UI_TalentGacha : public engine::Component {
public:
    static engine::Ref<UI_TalentGacha> me;
    bool b_iAmOpen = false;

    void BtnOpenSet();
    void BtnCloseSet();

    void ResetBaoDiShow();      // what the backend last told about both
    int _baodiTalentLine = -1;  // the chosen talent, -1 for none

private:
    engine::Ref<engine::Text> tx_baodiGetName, tx_baodiCountQ4, tx_baodiCountQ3;
    engine::Ref<engine::Image> im_baodiGetItem;
    engine::Ref<engine::Slider> slider_baodiQ4, slider_baodiQ3;

    void OnCreated() override { me = *this; }

    static const engine::Class<UI_TalentGacha> listed;
};

}  // namespace MyGame
