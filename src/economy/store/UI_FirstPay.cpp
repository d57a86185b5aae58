#include "economy/store/UI_FirstPay.h"

#include "account/player/SaveManager.h"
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
        .Field("btn_frmFirstPayGoToBuyDiamond", &UI_FirstPay::btn_frmFirstPayGoToBuyDiamond)
        .Field("btn_goFirstPayPack", &UI_FirstPay::btn_goFirstPayPack)
        .Operation("BtnOpenSet", &UI_FirstPay::BtnOpenSet)
        .Operation("BtnCloseSet", &UI_FirstPay::BtnCloseSet)
        .Operation("BtnGet", &UI_FirstPay::BtnGet);

void UI_FirstPay::OnStarted()
{
    const std::vector<StoreOffer> packs = StoreOffer::PacksOf(GfitPackType::firstPayPack);
    btn_goFirstPayPack->SetActive(!packs.empty());
    if (packs.empty()) return LogError("首充相关storeHead == null");

    pack = packs[0];
    UI_StoreHead::ShowContents(pack, *gridFirstPayPack);
    UI_Store::me->bought.Add(*this, &UI_FirstPay::CheckFirstPayPackShow);
    CheckFirstPayPackShow();
}

void UI_FirstPay::BtnOpenSet() { UIManager::uiManager->SetOpenPannel_LastSibling(*object); }
void UI_FirstPay::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

void UI_FirstPay::BtnGet()
{
    BtnCloseSet();
    UI_Store::me->Buy(pack, 1);
}

void UI_FirstPay::CheckFirstPayPackShow()
{
    const bool b_paid = SaveManager::me->GetUseLocalCount("useMoney") > 0;
    btn_firstPackGet->SetActive(b_paid);
    btn_frmFirstPayGoToBuyDiamond->SetActive(!b_paid);
    btn_goFirstPayPack->SetActive(pack.Remaining() > 0);
    btn_goFirstPayPack->FindChild("redPoint")->SetActive(b_paid);
}

}  // namespace MyGame
