/*
 * Lets the player choose how many of one offer to buy and hands the choice to UI_Store. CallPopBuy
 * stores the offer and a starting count, and the plus and minus operations then move that count.
 * Each of those operations ends in ResetCountShow, which redraws the texts, the goods and the
 * buttons from the stored offer and count. CanBuy is the common test of what the player can pay
 * for and the limit allows.
 */
#include "economy/store/UI_PopBuy.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "economy/rewards/UI_RewardSlot.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreHead.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_PopBuy> UI_PopBuy::me;

const Class<UI_PopBuy> UI_PopBuy::listed = Class<UI_PopBuy>("UI_PopBuy")
                                               .Static("me", &UI_PopBuy::me)
                                               .Field("tx_name", &UI_PopBuy::tx_name)
                                               .Field("tx_selectCount", &UI_PopBuy::tx_selectCount)
                                               .Field("tx_needCount", &UI_PopBuy::tx_needCount)
                                               .Field("content", &UI_PopBuy::content)
                                               .Field("im_needItemHead", &UI_PopBuy::im_needItemHead)
                                               .Field("btn_buy", &UI_PopBuy::btn_buy)
                                               .Field("btn_add", &UI_PopBuy::btn_add)
                                               .Field("btn_addMax", &UI_PopBuy::btn_addMax)
                                               .Field("btn_minus", &UI_PopBuy::btn_minus)
                                               .Operation("Add", &UI_PopBuy::Add)
                                               .Operation("AddThen", &UI_PopBuy::AddThen)
                                               .Operation("Minus", &UI_PopBuy::Minus)
                                               .Operation("BtnBuy", &UI_PopBuy::BtnBuy)
                                               .Operation("CloseSet", &UI_PopBuy::CloseSet);

void UI_PopBuy::OnCreated() { me = *this; }

void UI_PopBuy::CallPopBuy(const StoreOffer& wanted, int count)
{
    offer = wanted;
    // A count of 0 or less becomes 1; there is no upper cap here.
    _selectBuyCount = std::max(count, 1);
    tx_name->text = LG::St(offer.Row().name);
    im_needItemHead->sprite = SaveManager::me->dataItemM[offer.Row()._needItem].icon;
    ResetCountShow();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_PopBuy::CloseSet()
{
    _selectBuyCount = 1;
    UIManager::uiManager->SetClosePannel(*object);
}

bool UI_PopBuy::CanBuy(int count) const
{
    // A result equal to StoreOffer::unlimited is a marker and not a quantity, so it is compared
    // first. With 3 remaining and enough to pay, a count of 3 passes and 4 does not.
    const int remaining = offer.Remaining();
    return count > 0 && offer.CanPay(count) && (remaining == StoreOffer::unlimited || count <= remaining);
}

void UI_PopBuy::Add()
{
    if (CanBuy(_selectBuyCount + 1)) ++_selectBuyCount;
    ResetCountShow();
}

void UI_PopBuy::AddThen()
{
    // Tests before each single step, so it stops at the last count that can be had. From 1 with 5
    // remaining it ends at 5; with no such bound it ends at 11.
    for (int more = 0; more < 10 && CanBuy(_selectBuyCount + 1); ++more) ++_selectBuyCount;
    ResetCountShow();
}

void UI_PopBuy::Minus()
{
    _selectBuyCount = std::max(_selectBuyCount - 1, 1);
    ResetCountShow();
}

void UI_PopBuy::BtnBuy() { UI_Store::me->Buy(offer, _selectBuyCount); }

void UI_PopBuy::ResetCountShow()
{
    const StoreItemDataClass& row = offer.Row();
    const int stock = SaveManager::me->Stock(row._needItem);
    tx_selectCount->text = std::to_string(_selectBuyCount);
    // Total cost against stock: a price of 50 for a count of 3, with 120 in stock, reads 150/120.
    tx_needCount->text = std::to_string(row._needCount * _selectBuyCount) + "/" + std::to_string(stock);
    tx_needCount->colour = offer.CanPay(_selectBuyCount) ? UIManager::color_white : UIManager::color_red;
    UI_StoreHead::ShowGoods(offer, *content, _selectBuyCount);
    // Written after ShowGoods, so that this total is the text that stays: goods of 20, bought 3
    // times, make 60.
    content->tx_count->text = "x" + UIManager::ToThousand(int(offer.Goods().count) * _selectBuyCount);
    ResetAddMinusStausShow();
}

void UI_PopBuy::ResetAddMinusStausShow()
{
    // b_more looks one step ahead, so the plus buttons go grey at the last count that can be had,
    // not after it.
    const bool b_these = CanBuy(_selectBuyCount), b_more = CanBuy(_selectBuyCount + 1);
    Gray_Light_Btn(!b_these, *btn_buy);
    Gray_Light_Btn(!b_more, *btn_add);
    Gray_Light_Btn(!b_more, *btn_addMax);
    Gray_Light_Btn(!b_these || (!b_more && _selectBuyCount < 2), *btn_minus);
}

void UI_PopBuy::Gray_Light_Btn(bool b_gray, Button& button)
{
    UIManager::SetImageGrayBlue(*button.Get<Image>(), b_gray);
    button.SetEnabled(!b_gray);
}

}  // namespace MyGame
