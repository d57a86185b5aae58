/*
 * Fills the card of one offer and keeps it current. SetMe stores the offer, writes what stays the
 * same for it (title, pack content, picture, price) and ends in Refresh, which redraws what a
 * purchase or the clock can change. Refresh and the per-frame check read the stored offer, so
 * SetMe has to come first. A press on the button is passed to UI_Store::CallWashPop, and no
 * payment happens here. The two static methods take their slots as arguments and need no card.
 */
#include "economy/store/UI_StoreHead.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "data/Items.h"
#include "data/Talents.h"
#include "economy/rewards/UI_RewardSlot.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreExchangeRate.h"
#include "economy/store/UI_TimeTextShow.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

// im_pack, tx_des and ob_doubleMark are tested before use. The other optional parts are used
// untested once an offer is of their kind, so the template for a role, a chapter pack, a VIP card
// or a day or week pack must have the matching ones.
const Class<UI_StoreHead> UI_StoreHead::listed = Class<UI_StoreHead>("UI_StoreHead")
                                                     .Field("tx_title", &UI_StoreHead::tx_title)
                                                     .Field("tx_buy", &UI_StoreHead::tx_buy)
                                                     .Field("tx_remain", &UI_StoreHead::tx_remain)
                                                     .Field("im_needIcon", &UI_StoreHead::im_needIcon)
                                                     .Field("btn_buy", &UI_StoreHead::btn_buy)
                                                     .Field("packItems", &UI_StoreHead::packItems)
                                                     .Field("limitBox", &UI_StoreHead::limitBox)
                                                     .Field("ob_offMask", &UI_StoreHead::ob_offMask)
                                                     .Optional("timeText", &UI_StoreHead::timeText)
                                                     .Optional("im_pack", &UI_StoreHead::im_pack)
                                                     .Optional("tx_des", &UI_StoreHead::tx_des)
                                                     .Optional("ob_doubleMark", &UI_StoreHead::ob_doubleMark)
                                                     .Optional("slider_star", &UI_StoreHead::slider_star)
                                                     .Optional("ob_newRole", &UI_StoreHead::ob_newRole)
                                                     .Optional("im_canUp", &UI_StoreHead::im_canUp)
                                                     .Optional("tx_oldPrice", &UI_StoreHead::tx_oldPrice)
                                                     .Optional("tx_perUp", &UI_StoreHead::tx_perUp)
                                                     .Optional("bg_bigMall", &UI_StoreHead::bg_bigMall)
                                                     .Optional("tx_remainCardDay", &UI_StoreHead::tx_remainCardDay)
                                                     .Optional("ob_remainBox", &UI_StoreHead::ob_remainBox)
                                                     .Operation("BtnBuy", &UI_StoreHead::BtnBuy);

void UI_StoreHead::SetMe(StoreOffer newOffer)
{
    offer = newOffer;
    const StoreItemDataClass& row = offer.Row();
    tx_title->text = offer.Title();
    if (row.type == StoreItemType::talent) {
        tx_title->colour = UIManager::QualityColor(int(row.quality));
        tx_title->b_bold = true;  // the card is as light as these colours
        tx_title->outline = 3;
    }
    if (tx_des && offer.kind == StoreKind::vipCard) tx_des->text = LG::St(row.des);
    // Written after the card text, so this one wins if both conditions hold.
    if (tx_des && row.giftPackType == GfitPackType::offADPack) tx_des->text = LG::St("L_ui_noAdsTip");

    // Has to run before Refresh: a single thing brings no pack content here, and ShowGoods fills
    // the first slot for it afterwards.
    SetPackItemShow(offer.IsPack() ? offer.PackContent() : "", row._count, packItems);
    if (im_pack) im_pack->sprite = offer.Picture();
    if (row.giftPackType == GfitPackType::chapterPack) ShowChapterPack();
    // The price is written once per offer; Refresh does not touch it.
    HeadChangeToRMB();
    Refresh();
}

void UI_StoreHead::Refresh()
{
    const GfitPackType kind = offer.Row().giftPackType;
    if (kind == GfitPackType::dayPack || kind == GfitPackType::weekPack) timeText->AwakeSet(kind, "");
    // A template for single things therefore needs at least one entry in packItems.
    if (!offer.IsPack()) ShowGoods(offer, *packItems[0]);
    SetStoreHeadDoubleMark();
    if (offer.Row().type == StoreItemType::role) ShowRoleChips();
    SetShowLimitItemRemain();
}

// A day of more diamonds may begin or end while the store is open.
void UI_StoreHead::OnFrame()
{
    // One frame in 60, about once a second at 60 frames a second, is soon enough and spares the
    // lookup in the other frames.
    if (FrameCount() % 60 == 0) SetStoreHeadDoubleMark();
}

void UI_StoreHead::BtnBuy() { UI_Store::me->CallWashPop(offer); }

// Slots beyond the entries are hidden: with 4 slots and 2 entries, slots 0 and 1 show and 2 and 3
// go dark. Entries beyond the slots are dropped without a message.
void UI_StoreHead::SetPackItemShow(std::string_view items, int _itemCount, const Slots& slots)
{
    const std::vector<Reward> entries = Rules::PackEntries(items);
    for (size_t place = 0; place < slots.size(); ++place) {
        UI_RewardSlot& slot = *slots[place];
        slot.object->SetActive(place < entries.size());
        if (place >= entries.size()) continue;

        const Reward& entry = entries[place];
        const int line = entry.line;
        if (entry.kind == Reward::Kind::role) {
            slot.ShowRole(line, SaveManager::me->GetTankQuality(line) + 1, "x" + std::to_string(entry.count));
        } else if (entry.kind == Reward::Kind::item) {
            // The parameter doubles as a running value. With _itemCount 3, the entries talent,
            // item of 20, talent show 3, 20 and 20.
            _itemCount = int(entry.count);
            slot.ShowItem(line, std::to_string(entry.count));
        } else if (line < SaveManager::me->dataTalent.Count()) {
            // A talent the player has no level for is shown at level 1. Its entry.count goes where
            // ShowGoods passes the quality, so it is not an amount; the amount shown is
            // _itemCount.
            const int level = ValueOr(SaveManager::me->dic_TalentLine_Level, line, 1);
            slot.ShowTalent(line, int(entry.count), level, SaveManager::me->_TalentStar(line),
                            std::to_string(_itemCount));
        }
    }
}

