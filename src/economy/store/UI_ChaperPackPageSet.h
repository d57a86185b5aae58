#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Shows the chapter packs below it one at a time, as far as the player's stages have opened them.
class UI_ChaperPackPageSet : public engine::Component {
public:
    void AwakeSetShow();  // begins at the first that is not sold
    void BtnPageTo_Left();
    void BtnPageTo_Right();

private:
    engine::Ref<engine::Image> im_btnLeft, im_btnRight;
    engine::Ref<engine::Object> section;  // of the page; there only while a pack is open
    int _selectId = 0;
    int _maxId = -1;

    void ShowPage();

    static const engine::Class<UI_ChaperPackPageSet> listed;
};

}  // namespace MyGame
