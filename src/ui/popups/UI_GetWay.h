#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Tells where something comes from that the player lacks.
class UI_GetWay : public engine::Component {
public:
    static engine::Ref<UI_GetWay> me;

    void CallSetMe(int _itemLine);
    void BtnCloseSet();

private:
    engine::Ref<engine::Image> im_head, im_quality;
    engine::Ref<engine::Text> tx_des;
    engine::Ref<engine::Text> tx_about;  // what the item is for
    engine::Ref<engine::Object> tx_notHaveTip;
    engine::Ref<engine::Object> goldBox, diamondBox;  // ways to these
    // Below the tip: a way to stamina, to what the day's offers have, and to what no store sells.
    engine::Ref<engine::Object> staminaWay, usualWay, earnedWay;
    engine::Ref<engine::Object> btn_toOffers, btn_toSupplies;

    void OnCreated() override;

    static const engine::Class<UI_GetWay> listed;
};

}  // namespace MyGame
