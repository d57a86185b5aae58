#include "progression/summon/NormalModeGaChaChoice.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "economy/store/UI_RoleOncePackManager.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/summon/UI_GaChaCard.h"
#include "rules/Summon.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_PopLong.h"

namespace MyGame {

using namespace engine;

const Class<NormalModeGaChaChoice> NormalModeGaChaChoice::listed =
    Class<NormalModeGaChaChoice>("NormalModeGaChaChoice")
        .Field("b_iAmOpen", &NormalModeGaChaChoice::b_iAmOpen)
        .Field("pagePannel", &NormalModeGaChaChoice::pagePannel)
        .Field("page_cards", &NormalModeGaChaChoice::page_cards)
        .Field("im_leftPageBtn", &NormalModeGaChaChoice::im_leftPageBtn)
        .Field("im_rightPageBtn", &NormalModeGaChaChoice::im_rightPageBtn)
        .Field("btn_buy_one", &NormalModeGaChaChoice::btn_buy_one)
        .Field("btn_buy_ten", &NormalModeGaChaChoice::btn_buy_ten)
        .Field("im_upPoolRole_A", &NormalModeGaChaChoice::im_upPoolRole_A)
        .Field("im_upPoolRole_B", &NormalModeGaChaChoice::im_upPoolRole_B)
        .Field("tx_upPoolRemainTime", &NormalModeGaChaChoice::tx_upPoolRemainTime)
        .Field("slider_progress", &NormalModeGaChaChoice::slider_progress)
        .Field("slider_text", &NormalModeGaChaChoice::slider_text)
        .Field("slider_progress_pjLevel", &NormalModeGaChaChoice::slider_progress_pjLevel)
        .Field("slider_text_pjLevel", &NormalModeGaChaChoice::slider_text_pjLevel)
        .Field("tx_pjLevel", &NormalModeGaChaChoice::tx_pjLevel)
        .Operation("BtnOpenSet", &NormalModeGaChaChoice::BtnOpenSet)
        .Operation("BtnCloseSet", &NormalModeGaChaChoice::BtnCloseSet)
        .Operation("MovePage", &NormalModeGaChaChoice::MovePage);

// What can be summoned on each page; 0: nothing.
struct SummonPage {
    int kindOfOne, kindOfTen;
};
constexpr SummonPage pages[] = {{0, 2}, {1, 2}, {3, 4}};
constexpr int lastPage = 2;

void NormalModeGaChaChoice::OnStarted() { SetUpPoolRoleCard(); }

void NormalModeGaChaChoice::BtnOpenSet()
{
    b_iAmOpen = true;
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    AudioControl::me->MusicMute(true);
    const bool b_tenTickets = SaveManager::me->Stock(Item::roleTicket) >= 10;
    BtnMovePageTo(b_tenTickets ? 0 : _selectPos);
    ResetMe();
}

void NormalModeGaChaChoice::BtnCloseSet()
{
    b_iAmOpen = false;
    UIManager::uiManager->SetClosePannel(*object);
    AudioControl::me->MusicMute(false);
    if (_lastNewQ4Role > 0) UI_RoleOncePackManager::Ac_CallRolePackPop(_lastNewQ4Role);
    _lastNewQ4Role = -1;
}

// ==== pages

void NormalModeGaChaChoice::BtnMovePageTo(int selectPos)
{
    constexpr float pageWidth = 700, pageTime = 0.2f;
    _selectPos = std::clamp(selectPos, 0, lastPage);
    Tween::StopAll(*pagePannel);
    Tween::MoveAnchored(*pagePannel, {-pageWidth * float(_selectPos - 1), pagePannel->Anchored().y}, pageTime);
    for (int page = 0; page <= lastPage; ++page)
        Tween::Scale(*page_cards[page], page == _selectPos ? 1 : 0.8f, pageTime);

    im_leftPageBtn->SetActive(_selectPos > 0);
    im_rightPageBtn->SetActive(_selectPos < lastPage);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::move);
    ResetMe();
}

void NormalModeGaChaChoice::MovePage(bool b_next) { BtnMovePageTo(_selectPos + (b_next ? 1 : -1)); }

bool NormalModeGaChaChoice::Handles(PointerEvent::Kind kind) const
{
    return kind == PointerEvent::beginDrag || kind == PointerEvent::drag;
}

