/*
 * Runs one card of the talent reveal from closed to open. A tap starts OpenIE, which waits for the
 * box, breaks the cover in a style that fits the quality and then shows the book. SetToMe may
 * deliver the book before or after the tap, because the routine reads saveBook only once its first
 * wait is over.
 */
#include "progression/talents/ui_ShowGetTalentChild.h"

#include "account/player/SaveManager.h"
#include "data/Talents.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/drawing/Particles.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/UI_ShowGetTalent.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/Rgb.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<ui_ShowGetTalentChild> ui_ShowGetTalentChild::listed =
    Class<ui_ShowGetTalentChild>("ui_ShowGetTalentChild")
        .Field("cover", &ui_ShowGetTalentChild::cover)
        .Field("im_glow", &ui_ShowGetTalentChild::im_glow)
        .Field("im_front", &ui_ShowGetTalentChild::im_front)
        .Field("ef_Q4", &ui_ShowGetTalentChild::ef_Q4)
        .Field("talentPoint", &ui_ShowGetTalentChild::talentPoint)
        .Field("tx_name", &ui_ShowGetTalentChild::tx_name)
        .Operation("Open", &ui_ShowGetTalentChild::Open);

void ui_ShowGetTalentChild::ShowClosed()
{
    object->SetActive(true);
    // The enabled button doubles as the mark of an unopened card, which Open checks.
    Get<Button>()->SetEnabled(true);
    saveBook = nullptr;
    tx_name->text.clear();
    Animator::Fire(*cover, "Closed");
}

void ui_ShowGetTalentChild::SetToMe(UI_TalentBookItem& book, const std::string& revealType)
{
    // Only a hidden card is reset. Resetting a visible one would close it again and enable its
    // button, although the player may have tapped it already.
    if (!object->IsActiveSelf()) ShowClosed();
    saveBook = book;
    type = revealType;
    book.object->SetParent(talentPoint.Get(), Keep::local);
    // Scale 0 hides the book without deactivating it; ShowBook sets it back to 1.
    book.object->SetLocalScale(Vec3(0));
}

void ui_ShowGetTalentChild::Open()
{
    if (!object->IsActive() || !Get<Button>()->IsEnabled()) return;
    // Switching the button off makes a second call return above, so a card starts one routine
    // until it is closed again.
    Get<Button>()->SetEnabled(false);
    co_open = StartRoutine(OpenIE());
    UI_ShowGetTalent::Action_CloseBtnActive(false);
}

// The better the talent, the longer the player is kept waiting for it.
Routine ui_ShowGetTalentChild::OpenIE()
{
    co_await Ended(StartRoutine(UI_ShowGetTalent::WaitForBoxIE()));
    // Without a book the card still breaks, as quality 0, and ShowBook is skipped.
    const int quality = saveBook ? saveBook->qualityID : 0;
    Break(quality);
    co_await Seconds(quality > 1 ? 1.5f : 0.5f);
    if (saveBook) ShowBook();
    UI_ShowGetTalent::Action_ShowCloseButton();
}

void ui_ShowGetTalentChild::Break(int quality)
{
    // Qualities 0 and 1 get the plain break; from 2 up come the stronger effect, sound and
    // animation, and the sparks: red for 4, orange for the others.
    const bool b_great = quality > 1;
    im_glow->colour = UIManager::GetQualityTextColor32(quality);
    im_front->sprite = UIManager::GetRoleQuality_A_Sprite(quality);
    UIEffectManager::me->CallUIEffectFrmChild(b_great ? UIEffect::cardBest : UIEffect::card, object->Position());
    AudioControl::me->GoGUIAudioFormChild(b_great ? GuiSound::cardCrackBest : GuiSound::cardCrack);
    Animator::Fire(*cover, b_great ? "Break_Q4" : "Break");
    if (!b_great) return;
    for (const Ref<ParticleSystem>& sparks : ef_Q4->GetAllBelow<ParticleSystem>(true))
        sparks->startColour = Rgb(quality == 4 ? 0xFF001E : 0xFF8000);
}

void ui_ShowGetTalentChild::ShowBook()
{
    saveBook->object->SetLocalScale(Vec3(1));
    tx_name->text = LG::St(SaveManager::me->dataTalent[saveBook->_talentLine].name);
    Animator::Fire(*talentPoint, "Awake");
    // "item7" gets no animation on the book; a type other than "new" and "starUp" falls through to
    // "ChipUp".
    if (type != "item7")
        Animator::Fire(*saveBook->object, type == "new" ? "New" : type == "starUp" ? "StarUp" : "ChipUp");
}

}  // namespace MyGame
