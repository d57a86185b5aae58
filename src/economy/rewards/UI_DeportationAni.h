#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Boxes being opened, before their contents are shown. It covers the screen until HideMe.
class UI_DeportationAni : public engine::Component {
public:
    static engine::Ref<UI_DeportationAni> me;
    static bool aniGoing;  // the boxes are not open yet

    void ShowOpenTalentBox(int quality, int openCount);  // a line of Rules::boxQualities
    void HideMe();

private:
    engine::Ref<engine::Image> im_randomBoxON, im_randomBoxOFF;
    engine::Ref<engine::Text> tx_openBoxCount;

    void OnCreated() override { me = *this; }
    void AniOFF() { aniGoing = false; }  // the clip calls both
    void CallAudioChildID(int slot);

    static const engine::Class<UI_DeportationAni> listed;
};

}  // namespace MyGame
