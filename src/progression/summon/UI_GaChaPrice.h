#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Writes on a summon's button what it costs.
class UI_GaChaPrice : public engine::Component {
public:
    bool CanPay() const;

private:
    int _selectType = 1;  // a kind of Rules::OfferOfSummon
    engine::Ref<engine::Image> im_price;
    engine::Ref<engine::Text> tx_price;

    void OnStarted() override;
    void OnFrame() override;  // grey without enough of it

    static const engine::Class<UI_GaChaPrice> listed;
};

}  // namespace MyGame
