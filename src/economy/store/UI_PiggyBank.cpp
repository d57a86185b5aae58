/*
 * Runs a bank of diamonds that fills with the counter of victories and can be bought when full.
 * InitMe takes the first linked pack that is left and works out cap and saved for it, BtnCallMe
 * opens the panel, and ShowBank draws the values there. InitMe has to come before ShowBank, which
 * divides by cap. Through Ac_InitMe and Ac_GetOverSet other code can ask for a refresh, alone or
 * followed by closing the panel. Once no pack is left, b_allIsOver stops further refreshes.
 */
#include "economy/store/UI_PiggyBank.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Callback<> UI_PiggyBank::Ac_InitMe;
Callback<> UI_PiggyBank::Ac_GetOverSet;

const Class<UI_PiggyBankPanel> UI_PiggyBankPanel::listed = Class<UI_PiggyBankPanel>("UI_PiggyBankPanel")
                                                               .Field("Slider_pig", &UI_PiggyBankPanel::Slider_pig)
                                                               .Field("tx_slider", &UI_PiggyBankPanel::tx_slider)
                                                               .Field("tx_heapCount", &UI_PiggyBankPanel::tx_heapCount)
                                                               .Field("tx_buy", &UI_PiggyBankPanel::tx_buy)
                                                               .Field("tx_price", &UI_PiggyBankPanel::tx_price)
                                                               .Field("btn_buy", &UI_PiggyBankPanel::btn_buy)
                                                               .Field("btn_close", &UI_PiggyBankPanel::btn_close);

const Class<UI_PiggyBank> UI_PiggyBank::listed = Class<UI_PiggyBank>("UI_PiggyBank")
                                                     .Field("btn_outIn", &UI_PiggyBank::btn_outIn)
                                                     .Field("redPoint_out", &UI_PiggyBank::redPoint_out)
                                                     .Field("tx_outShowDiamond", &UI_PiggyBank::tx_outShowDiamond)
                                                     .Operation("BtnCallMe", &UI_PiggyBank::BtnCallMe);

void UI_PiggyBank::BtnCallMe()
{
    if (!UI_Store::b_awakeCreatOver) return;
    InitMe();
    // cap is still 0 if InitMe has found no linked pack so far, and ShowBank would divide by it.
    if (b_allIsOver || cap == 0) return;

    Mp_piggyBank = UIManager::uiManager->CallOnceUI("MP_PiggyBank")->Get<UI_PiggyBankPanel>();
    UIManager::uiManager->SetOpenPannel_LastSibling(*Mp_piggyBank->object);
    Mp_piggyBank->btn_close->pressed.Set(*this, &UI_PiggyBank::BtnCloseMe);
    ShowBank();
}

void UI_PiggyBank::ShowBank()
{
    UI_PiggyBankPanel& panel = *Mp_piggyBank;
    panel.Slider_pig->SetValue(float(saved) / float(cap));
    panel.tx_slider->text = std::to_string(saved) + "/" + std::to_string(cap);
    panel.tx_heapCount->text = tx_outShowDiamond->text;

    // Equality is enough, as InitMe never lets saved pass cap.
    const bool b_isEngouth = saved == cap;
    panel.tx_price->text = UI_Store::me->PriceText(pack);
    panel.tx_buy->text = b_isEngouth ? UI_Store::me->PriceText(pack) : LG::St("L_dasui");
    panel.btn_buy->SetEnabled(b_isEngouth);
    UIManager::SetImageGray(*panel.btn_buy->Get<Image>(), !b_isEngouth);
    // ShowBank runs again whenever a battle is counted while the panel is there. Without the
    // clearing, each run would add another handler and one press would call CallWashPop several
    // times.
    panel.btn_buy->pressed.Clear();
    if (b_isEngouth) panel.btn_buy->pressed.Add(*this, [this] { UI_Store::me->CallWashPop(pack); });
}

void UI_PiggyBank::BtnCloseMe()
{
    AudioControl::me->GoGUIAudio("close");
    if (Mp_piggyBank) UIManager::uiManager->CloseOnce(*Mp_piggyBank->object);
}

void UI_PiggyBank::OnStarted()
{
    Ac_InitMe.Bind(*this, &UI_PiggyBank::InitMe);
    Ac_GetOverSet.Bind(*this, &UI_PiggyBank::GetOverSet);
    // The refresh comes first, so that a panel that is already there draws the new values.
    SaveManager::me->battleCounted.Add(*this, [this] {
        Ac_InitMe();
        if (Mp_piggyBank) ShowBank();
    });
    StartRoutine(AwakeSetIE());
}

// The entry takes its place at once, so that its neighbours don't move under a finger.
Routine UI_PiggyBank::AwakeSetIE()
{
    btn_outIn->SetActive(!StoreOffer::LinkagePackShowNext().empty());
    co_await Until([] { return UI_Store::b_awakeCreatOver; });
    co_await Seconds(1);
    InitMe();
}

void UI_PiggyBank::InitMe()
{
    if (b_allIsOver) return;
    if (StoreOffer::PacksOf(GfitPackType::linkagePack).empty()) return LogError("heads.Length <= 0");

    const std::vector<StoreOffer> next = StoreOffer::LinkagePackShowNext();
    if (next.empty()) {
        Log("==========存钱罐全部领取完毕");  // all banks are emptied
        // From here on InitMe returns at once and BtnCallMe opens nothing.
        b_allIsOver = true;
        btn_outIn->SetActive(false);
        if (Mp_piggyBank) Mp_piggyBank->object->DestroyAfter(3);
        return;
    }

    constexpr int diamondsOfBattle = 20;
    pack = next[0];
    cap = pack.LinkageID() == 0 ? 1000 : pack.LinkageID() == 1 ? 3000 : 6000;
    // Each victory is worth 20 diamonds, and victories are cut off before the product: for a cap
    // of 1000, 37 give 740, while 80 count as 50 and give 1000. The caps are multiples of 20, so a
    // full bank equals its cap exactly.
    saved =
        std::min(SaveManager::me->GetUseLocalCount("victoryXunHuanCount"), cap / diamondsOfBattle) * diamondsOfBattle;
    tx_outShowDiamond->text = std::to_string(saved);
    tx_outShowDiamond->object->SetActive(true);
    redPoint_out->SetActive(saved == cap);
}

void UI_PiggyBank::GetOverSet()
{
    // The refresh moves on to the next pack that is left, so the entry already shows the next bank
    // when the panel closes.
    InitMe();
    BtnCloseMe();
}

}  // namespace MyGame
