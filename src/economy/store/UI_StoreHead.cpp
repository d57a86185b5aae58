#include "economy/store/UI_StoreHead.h"

#include <utility>

#include "account/player/SaveManager.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreExchangeRate.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_PopShowItem.h"

namespace MyGame {

using namespace engine;

const Class<UI_StoreHead> UI_StoreHead::listed = Class<UI_StoreHead>("UI_StoreHead")
                                                     .Field("tx_title", &UI_StoreHead::tx_title)
                                                     .Field("tx_buy", &UI_StoreHead::tx_buy)
                                                     .Field("tx_remain", &UI_StoreHead::tx_remain)
                                                     .Optional("tx_oldPrice", &UI_StoreHead::tx_oldPrice)
                                                     .Optional("tx_des", &UI_StoreHead::tx_des)
                                                     .Field("im_needIcon", &UI_StoreHead::im_needIcon)
                                                     .Field("packItems", &UI_StoreHead::packItems)
                                                     .Field("ob_offMask", &UI_StoreHead::ob_offMask)
                                                     .Field("ob_doubleMark", &UI_StoreHead::ob_doubleMark)
                                                     .Optional("slider_star", &UI_StoreHead::slider_star)
                                                     .Operation("BtnBuy", &UI_StoreHead::BtnBuy);

void UI_StoreHead::SetMe(StoreOffer newOffer)
{
    offer = std::move(newOffer);
    const StoreItemDataClass& row = offer.Row();
    tx_title->text = offer.Title();
    tx_buy->text = offer.Price();
    if (tx_oldPrice) tx_oldPrice->object->SetActive(row._prop > 0);
    if (row._prop > 0) tx_oldPrice->text = UI_StoreExchangeRate::GetExchangeRatePrice(row._prop);

    if (tx_des) tx_des->text = LG::St(row.des);

    const bool b_itemPays = row._needItem != Item::realMoney && row._needCount > 0;
    im_needIcon->object->SetActive(b_itemPays);
    if (b_itemPays) im_needIcon->sprite = SaveManager::me->dataItemM[row._needItem].icon;

    ShowContents(offer, *packItems);
    Refresh();
}

void UI_StoreHead::ShowContents(const StoreOffer& offer, Object& place)
{
    place.DestroyChildren();
    for (const auto& [goods, count] : offer.Contents()) {
        Object& icon = *UI_PopShowItem::me->SetIconSprite(*Reward::Read(goods + "|" + count));
        icon.SetParent(&place, Keep::local);
        icon.SetLocalScale(Vec3(1));
        Image& picture = *icon.Find("im_icon")->Get<Image>();
        if (goods.starts_with('r')) UIManager::HeroHeadScriptsCanClickDes(picture, std::stoi(goods.substr(1)));
        if (offer.typeName == "money")
            picture.sprite = UIManager::GetDiamondShowSprite("diamondshow_" + std::to_string(offer._storItLine));
    }
}

void UI_StoreHead::Refresh()
{
    const StoreItemDataClass& row = offer.Row();
    const std::string extra = Extra();
    ob_doubleMark->SetActive(!extra.empty());
    ob_doubleMark->GetBelow<Text>(true)->text = extra;
    tx_remain->text = Limit();
    ob_offMask->SetActive(offer.Remaining() == 0);

    if (!slider_star) return;
    slider_star->object->SetActive(row.type == StoreItemType::role);
    if (row.type == StoreItemType::role) UIManager::ShowSlider(row._line, slider_star);
}

// What comes on top.
std::string UI_StoreHead::Extra() const
{
    if (offer.Row().giftPackType == GfitPackType::chapterPack) return offer.Row().linkageID;
    return offer.DoubleKeyName().empty() ? "" : "+200%";
}

std::string UI_StoreHead::Limit() const
{
    if (offer.typeName == "vipCard") return LG::St("L_chixuyongjiu");
    switch (offer.Row().giftPackType) {
        case GfitPackType::dayPack:
            return LG::St("L_ui_daily");
        case GfitPackType::weekPack:
            return LG::St("L_ui_weekly");
        default:
            return offer.Remaining() > 1 ? LG::St("L_ui_left") + " " + std::to_string(offer.Remaining()) : "";
    }
}

void UI_StoreHead::BtnBuy() { UI_Store::me->CallWashPop(offer); }

}  // namespace MyGame
