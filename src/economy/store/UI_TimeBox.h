#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// A box that can be had three times a day: "ADBox_gold" and "ADBox_tiliAD" for an ad (the first gold is free),
// "ADBox_tiliDiamond" for more diamonds each time.
class UI_TimeBox : public engine::Component {
public:
    void Init();  // shows what the player may have now

private:
    std::string myTypeID;
    engine::Ref<engine::Text> tx_detail, tx_needDiamond, tx_titie, tx_canGetCount, tx_remain, obj_AD;
    engine::Ref<engine::Button> btn_buy;
    engine::Ref<engine::Object> diamondPrice, obj_offMask, redPoint;
    std::vector<engine::Ref<engine::Object>> redPoints_Out;  // on the way here

    enum class Price { free, ad, diamonds, usedUp };

    void OnCreated() override;
    std::string RemainKey() const { return myTypeID + "_noCDCountRemain"; }
    int RemainingCount() const;
    Price NowPrice() const;
    int NeedDiamonds() const;

    void BuyBox();
    void BuyForAd();
    void BuyForDiamonds();
    void Claim(int diamonds);  // pays them first

    static const engine::Class<UI_TimeBox> listed;
};

}  // namespace MyGame