void UI_StoreHead::ShowGoods(const StoreOffer& offer, UI_RewardSlot& slot, int units)
{
    const StoreItemDataClass& row = offer.Row();
    const Reward goods = offer.Goods();
    const int all = int(goods.count) * units;
    // One unit with the count of the table is written out in full. A multiplied amount, or one
    // that Goods() has changed, goes through ToThousand: a count of 100 with 3 units gives 300,
    // formatted that way.
    const bool b_plain = units == 1 && goods.count == row._count;
    const char* times = offer.kind == StoreKind::vipCard ? "" : "x";  // a card stands among packs
    const std::string count = times + (b_plain ? std::to_string(all) : UIManager::ToThousand(all));

    // A role the player does not have yet is shown without a count, while chips for a known one
    // carry theirs.
    if (goods.kind == Reward::Kind::role)
        return slot.ShowRole(goods.line, SaveManager::me->GetTankQuality(goods.line), offer.IsNewRole() ? "" : count);
    if (goods.kind == Reward::Kind::talent) return slot.ShowTalent(goods.line, int(row.quality), 1, 1, count);
    slot.ShowItem(goods.line, count);
    slot.Describe(LG::St(row.des));
    // Comes after ShowItem so that the picture belonging to this line of the store is the one that
    // remains.
    if (offer.kind == StoreKind::money)
        slot.im_icon->sprite = UIManager::GetDiamondShowSprite("diamondshow_" + std::to_string(offer._storItLine));
}

// Single things that an item pays for show that item.
void UI_StoreHead::HeadChangeToRMB()
{
    // A pack takes its text from PriceText whatever it is paid with, so the icon and the bare
    // number appear for single things alone.
    const StoreItemDataClass& row = offer.Row();
    const bool b_itemPays = !offer.IsPack() && row._needItem != Item::realMoney;
    im_needIcon->object->SetActive(b_itemPays);
    if (b_itemPays) im_needIcon->sprite = SaveManager::me->dataItemM[row._needItem].icon;
    tx_buy->text = b_itemPays ? std::to_string(row._needCount) : UI_Store::me->PriceText(offer);
}

void UI_StoreHead::ShowChapterPack()
{
    const std::string picture = "bg_bingMall_" + std::to_string(offer._storItLine) + ".png";
    if (const SpriteRef sprite = BundleManager::me->LoadHeadSpriteAB_PackingOver("lobby_once_pack", picture))
        bg_bigMall->sprite = sprite;
    // For chapter packs the table row lends two columns to other uses: _prop holds the old price,
    // which is converted like any price, and linkageID holds the text for tx_perUp, shown as it
    // stands.
    tx_oldPrice->text = UI_Store::me->Get<UI_StoreExchangeRate>()->GetExchangeRatePrice(offer.Row()._prop);
    tx_perUp->text = offer.Row().linkageID;
}

// With the chips that this offer would bring.
void UI_StoreHead::ShowRoleChips()
{
    const int role = offer.Row()._line;
    const bool b_soldOut = offer.Remaining() == 0;
    slider_star->object->SetActive(true);
    // A sold-out offer can bring no more chips, so the slider then shows just what the player has.
    UIManager::ShowSlider(role, slider_star, b_soldOut ? 0 : offer.Chips());
    if (SaveManager::me->B_ChKey_IsMaxLevelAndMaxTupo(role)) slider_star->GetBelow<Text>(true)->text = "MAX";
    // The slider already includes the offered chips, so the mark says that this purchase would
    // fill it. It must be read after ShowSlider has set the value.
    im_canUp->SetActive(slider_star->Value() >= 1 && !b_soldOut && !offer.IsNewRole());
    ob_newRole->SetActive(offer.IsNewRole());
}

void UI_StoreHead::SetStoreHeadDoubleMark()
{
    // An empty key name means that no bonus applies now. GoodsWithBonus asks the same question, so
    // the card and the purchase dialog agree.
    if (ob_doubleMark) ob_doubleMark->SetActive(!offer.DoubleKeyName().empty());
}

void UI_StoreHead::SetShowLimitItemRemain()
{
    const int _remain = offer.Remaining();
    // A VIP card has its own parts and leaves early, so the limit box and the sold-out mask are
    // not touched. Nothing remaining means that the card is already active.
    if (offer.kind == StoreKind::vipCard) {
        tx_remainCardDay->text = LG::St("L_chixuyongjiu");
        if (_remain == 0) ActiveThisCard();
        return;
    }
    // Random offers and role packs hide the number but still get the mask once they are sold out.
    limitBox->SetActive(_remain != StoreOffer::unlimited && offer.kind != StoreKind::random &&
                        offer.kind != StoreKind::rolePack);
    // The clamp keeps a negative count from being printed.
    tx_remain->text = std::to_string(std::max(_remain, 0));
    ob_offMask->SetActive(_remain == 0);
}

// Works one way: neither SetMe nor Refresh brings the button back, so a head that has shown an
// active card keeps that look.
void UI_StoreHead::ActiveThisCard()
{
    btn_buy->SetActive(false);
    ob_remainBox->SetActive(true);
}

}  // namespace MyGame
