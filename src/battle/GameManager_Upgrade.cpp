// The panel of one role, and the marks over all of them.
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/RangeMesh.h"
#include "battle/hud/UI_TankAttShow.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

// ==== the panel

void GameManager::ShowUpgradePanel()
{
    // ShowRange and the lines below dereference the touched cube and its role, so nothing may be
    // opened without them.
    if (!touchMapCube || !touchMapCube->tankAI) return;

    StopGuideHandAction();
    ShowCanvasesBehindPanel(false);
    uI_TankAttShow->KeepClearOf(WorldToUIPosition(touchMapCube->object->Position()));
    UIManager::uiManager->SetChildOpenPannel(*upgradeTankPanel);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::panelUp);
    // Must be set before the two refreshes below, because SetUpgradePannel and
    // RefreshChangeRandomRoleBtn return at once while it is false.
    b_upgradePannelOpen = true;
    uI_TankAttShow->selectChKey = -1;  // its talents may have changed
    SetUpgradePannel();
    RefreshChangeRandomRoleBtn();
    ShowRange();
}

void GameManager::CloseUpgradePannel()
{
    if (!b_upgradePannelOpen) return;
    // Cleared before anything is closed, so a call that comes back here from the closing ends at
    // the test above.
    b_upgradePannelOpen = false;

    ShowCanvasesBehindPanel(true);
    UIManager::uiManager->CloseDescription();
    UIManager::uiManager->SetChildClosePannel(*upgradeTankPanel);
    CloseRangeMesh();
}

// While the lobby is shown they are all off.
void GameManager::ShowCanvasesBehindPanel(bool b_show)
{
    // IdleModeManager::ShowBattle has switched off all battle canvases by then, and enabling two
    // of them here would lay them over the lobby.
    if (!IdleModeManager::b_inBattle) return;
    for (const BattleCanvas canvas : {BattleCanvas::controls, BattleCanvas::top}) MainCanvas(canvas).SetEnabled(b_show);
}

// Also the ring: a boss that comes widens the range.
void GameManager::SetUpgradePannel()
{
    if (!b_upgradePannelOpen || !touchMapCube || !touchMapCube->tankAI) return;
    const TankAI& tank = *touchMapCube->tankAI;
    uI_TankAttShow->SetShowTankAtt_Battle(tank.receivedTankData, touchMapCube->tankAI);
    // The ring's size comes from the radius of the role's own sphere collider: a radius of 25
    // gives a scale of 2.5. ShowRange doesn't set the scale, so this has to run for each newly
    // shown role.
    rangeMesh->SetLocalScale(engine::Vec3(tank.Get<engine::SphereCollider>()->radius * 0.1f));
}

// ==== another role instead

// The first lessons need their roles and points.
static bool B_CanPayChange(int _battleStar)
{
    // Both the button's look and the press itself ask here, so a grey button and a refusal go
    // together.
    return !EnemyOpen::b_isFirstGuide && kCreatRandomRoleManager::me->B_CanRadomChangeRole(_battleStar);
}

void GameManager::BtnChangeRandomRole()
{
    if (!touchMapCube || !touchMapCube->tankAI) return;

    // The panel hides the point counter and its bubble.
    const auto refuse = [](const char* reason) { UIManager::uiManager->CallPrompt(LG::St(reason), Prompt::brief); };
    // B_CanPayChange would refuse during the guide as well, but with the message about points.
    // Testing it first gives the player the right reason.
    if (EnemyOpen::b_isFirstGuide) return refuse("L_tip_wufacaozuo");

    // Read before the merge, which puts another role on the cube. Price and new role both use this
    // star, so the role changes but its star stays.
    const int star = touchMapCube->tankAI->_battleStar;
    if (!B_CanPayChange(star)) return refuse("L_tip_pointNoEn");

    const int newLine = _GetRandomRoleKeyFrmTeam(touchMapCube->tankAI->chKey);
    // A negative line means that the team offers no other role. This is settled before the points
    // are taken, so a refused change costs nothing.
    if (newLine < 0) return refuse("L_tip_wufacaozuo");

    kCreatRandomRoleManager::me->MinusCount_RandomChangeRole(star);
    MergeMapcubeOVERIE(*touchMapCube, newLine, star);
}

