/*
 * Opens and closes the panel of the role selected in UI_TeamEdit, swapping it with the panel it
 * was opened from and with the lobby's main view. Closing undoes each step of opening and then
 * hands changed levels to the backend. Apart from that, it covers the level-up button while levels
 * are being sent, with _toServerCount shared between the two routines that do so.
 */
#include "progression/roles/UI_RoleSet.h"

#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "progression/roles/UI_Left.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/UI_Talent.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_RoleSet> UI_RoleSet::me;

const Class<UI_RoleSet> UI_RoleSet::listed = Class<UI_RoleSet>("UI_RoleSet")
                                                 .Static("me", &UI_RoleSet::me)
                                                 .Field("iAmOpen", &UI_RoleSet::iAmOpen)
                                                 .Field("mask_btnLvUp", &UI_RoleSet::mask_btnLvUp)
                                                 .Operation("BtnCloseSet", &UI_RoleSet::BtnCloseSet);

void UI_RoleSet::OnCreated()
{
    me = *this;
    BackendManager::Action_RoleLevelsSending.Bind(
        *this, [this](bool b_onTheirWay) { b_onTheirWay ? ShowMask_BtnLvUp() : HideMask_BtnLvUp(); });
}

// The panel has no ground of its own: the role stands on its stage behind it, in place of the lobby's main view.
void UI_RoleSet::BtnOpenSet()
{
    UI_TeamEdit& screen = *UI_TeamEdit::me;
    iAmOpen = true;
    UIManager::uiManager->big_normalBG->SetActive(true);
    // Draws whichever role is selected now, so selectChKey has to be set before the panel opens.
    screen.SetLeftDetail(screen.selectChKey);
    fromPannel = screen.iAmOpen ? screen.object : screen.ChBagPannel;
    screen.LeftPannel->SetSiblingIndex(_mySlib + 1);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    UIManager::uiManager->SetChildClosePannel(*fromPannel);
    UIManager::uiManager->HideMainPannel();
}

void UI_RoleSet::BtnCloseSet()
{
    UIManager& ui = *UIManager::uiManager;
    ui.CloseDescription();
    // Empty when the panel is closed without having been opened; there is no panel to bring back
    // then.
    if (fromPannel) ui.SetChildOpenPannel_NoAniAuido(*fromPannel);
    ui.SetChildOpenPannel_NoAniAuido(*ui.main);
    ui.SetClosePannel(*object);
    ui.SetChildClosePannel(*UI_TeamEdit::me->LeftPannel);
    UI_TeamEdit::me->LeftPannel->Get<UI_Left>()->BtnCloseSet();
    iAmOpen = false;
    ui.big_normalBG->SetActive(false);
    UI_Talent::me->BtnCloseSet();
    ui.ClearBlur();

    if (BackendManager::me->ch_LevelIsEditChge) BackendManager::me->SaveToServer_ChLevel();
    BackendManager::me->Cloud_TalentWash();
}

// ==== the backend takes the levels of a quick player in its own time

constexpr int _toServerMAXCount = 3;    // so often in a row
constexpr float pauseAfterUploads = 5;  // real seconds

void UI_RoleSet::ShowMask_BtnLvUp()
{
    mask_btnLvUp->SetActive(true);
    // Tests for equality, so a fourth upload during the pause does not start a second one.
    if (++_toServerCount == _toServerMAXCount) StartRoutine(PauseIE());
}

void UI_RoleSet::HideMask_BtnLvUp() { StartRoutine(HideMaskIE()); }

Routine UI_RoleSet::PauseIE()
{
    co_await RealSeconds(pauseAfterUploads);
    _toServerCount = 0;
}

Routine UI_RoleSet::HideMaskIE()
{
    // After a first or second upload the count is 1 or 2 and the cover goes at once. After the
    // third it is 3, and the cover waits until PauseIE sets it back to 0.
    co_await Until([this] { return _toServerCount < _toServerMAXCount; });
    mask_btnLvUp->SetActive(false);
}

}  // namespace MyGame
