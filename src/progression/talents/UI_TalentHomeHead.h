#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;

// A talent of the talent home, owned or not.
class UI_TalentHomeHead : public engine::Component {
public:
    int _talentLine = -1;
    bool b_canUp = false;  // it is owned, and there is enough to pay for its next level

    void ResetExpShow();  // its level, and whether it can rise
    void CanLevelUpCheck(bool b_canPay);
    void CheckLockAndShow();
    void ResetStarAndSliderShow();
    void DownPointer();
    void SetSelectLight();

private:
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Slider> slider_star;
    engine::Ref<engine::Object> im_lock, im_levelUpMark;
    engine::Ref<engine::Object> lightPoint;  // what marks the selected one lies here

    static const engine::Class<UI_TalentHomeHead> listed;
};

}  // namespace MyGame
