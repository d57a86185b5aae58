#pragma once
#include "economy/store/StoreOffer.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_RewardSlot;

// Asks how many of an offer the player wants.
class UI_PopBuy : public engine::Component {
public:
    static engine::Ref<UI_PopBuy> me;

    void CallPopBuy(const StoreOffer& wanted, int count);
    void CloseSet();

private:
    engine::Ref<engine::Text> tx_name, tx_selectCount, tx_needCount;
    engine::Ref<UI_RewardSlot> content;  // all that would be bought
    engine::Ref<engine::Image> im_needItemHead;
    engine::Ref<engine::Button> btn_buy, btn_add, btn_addMax, btn_minus;

    StoreOffer offer;
    int _selectBuyCount = 1;

    void OnCreated() override;
    bool CanBuy(int count) const;
    void Add();
    void AddThen();  // ten more, or as many as can be had
    void Minus();
    void BtnBuy();
    void ResetCountShow();
    void ResetAddMinusStausShow();
    static void Gray_Light_Btn(bool b_gray, engine::Button& button);

    static const engine::Class<UI_PopBuy> listed;
};

}  // namespace MyGame