// A swipe turns one page, however long it is.
void NormalModeGaChaChoice::OnPointer(const PointerEvent& event)
{
    constexpr float swipe = 27;
    const float before = event.kind == PointerEvent::beginDrag ? 0 : fingerSegmentX;
    fingerSegmentX = before + event.moved.x;
    if (std::abs(before) <= swipe && std::abs(fingerSegmentX) > swipe) MovePage(fingerSegmentX < 0);
}

void NormalModeGaChaChoice::ResetMe()
{
    const auto [kindOfOne, kindOfTen] = pages[_selectPos];
    ShowPrice(*btn_buy_one, kindOfOne);
    ShowPrice(*btn_buy_ten, kindOfTen);

    const int points = SaveManager::me->list_GachaPointDetail[kindOfTen == 4 ? 1 : 0];
    slider_progress->SetValue(float(points) / Rules::summonPointsForSure);
    slider_text->text = std::to_string(points) + "/" + std::to_string(Rules::summonPointsForSure);
    ShowPijiuLevelProgress();
}

void NormalModeGaChaChoice::ShowPrice(Button& button, int _selectType)
{
    button.object->SetActive(_selectType != 0);
    if (!_selectType) return;

    const SaveManager& player = *SaveManager::me;
    const ItemCount price = Rules::OfferOfSummon(_selectType).price;
    button.object->Find("im_price")->Get<Image>()->sprite = player.dataItemM[price.item].icon;
    button.object->Find("tx_price")->Get<Text>()->text = std::to_string(price.count);
    button.pressed.Set(*this, [this, _selectType] { BuyGacha(_selectType); });
}

// Each level takes so many more summons than the one before.
void NormalModeGaChaChoice::ShowPijiuLevelProgress()
{
    const SaveManager& player = *SaveManager::me;
    constexpr int topLevel = 10;
    int done = player.list_GachaPointDetail[2];
    const int level = Rules::SummonLevel(player.dataGachaRole, done);
    tx_pjLevel->text = LG::St("L_CT_01") + std::to_string(level);
    if (level == topLevel) {
        slider_progress_pjLevel->SetValue(1);
        slider_text_pjLevel->text = "MAX";
        return;
    }
    for (int line = 0; line < level - 1; ++line) done -= int(player.dataGachaRole[line]._count);
    const int size = int(player.dataGachaRole[level - 1]._count);
    slider_progress_pjLevel->SetValue(float(done) / float(size));
    slider_text_pjLevel->text = std::to_string(done) + "/" + std::to_string(size);
}

// ==== paying

void NormalModeGaChaChoice::BuyGacha(int _selectType)
{
    SaveManager& player = *SaveManager::me;
    const ItemCount price = Rules::OfferOfSummon(_selectType).price;
    if (player.Stock(price.item) >= price.count) {
        player.SetItemToLocal(price.item, int(price.count), false);
        NormalModeGaChaRole::me->Cloud_GachaRole(_selectType);
    } else if (price.item == Item::diamonds) {
        UI_GetWay::me->CallSetMe(Item::diamonds);
    } else {
        UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    }
}

// ==== roles that come more often for a while

void NormalModeGaChaChoice::SetUpPoolRoleCard()
{
    const SaveManager& player = *SaveManager::me;
    const std::vector<int>* roles = nullptr;
    std::string end;
    int minutesLeft = 0;
    for (const auto& [until, pool] : player.hasSpecialHoliday.GachaUpPool) {
        const int minutes = SaveManager::TwoDifferTimeMinutes(player.serverNowTime, until);
        if (minutes < 0 || pool.size() < 2 || (roles && minutes >= minutesLeft)) continue;
        roles = &pool;
        end = until;
        minutesLeft = minutes;
    }
    if (!roles) return Log("No available GachaUpPool data found.");

    for (const Ref<Text>& text : tx_upPoolRemainTime)
        text->text = SaveManager::GetDifferTimeStringNotMinutes(player.serverNowTime, end);
    ShowUpRole(im_upPoolRole_A, (*roles)[0]);
    ShowUpRole(im_upPoolRole_B, (*roles)[1]);
    UI_PopLong::upPoolRoleA_LG = player.dataTankM[(*roles)[0]].name;
    UI_PopLong::upPoolRoleB_LG = player.dataTankM[(*roles)[1]].name;
}

void NormalModeGaChaChoice::ShowUpRole(const std::vector<Ref<Object>>& places, int chKey)
{
    for (const Ref<Object>& place : places) {
        place->GetBelow<UI_GaChaCard>()->SetCard({chKey});
        place->Get<Button>()->pressed.Add(*this, [chKey] { LobbyManager::me->CallMP_PopRoleDesSet(chKey); });
    }
}

}  // namespace MyGame
