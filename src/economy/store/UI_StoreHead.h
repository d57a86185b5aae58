#pragma once
#include <string_view>
#include <vector>

#include "economy/store/StoreOffer.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_RewardSlot;
class UI_TimeTextShow;

// The card of one offer. It shows what its template has parts for.
class UI_StoreHead : public engine::Component {
public:
    using Slots = std::vector<engine::Ref<UI_RewardSlot>>;

    StoreOffer offer;
    engine::Ref<UI_TimeTextShow> timeText;  // packs only

    void SetMe(StoreOffer newOffer);
    void Refresh();  // what is left, what comes on top, how near a role is to its next level
    void BtnBuy();

    // Entry i goes into slot i. A talent shows the count of the item before it, or else `_itemCount`.
    static void SetPackItemShow(std::string_view items, int _itemCount, const Slots& slots);
    static void ShowGoods(const StoreOffer& offer, UI_RewardSlot& slot, int units = 1);  // of a line that is no pack

private:
    engine::Ref<engine::Text> tx_title, tx_buy, tx_remain, tx_des;
    engine::Ref<engine::Image> im_needIcon;
    engine::Ref<engine::Object> btn_buy;
    Slots packItems;                         // the first also shows a single thing
    engine::Ref<engine::Object> limitBox;    // around tx_remain
    engine::Ref<engine::Object> ob_offMask;  // sold out

    engine::Ref<engine::Image> im_pack;         // a pack
    engine::Ref<engine::Object> ob_doubleMark;  // diamonds
    engine::Ref<engine::Slider> slider_star;    // a role's chips
    engine::Ref<engine::Object> im_canUp, ob_newRole;
    engine::Ref<engine::Text> tx_oldPrice, tx_perUp;  // a chapter pack
    engine::Ref<engine::Image> bg_bigMall;
    engine::Ref<engine::Text> tx_remainCardDay;  // a VIP card
    engine::Ref<engine::Object> ob_remainBox;

    void OnFrame() override;
    void HeadChangeToRMB();
    void ShowChapterPack();
    void ShowRoleChips();
    void SetStoreHeadDoubleMark();
    void SetShowLimitItemRemain();
    void ActiveThisCard();

    static const engine::Class<UI_StoreHead> listed;
};

}  // namespace MyGame
