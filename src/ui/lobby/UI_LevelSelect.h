#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Chooses the layer that the next battle plays: any that was cleared, or the one after them.
class UI_LevelSelect : public engine::Component {
public:
    static engine::Callback<> ac_RefreshShow;

    void RefreshShow();
    void CheckStamina();  // without any, the battle button is grey and off
    void BtnPageTo_Left();
    void BtnPageTo_Right();

private:
    engine::Ref<engine::Text> tx_selectLayer;
    engine::Ref<engine::Image> im_btnLeft, im_btnRight;

    engine::Ref<engine::Button> btn_goBattle;

    int _maxLayer = 0;
    int _selectLayer = 0;  // counted from 0, shown from 1

    void OnCreated() override { ac_RefreshShow.Bind(*this, &UI_LevelSelect::RefreshShow); }
    void OnStarted() override { RefreshShow(); }
    void SelectSet(int layer);
    void SetBtnGray();  // of the page buttons, at either end

    static const engine::Class<UI_LevelSelect> listed;
};

}  // namespace MyGame
