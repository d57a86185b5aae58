/*
 * Plays the reveal of a summon as timed routines on one panel. Show_Idle lays out the face-down
 * stage, and Show_Card or Show_Card_More then takes the results from NormalModeGaChaRole::me, so
 * that list has to be filled before either is called. Ten cards pass through ShowOneOverIE one
 * after another and end in ShowGridIE, while a single card goes straight to the way back. The
 * buttons do not steer the routines directly: they change _child and b_skip, which the routines
 * poll.
 */
#include "progression/summon/NormalModeGaChaShowCard.h"

#include <algorithm>
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/summon/UI_GaChaCard.h"
#include "progression/summon/UI_NewRoleBox.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;

const Class<NormalModeGaChaShowCard> NormalModeGaChaShowCard::listed =
    Class<NormalModeGaChaShowCard>("NormalModeGaChaShowCard")
        .Field("carBox_1", &NormalModeGaChaShowCard::carBox_1)
        .Field("showPanel_Wait", &NormalModeGaChaShowCard::showPanel_Wait)
        .Field("showPanel_Show", &NormalModeGaChaShowCard::showPanel_Show)
        .Field("showPanel_Show_Card", &NormalModeGaChaShowCard::showPanel_Show_Card)
        .Field("glows", &NormalModeGaChaShowCard::glows)
        .Field("ef_Q4_showOver", &NormalModeGaChaShowCard::ef_Q4_showOver)
        .Field("tx_cardCount", &NormalModeGaChaShowCard::tx_cardCount)
        .Field("btn_select_1", &NormalModeGaChaShowCard::btn_select_1)
        .Field("btn_skip", &NormalModeGaChaShowCard::btn_skip)
        .Field("moreCardsOverShow", &NormalModeGaChaShowCard::moreCardsOverShow)
        .Field("moreCards", &NormalModeGaChaShowCard::moreCards)
        .Field("btn_moreOverBack", &NormalModeGaChaShowCard::btn_moreOverBack)
        .Field("newRoleBox", &NormalModeGaChaShowCard::newRoleBox)
        .Operation("BtnMarkSkip", &NormalModeGaChaShowCard::BtnMarkSkip)
        .Operation("BtnInLuckTimeColseSet", &NormalModeGaChaShowCard::BtnInLuckTimeColseSet);

// The box for new roles is a panel of its own that CloseMe does not touch, so leaving the page has
// to close both.
void NormalModeGaChaShowCard::OnStarted()
{
    UIManager::uiManager->SetChildClosePannel(*object);
    UIManager::uiManager->leavingPages.Add(*this, [this] {
        CloseMe();
        newRoleBox->BtnClose();
    });
}

// ---- waiting

void NormalModeGaChaShowCard::Show_Idle(bool b_tenGacha)
{
    // A reveal that is still running would go on switching the same objects, so it ends before the
    // stage is laid out again.
    StopAllRoutines();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    ItemManager::me->goldExpCom->HideAll();
    carBox_1->SetActive(true);
    for (const Ref<Object>& hidden : {btn_skip, moreCardsOverShow, btn_moreOverBack}) hidden->SetActive(false);
    ShowWait();
    // The first of ten already lies on the stage, which leaves nine to come. A single card hides
    // the whole counter, so its "0" is not seen.
    tx_cardCount->text = b_tenGacha ? "9" : "0";
    tx_cardCount->object->Parent()->SetActive(b_tenGacha);
}

// Puts the stage back to face down, for the first card and again between the cards of ten. The
// button to the next card goes away here and comes back at the end of ShowOneOverIE, so the player
// cannot go on before a card has opened.
void NormalModeGaChaShowCard::ShowWait()
{
    showPanel_Show->SetActive(false);
    ef_Q4_showOver->SetActive(false);
    btn_select_1->object->SetActive(false);
    Animator::Fire(*showPanel_Wait, "Active");
}

// ---- one card

void NormalModeGaChaShowCard::Show_Card()
{
    tx_cardCount->object->Parent()->SetActive(false);
    // at() throws on an empty list. The card is passed by value, so the routine keeps its own copy
    // across its waits even if the list changes.
    StartRoutine(ShowOneOverIE(NormalModeGaChaRole::me->list_gachaChKeys.at(0), btn_moreOverBack));
}

