/*
 * Holds the data and the pictures of one item slot for other code to fill, and looks after its red
 * point: ShowRedPoint turns it on, and a press of the button turns it off.
 */
#include "ui/widgets/UI_Item.h"

#include "data/Items.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace MyGame {

using namespace engine;

// The icon, the quality picture and both texts are optional in a scene, so code that fills a slot
// must check each of them before use.
const Class<UI_Item> UI_Item::listed = Class<UI_Item>("UI_Item")
                                           .Field("ItemType", &UI_Item::ItemType)
                                           .Field("_itemLine", &UI_Item::_itemLine)
                                           .Field("status", &UI_Item::status)
                                           .Field("myItemID", &UI_Item::myItemID)
                                           .Optional("im_icon", &UI_Item::im_icon)
                                           .Optional("im_qualityBG", &UI_Item::im_qualityBG)
                                           .Optional("tx_count", &UI_Item::tx_count)
                                           .Optional("tx_title", &UI_Item::tx_title)
                                           .Field("redPoint", &UI_Item::redPoint)
                                           .Operation("ShowRedPoint", &UI_Item::ShowRedPoint);

void UI_Item::OnStarted()
{
    // The slot needs a Button on its own object.
    Get<Button>()->pressed.Add(*this, [this] { redPoint->SetActive(false); });
}

}  // namespace MyGame
