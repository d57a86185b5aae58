#include "battle/hud/UI_XunHuanShowOver.h"

#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<UI_XunHuanShowOver> UI_XunHuanShowOver::listed =
    engine::Class<UI_XunHuanShowOver>("UI_XunHuanShowOver").Field("tx_title", &UI_XunHuanShowOver::tx_title);

void UI_XunHuanShowOver::ShowNextWave()
{
    UIManager::uiManager->SetChildOpenPannel(*object);
    tx_title->text = "GO!!";
    GameManager::HoldBattle(*this);
    AudioControl::me->StopMusic();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::wave);

    StopAllRoutines();
    StartRoutine(OnlyHideAndSetIE());
}

engine::Routine UI_XunHuanShowOver::OnlyHideAndSetIE()
{
    co_await engine::Seconds(5);
    GameManager::ReleaseBattle(*this);
    AudioControl::me->GoBattleMusic();
    object->SetActive(false);
}

}  // namespace MyGame
