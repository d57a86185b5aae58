/*
 * Announces either the next wave or, when b_xunhuanGoNext is set, the next stage, and hides itself
 * after a delay. For a stage it also holds the battle and stops the music, which OnlyHideAndSetIE
 * takes back at the end.
 */
#include "battle/hud/UI_XunHuanShowOver.h"

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/LevelData.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<UI_XunHuanShowOver> UI_XunHuanShowOver::listed =
    engine::Class<UI_XunHuanShowOver>("UI_XunHuanShowOver")
        .Field("tx_stage", &UI_XunHuanShowOver::tx_stage)
        .Field("tx_title", &UI_XunHuanShowOver::tx_title);

void UI_XunHuanShowOver::ShowNextWave(int _nextWave, bool b_xunhuanGoNext)
{
    // The timer of an earlier announcement would otherwise hide this one too soon.
    StopAllRoutines();
    const int stage = LevelData::XunHuanDataLine(SaveManager::me->_getLevelID) + 1;
    tx_stage->text = b_xunhuanGoNext ? UIManager::ReplaceF1(LG::St("L_lv_layer"), std::to_string(stage)) : "";
    if (b_xunhuanGoNext) {
        UIManager::uiManager->SetChildOpenPannel(*object);
        tx_title->text = "GO!!";
        GameManager::HoldBattle(*this);
        AudioControl::me->StopMusic(View::battle);
        AudioControl::me->GoGUIAudioFormChild(GuiSound::wave);
    } else {
        UIManager::uiManager->SetChildOpenPannel_NoAniAuido(*object);
        tx_title->text = UIManager::ReplaceF1(LG::St("L_dif1bolaixi"), std::to_string(_nextWave + 1));
        engine::Animator::Fire(*object, "Wave");
    }
    StartRoutine(OnlyHideAndSetIE(b_xunhuanGoNext ? 5 : 3, b_xunhuanGoNext));
}

engine::Routine UI_XunHuanShowOver::OnlyHideAndSetIE(float _delay, bool b_xunhuanGoNext)
{
    co_await engine::Seconds(_delay);
    // Runs after a plain wave too, so a hold whose own timer was stopped by a later call still
    // ends.
    GameManager::ReleaseBattle(*this);
    if (b_xunhuanGoNext) AudioControl::me->GoBattleMusic();
    object->SetActive(false);
}

}  // namespace MyGame
