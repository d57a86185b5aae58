#include "progression/talents/ui_ShowGetTalentChild.h"

#include "account/player/SaveManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/TalentTexts.h"
#include "progression/talents/UI_TalentStarLook.h"
#include "rules/Talents.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<ui_ShowGetTalentChild> ui_ShowGetTalentChild::listed =
    Class<ui_ShowGetTalentChild>("ui_ShowGetTalentChild")
        .Field("face", &ui_ShowGetTalentChild::face)
        .Field("tx_name", &ui_ShowGetTalentChild::tx_name)
        .Field("slider_star", &ui_ShowGetTalentChild::slider_star)
        .Field("im_newMark", &ui_ShowGetTalentChild::im_newMark)
        .Field("im_starUpMark", &ui_ShowGetTalentChild::im_starUpMark)
        .Field("im_item7Mark", &ui_ShowGetTalentChild::im_item7Mark)
        .Field("tx_chipCount", &ui_ShowGetTalentChild::tx_chipCount)
        .Field("im_glow", &ui_ShowGetTalentChild::im_glow);

void ui_ShowGetTalentChild::OnStarted() { Get<Button>()->pressed.Add(*this, &ui_ShowGetTalentChild::DoPointer); }

void ui_ShowGetTalentChild::ShowClosed()
{
    StopRoutine(co_open);
    talent.reset();
    b_isOpen = false;
    Animator::Fire(*object, "Closed");
}

void ui_ShowGetTalentChild::DoPointer()
{
    if (!b_isOpen) return Open();
    const int line = talent->talentLine;
    UI_TalentStarLook::me->CallMeTalentDes(UIManager::GetDescriptionWithoutTitle(GetTalentDes(line, 1, 1)), line);
}

void ui_ShowGetTalentChild::Open()
{
    if (!co_open && !b_isOpen) co_open = StartRoutine(OpenIE());
}

// The better the talent, the longer the player is kept waiting for it.
Routine ui_ShowGetTalentChild::OpenIE()
{
    co_await Until([this] { return talent.has_value(); });
    ShowTalent();
    const int quality = int(SaveManager::me->dataTalent[talent->talentLine].quality);
    const bool b_great = quality >= 2;
    im_glow->colour = UIManager::QualityColor(quality);
    Animator::Fire(*object, b_great ? "Break_Q4" : "Break");
    AudioControl::me->GoGUIAudioFormChild(b_great ? GuiSound::cardCrackBest : GuiSound::cardCrack);
    co_await Seconds(b_great ? 1.5f : 0.5f);
    b_isOpen = true;
}

void ui_ShowGetTalentChild::ShowTalent()
{
    const TalentDataClass& row = SaveManager::me->dataTalent[talent->talentLine];
    const int quality = int(row.quality);
    face->Show(talent->talentLine, Rules::TalentStar(talent->chips, quality), 0);
    tx_name->text = LG::St(row.name);
    TalentFace::SliderShow(*slider_star, talent->talentLine, talent->chips);
    im_newMark->SetActive(talent->gain == DrawnTalent::newTalent);
    im_starUpMark->SetActive(talent->gain == DrawnTalent::newStar);
    im_item7Mark->SetActive(talent->gain == DrawnTalent::experience);
    tx_chipCount->text = "+" + std::to_string(Rules::OneMoreTalent(quality, true, talent->chips).experience);
}

}  // namespace MyGame
