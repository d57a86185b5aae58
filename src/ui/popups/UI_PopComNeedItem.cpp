/*
 * Shows a message with the price of something, as up to three items. CallNeedItemCom reads each
 * "line|count" text, fills or hides the icon in the same place, and sets the currency display to
 * match. It does not touch what buttonOK does, which remains the caller's task.
 */
#include "ui/popups/UI_PopComNeedItem.h"

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "rules/Cells.h"
#include "rules/Reward.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"
#include "ui/popups/UI_RewardIcon.h"

namespace MyGame {

using namespace engine;

const Class<UI_PopComNeedItem> UI_PopComNeedItem::listed =
    Class<UI_PopComNeedItem>("UI_PopComNeedItem")
        .Field("buttonOK", &UI_PopComNeedItem::buttonOK)
        .Field("tx_title", &UI_PopComNeedItem::tx_title)
        .Field("tx_des", &UI_PopComNeedItem::tx_des)
        .Field("iconGrid", &UI_PopComNeedItem::iconGrid)
        .Operation("BtnCloseSet", &UI_PopComNeedItem::BtnCloseSet);

void UI_PopComNeedItem::CallNeedItemCom(const std::string& item1, const std::string& item2, const std::string& item3,
                                        const std::string& des, const std::string& btnName, const std::string& title)
{
    UIManager::uiManager->CloseDescription();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);

    const std::string texts[] = {item1, item2, item3};
    // An item that is not shown leaves its 0 here, and that 0 is passed on to the currency
    // display.
    int lines[3] = {};
    for (size_t i = 0; i < std::size(texts); ++i) {
        const std::vector<int> need = Rules::Numbers(texts[i]);
        UI_RewardIcon& icon = *iconGrid[i];
        // "20|50" shows item 20 with a count of 50. A text with fewer than two numbers or a count
        // below 1 hides its icon. iconGrid must hold three icons, since each place is used
        // unchecked.
        icon.object->SetActive(need.size() >= 2 && need[1] >= 1);
        if (!icon.object->IsActiveSelf()) continue;

        lines[i] = need[0];
        icon.Show(Reward::OfItem({need[0], need[1]}));
        // Count and colour are written after Show, so they stand whatever it puts there.
        icon.tx_count->text = UIManager::ToThousand(need[1]);
        icon.tx_count->colour =
            SaveManager::me->CanPay({need[0], need[1]}) ? UIManager::color_white : UIManager::color_red;
    }
    // Only the first two items are passed on; the third place is given to diamonds, whatever item3
    // is.
    ItemManager::me->goldExpCom->Show_SetDIY(lines[0], lines[1], Item::diamonds);
    tx_title->text = title;
    tx_des->text = des;
    buttonOK->GetBelow<Text>()->text = btnName;
}

void UI_PopComNeedItem::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

}  // namespace MyGame
