/*
 * Handles the clicks on a role's card and the lock that keeps it shut for a time. A click goes to
 * the team editor while a team is being edited, and otherwise opens the upgrade panel for a role
 * that is out of the fight. The lock is set from outside through b_buttonLock and _changelockTime;
 * OnFrame counts it down, draws what is left and opens it again.
 */
#include "battle/hud/TankStatus.h"

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/LevelData.h"
#include "battle/field/MapCube.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_TeamSetting.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

const engine::Class<TankStatus> TankStatus::listed = engine::Class<TankStatus>("TankStatus")
                                                         .Field("_changelockTime", &TankStatus::_changelockTime)
                                                         .Field("lockMask", &TankStatus::lockMask)
                                                         .Field("im_head", &TankStatus::im_head)
                                                         .Field("tx_level", &TankStatus::tx_level)
                                                         .Field("im_quality_B", &TankStatus::im_quality_B)
                                                         .Field("lockCount", &TankStatus::lockCount)
                                                         .Optional("btnObj_upMeToTeam", &TankStatus::btnObj_upMeToTeam);

void TankStatus::OnStarted()
{
    // The quality is read once, so _tankLine must be set before the card starts.
    im_quality_B->sprite = UIManager::GetRoleQualityBGSprite(SaveManager::me->GetTankQuality(_tankLine));
    lockCount->object->SetActive(false);
    if (btnObj_upMeToTeam) btnObj_upMeToTeam->pressed.Add(*this, &TankStatus::ClickMe);
}

void TankStatus::ClickMe()
{
    if (B_TeamSetting()) {
        // While a team is edited the click ends here even if no head is selected, so the upgrade
        // panel can't open then.
        if (UI_TeamSetting::selectHead) UI_TeamSetting::selectHead->AddChToMe(_tankLine);
        return;
    }
    if (!B_Active()) return;

    // The slot is noted before the panel opens, so that it is already in place by then.
    GameManager::gameManager->touchMapCube = saveMapcube;
    GameManager::gameManager->ShowUpgradePanel();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::lift);
}

bool TankStatus::B_TeamSetting() const { return LevelData::TeamSettingIsDoing(); }

bool TankStatus::B_Active() const { return tankAI && tankAI->b_iAmHideTank && !b_buttonLock; }

void TankStatus::OnFrame()
{
    if (!b_buttonLock) return;

    timer += engine::RealFrameTime();
    if (timer < _changelockTime) {
        // For a lock of 10 seconds with 2.5 gone, the mask is filled to 0.75 and the count shows
        // 7, as the cast cuts off the fraction. A lock time of 0 never gets here, so nothing is
        // divided by it.
        lockMask->amount = 1 - timer / _changelockTime;
        lockCount->text = std::to_string(int(_changelockTime - timer));
        return;
    }
    // The timer goes back to 0 here because nothing resets it when the next lock begins.
    timer = 0;
    lockMask->amount = 0;
    lockMask->object->SetActive(false);
    lockCount->object->SetActive(false);
    b_buttonLock = false;
    engine::Animator::Fire(*object, "Awake");
}

}  // namespace MyGame
