#pragma once
#include "economy/store/StoreOffer.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// What "MP_PiggyBank" shows.
class UI_PiggyBankPanel : public engine::Component {
public:
    engine::Ref<engine::Slider> Slider_pig;
    engine::Ref<engine::Text> tx_slider, tx_heapCount, tx_buy, tx_price;
    engine::Ref<engine::Button> btn_buy, btn_close;

private:
    static const engine::Class<UI_PiggyBankPanel> listed;
};

// Fills up with every battle. Once it is full, the next linked pack can be bought, and only here; then a larger
// bank follows.
class UI_PiggyBank : public engine::Component {
public:
    static engine::Callback<> Ac_InitMe;      // a battle was counted
    static engine::Callback<> Ac_GetOverSet;  // its pack was bought

    void BtnCallMe();
    void BtnCloseMe();

private:
    engine::Ref<engine::Object> btn_outIn, redPoint_out;  // in the lobby, until the last one was bought
    engine::Ref<engine::Text> tx_outShowDiamond;
    engine::Ref<UI_PiggyBankPanel> Mp_piggyBank;  // while it is there

    StoreOffer pack;
    int saved = 0, cap = 0;  // diamonds
    bool b_allIsOver = false;

    void OnStarted() override;
    engine::Routine AwakeSetIE();
    void InitMe();
    void ShowBank();
    void GetOverSet();

    static const engine::Class<UI_PiggyBank> listed;
};

}  // namespace MyGame
