#include "economy/rewards/UI_DeportationAni.h"

#include "account/player/SaveManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/RandomBoxes.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_DeportationAni> UI_DeportationAni::me;
bool UI_DeportationAni::aniGoing = false;

const Class<UI_DeportationAni> UI_DeportationAni::listed =
    Class<UI_DeportationAni>("UI_DeportationAni")
        .Static("me", &UI_DeportationAni::me)
        .Static("aniGoing", &UI_DeportationAni::aniGoing)
        .Field("im_randomBoxON", &UI_DeportationAni::im_randomBoxON)
        .Field("im_randomBoxOFF", &UI_DeportationAni::im_randomBoxOFF)
        .Field("tx_openBoxCount", &UI_DeportationAni::tx_openBoxCount)
        .Operation("AniOFF", &UI_DeportationAni::AniOFF)
        .Operation("CallAudioChildID", &UI_DeportationAni::CallAudioChildID);

void UI_DeportationAni::ShowOpenTalentBox(int quality, int openCount)
{
    aniGoing = true;
    tx_openBoxCount->text = "x" + std::to_string(openCount);
    im_randomBoxOFF->sprite = SaveManager::me->dataItemM[Rules::boxQualities[quality].item].icon;
    im_randomBoxON->sprite = UIManager::GetRandomBox(quality);

    AudioControl::me->GoGUIAudioFormChild(GuiSound::rolling);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    UIManager::uiManager->ShowCanvasFreezeMask();
    Animator::Fire(*object, "OpenBox");
}

void UI_DeportationAni::HideMe()
{
    aniGoing = false;
    AudioControl::me->GoGUIAudioFormChild(GuiSound::awaken);
    UIManager::uiManager->HideCanvasFreezeMask();
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_DeportationAni::CallAudioChildID(int slot) { AudioControl::me->GoGUIAudioFormChild(GuiSound(slot)); }

}  // namespace MyGame
