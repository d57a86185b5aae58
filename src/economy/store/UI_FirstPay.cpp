#include "economy/store/UI_FirstPay.h"

#include "account/player/SaveManager.h"
#include "economy/rewards/UI_RewardSlot.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreHead.h"
#include "engine/core/Class.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_FirstPay> UI_FirstPay::listed =
    Class<UI_FirstPay>("UI_FirstPay")
        .Field("gridFirstPayPack", &UI_FirstPay::gridFirstPayPack)
        .Field("btn_firstPackGet", &UI_FirstPay::btn_firstPackGet)
        .Field("obj_firstPackGetOver", &UI_FirstPay::obj_firstPackGetOver)
        .Field("btn_frmFirstPayGoToBuyDiamond", &UI_FirstPay::btn_frmFirstPayGoToBuyDiamond)
        .Field("btn_goFirstPayPack", &UI_FirstPay::btn_goFirstPayPack)
        .Field("redPoint", &UI_FirstPay::redPoint)
        .Operation("BtnOpenSet", &UI_FirstPay::BtnOpenSet)
        .Operation("BtnCloseSet", &UI_FirstPay::BtnCloseSet)
        .Operation("BtnGet", &UI_FirstPay::BtnGet);

void UI_FirstPay::BtnOpenSet() { UIManager::uiManager->SetOpenPannel_LastSibling(*object); }
void UI_FirstPay::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

void UI_FirstPay::BtnGet() { UI_Store::me->Buy(pack, 1); }

void UI_FirstPay::CheckFirstPayPackShow()
{
    const std::vector<StoreOffer> packs = StoreOffer::PacksOf(GfitPackType::firstPayPack);
    if (packs.empty()) return LogError("首充相关storeHead == null");  // no first-pay pack
    pack = packs[0];
    UI_StoreHead::SetPackItemShow(pack.PackContent(), pack.Row()._count, gridFirstPayPack);

    // Two counters decide: "useMoney" tells whether anything was paid, while Remaining reads
    // "firstPay" for this type of pack and tells whether the gift is gone.
    const bool b_paid = SaveManager::me->GetUseLocalCount("useMoney") > 0;
    const bool b_taken = pack.Remaining() == 0;
    btn_frmFirstPayGoToBuyDiamond->SetActive(!b_paid);
    btn_firstPackGet->SetActive(b_paid && !b_taken);
    obj_firstPackGetOver->SetActive(b_taken);
    btn_goFirstPayPack->SetActive(!b_taken);
    redPoint->SetActive(b_paid && !b_taken);
    if (!b_taken) return;

    // The player may close the panel during the delay, so it is closed only if still open, and
    // before its object is destroyed.
    Delay(2, [this] {
        if (UIManager::uiManager->IsOpen(*object)) BtnCloseSet();
        object->Destroy();
    });
}

}  // namespace MyGame
