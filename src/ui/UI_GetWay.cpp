/*
 * Fills and opens the panel that tells the player about an item that is missing. It listens to
 * SaveManager::Action_ItemMissing from its creation on, so whoever raises that needs no reference
 * to the panel. CallSetMe fills in the item and then opens the panel; BtnCloseSet closes it.
 */
#include "ui/UI_GetWay.h"

#include "account/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_GetWay> UI_GetWay::me;

const Class<UI_GetWay> UI_GetWay::listed = Class<UI_GetWay>("UI_GetWay")
                                               .Static("me", &UI_GetWay::me)
                                               .Field("im_head", &UI_GetWay::im_head)
                                               .Field("im_quality", &UI_GetWay::im_quality)
                                               .Field("tx_des", &UI_GetWay::tx_des)
                                               .Field("tx_notHaveTip", &UI_GetWay::tx_notHaveTip)
                                               .Optional("goldBox", &UI_GetWay::goldBox)
                                               .Optional("diamondBox", &UI_GetWay::diamondBox)
                                               .Operation("CallSetMe", &UI_GetWay::CallSetMe)
                                               .Operation("BtnCloseSet", &UI_GetWay::BtnCloseSet);

void UI_GetWay::OnCreated()
{
    me = *this;
    SaveManager::Action_ItemMissing.Bind(*this, &UI_GetWay::CallSetMe);
}

void UI_GetWay::CallSetMe(int _itemLine)
{
    const ItemDataClass& item = SaveManager::me->dataItemM[_itemLine];
    im_head->sprite = item.icon;
    im_quality->sprite = UIManager::GetQualityBg(item.quality);
    tx_des->text = LG::St(item.name);

    // An offer counts only if this scene has its box. Without a goldBox, missing gold is treated
    // like any other item and shows tx_notHaveTip, so one of the three is shown in each case.
    const bool b_gold = goldBox && _itemLine == Item::gold, b_diamonds = diamondBox && _itemLine == Item::diamonds;
    if (goldBox) goldBox->SetActive(b_gold);
    if (diamondBox) diamondBox->SetActive(b_diamonds);
    tx_notHaveTip->SetActive(!b_gold && !b_diamonds);

    // The tooltip is closed before the panel is brought to the front.
    UIManager::uiManager->CloseDescription();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_GetWay::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

}  // namespace MyGame
