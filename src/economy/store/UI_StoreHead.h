#pragma once
#include "economy/store/StoreOffer.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The card of one offer.
class UI_StoreHead : public engine::Component {
public:
    StoreOffer offer;

    void SetMe(StoreOffer newOffer);
    void Refresh();  // after a purchase

    void BtnBuy();

    static void ShowContents(const StoreOffer& offer, engine::Object& place);  // icons of what is inside

private:
    engine::Ref<engine::Text> tx_title, tx_buy, tx_remain, tx_oldPrice, tx_des;
    engine::Ref<engine::Image> im_needIcon;
    engine::Ref<engine::Object> packItems;      // holds what is inside
    engine::Ref<engine::Object> ob_offMask;     // sold out
    engine::Ref<engine::Object> ob_doubleMark;  // "+200%"
    engine::Ref<engine::Slider> slider_star;    // how near a role is to its next level

    std::string Extra() const;
    std::string Limit() const;

    static const engine::Class<UI_StoreHead> listed;
};

}  // namespace MyGame
