#include "progression/summon/NormalModeGaChaShowCard.h"

#include "account/player/SaveManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/summon/UI_GaChaCard.h"
#include "progression/summon/UI_NewRoleBox.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/popups/GoldActionManager.h"

namespace MyGame {

using namespace engine;

const Class<NormalModeGaChaShowCard> NormalModeGaChaShowCard::listed =
    Class<NormalModeGaChaShowCard>("NormalModeGaChaShowCard")
        .Field("carBox_1", &NormalModeGaChaShowCard::carBox_1)
        .Field("showCard", &NormalModeGaChaShowCard::showCard)
        .Field("glows", &NormalModeGaChaShowCard::glows)
        .Field("tx_cardCount", &NormalModeGaChaShowCard::tx_cardCount)
        .Field("btn_skip", &NormalModeGaChaShowCard::btn_skip)
        .Field("Btn_Select", &NormalModeGaChaShowCard::Btn_Select)
        .Field("moreCardsOverShow", &NormalModeGaChaShowCard::moreCardsOverShow)
        .Field("moreCards", &NormalModeGaChaShowCard::moreCards)
        .Field("btn_moreOverBack", &NormalModeGaChaShowCard::btn_moreOverBack)
        .Field("newRoleBox", &NormalModeGaChaShowCard::newRoleBox)
        .Operation("BtnNext", &NormalModeGaChaShowCard::BtnNext)
        .Operation("BtnMarkSkip", &NormalModeGaChaShowCard::BtnMarkSkip)
        .Operation("CloseMe", &NormalModeGaChaShowCard::CloseMe);

void NormalModeGaChaShowCard::OnStarted()
{
    UIManager::uiManager->leavingPages.Add(*this, &NormalModeGaChaShowCard::CloseMe);
}

void NormalModeGaChaShowCard::Show_Idle(bool b_tenGacha)
{
    b_skip = false;
    for (const Ref<Object>& hidden : {btn_skip, Btn_Select, moreCardsOverShow}) hidden->SetActive(false);
    tx_cardCount->object->Parent()->SetActive(b_tenGacha);
    tx_cardCount->text = "×9";
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    carBox_1->SetActive(true);
    Animator::Fire(*carBox_1, "Active");
}

void NormalModeGaChaShowCard::Show_Card(const std::vector<SummonedRole>& cards)
{
    StopAllRoutines();
    StartRoutine(Show_CardIE(cards));
}

void NormalModeGaChaShowCard::CloseMe()
{
    StopAllRoutines();
    UIManager::uiManager->SetClosePannel(*object);
}

void NormalModeGaChaShowCard::ShowNewRoleBox(int chKey) { newRoleBox->ShowMe(chKey); }

Routine NormalModeGaChaShowCard::Show_CardIE(std::vector<SummonedRole> cards)
{
    constexpr float cardArrives = 0.4f;
    btn_skip->SetActive(cards.size() > 1);
    size_t turned = 0;
    for (; turned < cards.size() && !b_skip; ++turned) {
        const size_t left = cards.size() - 1 - turned;
        tx_cardCount->object->Parent()->SetActive(left > 0);
        tx_cardCount->text = "×" + std::to_string(left);
        Btn_Select->SetActive(false);
        if (turned > 0) Animator::Fire(*carBox_1, "Active");
        co_await Seconds(cardArrives);
        co_await Ended(StartRoutine(ShowOneOverIE(cards[turned])));
        co_await Until([this] { return b_next || b_skip; });
    }
    if (cards.size() > 1) {
        StartRoutine(Show_CardMoreIE(cards, turned));
    } else {
        GoldActionManager::Action_ShowOnlyOneCard(cards[0].chKey);
        CloseMe();
    }
}

Routine NormalModeGaChaShowCard::ShowOneOverIE(SummonedRole card)
{
    const int quality = SaveManager::me->GetTankQuality(card.chKey);
    const bool b_high = quality > 1;
    showCard->SetCard(card);
    for (const Ref<Image>& glow : glows) glow->colour = UIManager::QualityColor(quality);

    Animator::Fire(*carBox_1, b_high ? "Open_Q4" : "Open");
    if (b_high) {
        AudioControl::me->GoGUIAudioFormChild(GuiSound::cardGood);
        co_await Seconds(1);
    }
    AudioControl::me->GoGUIAudioFormChild(GuiSound::card);
    co_await Seconds(card.b_new ? 0.9f : 0.35f);
    if (card.b_new) {
        ShowNewRoleBox(card.chKey);
        co_await Until([this] { return !newRoleBox->b_iAmOpen; });
    }
    b_next = false;
    Btn_Select->SetActive(true);
}

// All of them side by side. New roles that were skipped are introduced as their cards land.
Routine NormalModeGaChaShowCard::Show_CardMoreIE(std::vector<SummonedRole> cards, size_t introduced)
{
    for (const Ref<Object>& hidden : {carBox_1, btn_skip, Btn_Select, tx_cardCount->object->Parent(), btn_moreOverBack})
        hidden->SetActive(false);
    for (const Ref<UI_GaChaCard>& card : moreCards) card->object->SetActive(false);
    moreCardsOverShow->SetActive(true);

    for (size_t i = 0; i < std::min(cards.size(), moreCards.size()); ++i) {
        Object& card = *moreCards[i]->object;
        moreCards[i]->SetCard(cards[i]);
        card.SetActive(true);
        card.SetLocalScale(Vec3(0.2f));
        Tween::Scale(card, 1, 0.25f).Ease(Ease::outBack);
        AudioControl::me->GoGUIAudioFormChild(GuiSound::lift);
        co_await Seconds(0.05f);
        if (i < introduced || !cards[i].b_new) continue;
        ShowNewRoleBox(cards[i].chKey);
        co_await Until([this] { return !newRoleBox->b_iAmOpen; });
    }
    btn_moreOverBack->SetActive(true);
}

}  // namespace MyGame
