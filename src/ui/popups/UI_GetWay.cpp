/*
 * Fills and opens the panel that shows an item and the ways to get it. CallSetMe does all the
 * work. It is reached directly, as from the tooltip's button, or through
 * SaveManager::Action_ItemMissing, to which OnCreated binds it. The panel is reused, so each call
 * sets every part that is present, on or off, before opening it.
 */
#include "ui/popups/UI_GetWay.h"

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "data/Store.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_GetWay> UI_GetWay::me;

// The entries marked Optional are those that CallSetMe checks for null. It uses the ones marked
// Field unchecked, so changing an entry from one kind to the other needs a matching change there.
const Class<UI_GetWay> UI_GetWay::listed = Class<UI_GetWay>("UI_GetWay")
                                               .Static("me", &UI_GetWay::me)
                                               .Field("im_head", &UI_GetWay::im_head)
                                               .Field("im_quality", &UI_GetWay::im_quality)
                                               .Field("tx_des", &UI_GetWay::tx_des)
                                               .Optional("tx_about", &UI_GetWay::tx_about)
                                               .Field("tx_notHaveTip", &UI_GetWay::tx_notHaveTip)
                                               .Optional("goldBox", &UI_GetWay::goldBox)
                                               .Optional("diamondBox", &UI_GetWay::diamondBox)
                                               .Optional("staminaWay", &UI_GetWay::staminaWay)
                                               .Optional("usualWay", &UI_GetWay::usualWay)
                                               .Optional("earnedWay", &UI_GetWay::earnedWay)
                                               .Optional("btn_toOffers", &UI_GetWay::btn_toOffers)
                                               .Optional("btn_toSupplies", &UI_GetWay::btn_toSupplies)
                                               .Operation("CallSetMe", &UI_GetWay::CallSetMe)
                                               .Operation("BtnCloseSet", &UI_GetWay::BtnCloseSet);

void UI_GetWay::OnCreated()
{
    me = *this;
    SaveManager::Action_ItemMissing.Bind(*this, &UI_GetWay::CallSetMe);
}

// Goes through the whole store table, where _line is an item number only for offers of type item;
// hence both comparisons.
static bool B_IsSold(int item)
{
    for (const StoreItemDataClass& offer : SaveManager::me->dataStoreM)
        if (offer.type == StoreItemType::item && offer._line == item) return true;
    return false;
}

void UI_GetWay::CallSetMe(int _itemLine)
{
    const ItemDataClass& item = SaveManager::me->dataItemM[_itemLine];
    im_head->sprite = item.icon;
    im_quality->sprite = UIManager::GetQualityBg(item.quality);
    tx_des->text = LG::St(item.name);
    if (tx_about) tx_about->text = UIManager::GetDescriptionWithoutTitle(LG::St(item.des));

    // The tip is shown unless the item has a way of its own. For gold, goldBox appears and the tip
    // goes; if this panel has no goldBox, the loop skips it and the tip stays.
    tx_notHaveTip->SetActive(true);
    const std::pair<int, Ref<Object>> ways[] = {{Item::gold, goldBox}, {Item::diamonds, diamondBox}};
    for (const auto& [line, way] : ways) {
        if (!way) continue;
        way->SetActive(line == _itemLine);
        if (line == _itemLine) tx_notHaveTip->SetActive(false);
    }

    // Exactly one of the three ways below applies. Stamina comes first, even if a store offer has
    // it; other items are split by whether the store sells them.
    const bool b_stamina = _itemLine == Item::stamina, b_sold = B_IsSold(_itemLine);
    if (staminaWay) staminaWay->SetActive(b_stamina);
    if (usualWay) usualWay->SetActive(!b_stamina && b_sold);
    if (earnedWay) earnedWay->SetActive(!b_stamina && !b_sold);
    const bool b_supply = _itemLine == Item::talentExperience;  // stones and tickets are only among the day's offers
    if (btn_toOffers) btn_toOffers->SetActive(!b_supply);
    if (btn_toSupplies) btn_toSupplies->SetActive(b_supply);

    // The tooltip may be what led here, so it is closed before this panel comes to the front.
    UIManager::uiManager->CloseDescription();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_GetWay::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

}  // namespace MyGame
