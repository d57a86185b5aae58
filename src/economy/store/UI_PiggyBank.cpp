#include "economy/store/UI_PiggyBank.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_PiggyBank> UI_PiggyBank::listed = Class<UI_PiggyBank>("UI_PiggyBank")
                                                     .Field("slider_pig", &UI_PiggyBank::slider_pig)
                                                     .Field("tx_slider_pig", &UI_PiggyBank::tx_slider_pig)
                                                     .Field("tx_buy", &UI_PiggyBank::tx_buy)
                                                     .Field("btn_buy", &UI_PiggyBank::btn_buy)
                                                     .Field("btn_piggyBank", &UI_PiggyBank::btn_piggyBank)
                                                     .Field("tx_outShowDiamond", &UI_PiggyBank::tx_outShowDiamond)
                                                     .Operation("BtnCallMe", &UI_PiggyBank::BtnCallMe)
                                                     .Operation("BtnCloseMe", &UI_PiggyBank::BtnCloseMe)
                                                     .Operation("BtnBuy", &UI_PiggyBank::BtnBuy);

constexpr int diamondsOfBattle = 20;

void UI_PiggyBank::OnStarted()
{
    SaveManager::Action_BattleCounted.Bind(*this, &UI_PiggyBank::InitMe);
    UI_Store::me->bought.Add(*this, &UI_PiggyBank::InitMe);
    InitMe();
}

void UI_PiggyBank::BtnCallMe() { UIManager::uiManager->SetOpenPannel_LastSibling(*object); }
void UI_PiggyBank::BtnCloseMe() { UIManager::uiManager->SetClosePannel(*object); }

void UI_PiggyBank::BtnBuy()
{
    BtnCloseMe();
    UI_Store::me->CallWashPop(pack);
}

void UI_PiggyBank::InitMe()
{
    const std::vector<StoreOffer> packs = StoreOffer::PacksOf(GfitPackType::linkagePack);
    const auto next = std::ranges::find_if(packs, [](const StoreOffer& offer) { return offer.Remaining() > 0; });
    btn_piggyBank->SetActive(next != packs.end());
    if (next == packs.end()) return;

    pack = *next;
    const int room = int(Rules::ReadPack(SaveManager::me->dataPackM[pack.Row()._line].id).items[0].count);
    const int saved = std::min(SaveManager::me->GetUseLocalCount("victoryXunHuanCount") * diamondsOfBattle, room);
    const bool b_full = saved == room;
    slider_pig->SetValue(float(saved) / float(room));
    tx_slider_pig->text = std::to_string(saved) + "/" + std::to_string(room);
    tx_outShowDiamond->text = "💎" + std::to_string(saved);
    btn_piggyBank->FindChild("redPoint")->SetActive(b_full);

    tx_buy->text = b_full ? pack.Price() : LG::St("L_dasui");
    btn_buy->SetEnabled(b_full);
    UIManager::SetImageGray(*btn_buy->Get<Image>(), !b_full);
}

}  // namespace MyGame