void GameManager::RefreshChangeRandomRoleBtn()
{
    if (!b_upgradePannelOpen || !touchMapCube || !touchMapCube->tankAI) return;

    const int star = touchMapCube->tankAI->_battleStar;
    // False during the first guide too, so price and button are grey then even with enough points.
    // The price itself is shown either way.
    const bool b_canPay = B_CanPayChange(star);
    engine::Text& tx_price = *uI_TankAttShow->tx_changePrice;
    tx_price.text = std::to_string(kCreatRandomRoleManager::_RandomChangeNeedCount(star));
    tx_price.colour = b_canPay ? engine::Colour{0, 1, 0} : engine::Colour{0.5f, 0.5f, 0.5f};
    UIManager::SetImageGray(*uI_TankAttShow->btnChangeRole->Get<engine::Image>(), !b_canPay);
}

// ==== the ring of a role's range

void GameManager::ShowRange()
{
    // Relies on the caller having checked touchMapCube and its tankAI. The ring becomes a child of
    // the role and moves along with it until RangeMeshMoveOut.
    rangeMesh->SetActive(true);
    rangeMesh->Get<RangeMesh>()->lockEnter = false;
    rangeMesh->SetParent(&*touchMapCube->tankAI->object, engine::Keep::local);
    rangeMesh->SetLocalPosition(rangeV2Fix);
}

void GameManager::CloseRangeMesh()
{
    rangeMesh->Get<RangeMesh>()->ResetAllColor();
    // Comes before the position is set, because that position is local: it has to count from the
    // manager and not from the role.
    RangeMeshMoveOut();
    rangeMesh->SetLocalPosition(V3_8000);
    rangeMesh->SetActive(false);
}

// It may have been on a role, and would go with it.
void GameManager::RangeMeshMoveOut() { rangeMesh->SetParent(&*object, engine::Keep::local); }

// ==== marks

void GameManager::ShowAllRoleCanMergeMark()
{
    // All marks go first, since a role marked last time may have lost its partner.
    for (const Ref<TankAI>& tank : list_inBattleTanks) tank->HideCanMergeMark();
    for (const Ref<TankAI>& tank : list_inBattleTanks)
        for (const Ref<TankAI>& other : list_inBattleTanks) {
            // Each pair comes up in both orders, so it is enough if B_CanMerge holds one way
            // round. Both roles then get the mark.
            if (tank == other || !B_IsMergeable(*tank) || !B_IsMergeable(*other) || !B_CanMerge(*tank, *other))
                continue;
            tank->ShowCanMergeMark();
            other->ShowCanMergeMark();
        }
}

int GameManager::CanMergeCount()
{
    // Counts roles whose mark is shown, not pairs: two separate pairs give 4. The number is as
    // recent as the last ShowAllRoleCanMergeMark.
    return int(std::ranges::count_if(list_inBattleTanks, [](const Ref<TankAI>& tank) {
        return tank->ts_canMergeMark && tank->ts_canMergeMark->IsActiveSelf();
    }));
}

bool GameManager::B_IsMergeable(const TankAI& tank)
{
    // Hidden roles, summoned ones and those at the highest star stay out of merging.
    return !tank.b_iAmHideTank && !tank.iAmSumon && tank._battleStar < maxBattleStar;
}

void GameManager::ShowAllRoleLevelMark()
{
    // The same roles as in B_IsMergeable but without the limit on stars, so a role at the highest
    // star still shows its level.
    for (const Ref<TankAI>& tank : list_inBattleTanks)
        if (!tank->b_iAmHideTank && !tank->iAmSumon) tank->ShowMyLevelMarks();
}

void GameManager::HideAllRoleLevelMark()
{
    for (const Ref<TankAI>& tank : list_inBattleTanks)
        if (!tank->b_iAmHideTank && !tank->iAmSumon) tank->HideMyLevelMarks();
}

}  // namespace MyGame
