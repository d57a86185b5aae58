#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;

// A talent of the talent home, owned or not.
class UI_TalentHomeHead : public engine::Component {
public:
    int _talentLine = -1;
    engine::Ref<engine::Object> lightPoint;  // what marks the selected one lies here

    void ShowMe();
    void DownPointer();

private:
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Slider> slider_star;
    engine::Ref<engine::Object> im_lock, im_levelUpMark;

    static const engine::Class<UI_TalentHomeHead> listed;
};

}  // namespace MyGame
