/*
 * Shows the price of one kind of summon on its button and greys the button while the player cannot
 * pay. Icon and amount are written once at the start, whereas CanPay looks up the offer and the
 * save anew at each call.
 */
#include "progression/summon/UI_GaChaPrice.h"

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/Summon.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_GaChaPrice> UI_GaChaPrice::listed = Class<UI_GaChaPrice>("UI_GaChaPrice")
                                                       .Field("_selectType", &UI_GaChaPrice::_selectType)
                                                       .Field("im_price", &UI_GaChaPrice::im_price)
                                                       .Field("tx_price", &UI_GaChaPrice::tx_price);

void UI_GaChaPrice::OnStarted()
{
    const ItemCount price = Rules::OfferOfSummon(_selectType).price;
    im_price->sprite = SaveManager::me->dataItemM[price.item].icon;
    tx_price->text = std::to_string(price.count);
}

// Checked every frame, so the button follows any change of the player's items without being told.
// The image that turns grey is the one on this component's own object, not the price icon.
void UI_GaChaPrice::OnFrame() { UIManager::SetImageGray(*Get<Image>(), !CanPay()); }

bool UI_GaChaPrice::CanPay() const { return SaveManager::me->CanPay(Rules::OfferOfSummon(_selectType).price); }

}  // namespace MyGame
