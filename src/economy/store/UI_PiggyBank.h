#pragma once
#include "economy/store/StoreOffer.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Fills up with every battle. Once it is full, the pack with the same diamonds can be bought; the next one is larger.
class UI_PiggyBank : public engine::Component {
public:
    void BtnCallMe();
    void BtnCloseMe();
    void BtnBuy();

private:
    engine::Ref<engine::Slider> slider_pig;
    engine::Ref<engine::Text> tx_slider_pig, tx_buy;
    engine::Ref<engine::Button> btn_buy;
    engine::Ref<engine::Object> btn_piggyBank;  // in the lobby, until the last one was bought
    engine::Ref<engine::Text> tx_outShowDiamond;

    StoreOffer pack;

    void OnStarted() override;
    void InitMe();

    static const engine::Class<UI_PiggyBank> listed;
};

}  // namespace MyGame