// Turns over one card and shows wayOn last: the way back for a single summon, the button to the
// next card within ten. The face is filled before the animation starts, so it is ready when the
// card turns.
Routine NormalModeGaChaShowCard::ShowOneOverIE(SummonedRole card, Ref<Object> wayOn)
{
    const int quality = SaveManager::me->GetTankQuality(card.chKey);
    showPanel_Show_Card->SetCard(card, b_carIsNewRole);
    // Grade 0 gives a scale of 1, grade 1 gives 1.08, and grade 2 or higher stays at 1.16.
    showPanel_Show->SetLocalScale(Vec3(1 + 0.08f * float(std::min(quality, 2))));  // better ones are larger
    for (const Ref<Image>& glow : glows) glow->colour = UIManager::GetQualityTextColor32(quality);

    // From grade 2 on the opening takes a full second, and the effect with its second sound
    // follows after that wait. Lower grades are through in 0.15 seconds.
    if (quality > 1) {
        AudioControl::me->GoGUIAudioFormChild(GuiSound::cardGood);
        Animator::Fire(*showPanel_Wait, "Open_Q4");
        co_await Seconds(1);
        ef_Q4_showOver->SetActive(true);
        AudioControl::me->GoGUIAudioFormChild(GuiSound::card);
    } else {
        Animator::Fire(*showPanel_Wait, "Open");
        co_await Seconds(0.15f);
    }
    // The extra second leaves the card in view before the box opens over it. The routine does not
    // wait for the box to close, so wayOn is switched on right after it opens.
    if (card.b_new) {
        co_await Seconds(1);
        ShowNewRoleBox(card.chKey, 2);
    }
    wayOn->SetActive(true);
}

// ---- ten

void NormalModeGaChaShowCard::Show_Card_More()
{
    StartRoutine(Show_Card_MoreIE(NormalModeGaChaRole::me->list_gachaChKeys));
}

Routine NormalModeGaChaShowCard::Show_Card_MoreIE(std::vector<SummonedRole> cards)
{
    // Both are left over from the previous summon. An old b_skip would end the loop before its
    // first card.
    _child = 0;
    b_skip = false;
    btn_skip->SetActive(true);
    btn_select_1->pressed.Set(*this, [this] { ++_child; });
    for (size_t i = 0; i < cards.size() && !b_skip; ++i) {
        // Comparing with the count taken before the card opens means that the press needs no flag
        // to be reset for the next card.
        const int before = _child;
        const RoutineHandle opening = StartRoutine(ShowOneOverIE(cards[i], btn_select_1->object));
        co_await Until([this, before] { return _child != before || b_skip; });
        // A skip can come in the middle of an opening. Without this stop the rest of it would
        // still bring up the new-role box or the next button over the grid.
        StopRoutine(opening);
        if (b_skip || i + 1 == cards.size()) break;

        // Counts the cards behind the one now being laid down: after the first of ten, 10 - 0 - 2
        // = 8. The break above guarantees that another card follows, so the unsigned subtraction
        // cannot wrap.
        const size_t toCome = cards.size() - i - 2;
        tx_cardCount->text = std::to_string(toCome);
        tx_cardCount->object->Parent()->SetActive(toCome > 0);
        ShowWait();
        // A skip during this pause is caught by the loop's condition.
        co_await Seconds(0.5f);
    }
    StartRoutine(ShowGridIE(cards));
}

// All of them side by side. After a skip the new roles are introduced as their cards land.
Routine NormalModeGaChaShowCard::ShowGridIE(std::vector<SummonedRole> cards)
{
    for (const Ref<Object>& hidden :
         {carBox_1, btn_skip, btn_select_1->object, tx_cardCount->object->Parent(), btn_moreOverBack})
        hidden->SetActive(false);
    // Slots may still show an earlier summon, and one with fewer cards than slots would leave
    // those faces standing.
    for (const Ref<UI_GaChaCard>& card : moreCards) card->object->SetActive(false);
    moreCardsOverShow->SetActive(true);

    for (size_t i = 0; i < std::min(cards.size(), moreCards.size()); ++i) {
        Object& card = *moreCards[i]->object;
        moreCards[i]->SetCard(cards[i], b_carIsNewRole);
        card.SetActive(true);
        // Starts at a fifth of its size and springs to full size in 0.25 seconds. The next card
        // follows after 0.05, so several are moving at once unless a box interrupts them.
        card.SetLocalScale(Vec3(0.2f));
        Tween::Scale(card, 1, 0.25f).Ease(Ease::outBack);
        AudioControl::me->GoGUIAudioFormChild(GuiSound::lift);
        co_await Seconds(0.05f);
        // Without a skip the new roles were introduced one by one already. After a skip the grid
        // halts at each new role until its box is closed; ShowMe raises b_iAmOpen at once, so the
        // wait does not fall through.
        if (!b_skip || !cards[i].b_new) continue;
        ShowNewRoleBox(cards[i].chKey, 2);
        co_await Until([this] { return !newRoleBox->b_iAmOpen; });
    }
    btn_moreOverBack->SetActive(true);
}

// ---- leaving, and what others ask for

void NormalModeGaChaShowCard::BtnInLuckTimeColseSet()
{
    // Clears the flag and tests its old value in one step, so a second call does not restore the
    // blur and the time scale again.
    if (!std::exchange(b_nowIsLuckTime, false)) return;
    UIManager::uiManager->ClearBlur();
    UIManager::uiManager->RebackTimeScale();
}

void NormalModeGaChaShowCard::CloseMe()
{
    // Comes first so that no waiting routine wakes up later and switches parts of the closed panel
    // on.
    StopAllRoutines();
    moreCardsOverShow->SetActive(false);
    UIManager::uiManager->SetClosePannel(*object);
}

void NormalModeGaChaShowCard::ShowNewRoleBox(int chKey, int actionType) { newRoleBox->ShowMe(chKey, actionType); }

}  // namespace MyGame
