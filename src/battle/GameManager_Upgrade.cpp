// The panel of one role, and the marks over all of them.
#include <map>

#include "account/player/SaveManager.h"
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

// It opens on the half of the screen where the role is not.
static void PutBeside(const engine::Object& panel, engine::Vec2 role)
{
    engine::Object& box = *panel.Find("box");
    engine::Rect rect = box.GetRect();
    const bool b_left = role.x > 0;
    rect.anchorMin.x = rect.anchorMax.x = b_left ? 0 : 1;
    rect.anchored.x = std::abs(rect.anchored.x) * (b_left ? 1 : -1);
    box.SetRect(rect);
}

void GameManager::ShowUpgradePanel()
{
    if (!touchMapCube || !touchMapCube->tankAI) return;

    StopGuideHandAction();
    ShowCanvasesBehindPanel(false);
    PutBeside(*upgradeTankPanel, WorldToUIPosition(touchMapCube->object->Position()));
    UIManager::uiManager->SetChildOpenPannel(*upgradeTankPanel);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::panelUp);
    b_upgradePannelOpen = true;
    SetUpgradePannel();
    RefreshChangeRandomRoleBtn();
    ShowRange();
}

void GameManager::CloseUpgradePannel()
{
    if (!b_upgradePannelOpen) return;
    b_upgradePannelOpen = false;

    ShowCanvasesBehindPanel(true);
    UIManager::uiManager->CloseDescription();
    UIManager::uiManager->SetChildClosePannel(*upgradeTankPanel);
    CloseRangeMesh();
}

// While the lobby is shown they are all off.
void GameManager::ShowCanvasesBehindPanel(bool b_show)
{
    if (!IdleModeManager::b_inBattle) return;
    for (const int canvas : {0, 3}) mainCanvas.at(canvas)->SetEnabled(b_show);
}

void GameManager::SetUpgradePannel()
{
    if (b_upgradePannelOpen && touchMapCube && touchMapCube->tankAI)
        uI_TankAttShow->SetShowTankAtt_Battle(touchMapCube->tankAI->receivedTankData, touchMapCube->tankAI);
}

// ==== another role instead

// The first lessons need their roles and points.
static bool B_CanPayChange(int price)
{
    return !EnemyOpen::b_isFirstGuide && kCreatRandomRoleManager::me->B_CanPay(price);
}

void GameManager::BtnChangeRandomRole()
{
    if (!touchMapCube || !touchMapCube->tankAI) return;

    const TankAI& old = *touchMapCube->tankAI;
    const int newLine = _GetRandomRoleKeyFrmTeam(old.chKey);
    const int price = kCreatRandomRoleManager::_RandomChangeNeedCount(old._battleStar);
    if (newLine < 0 || !B_CanPayChange(price)) {
        UIManager::uiManager->CallPrompt(LG::St("L_b_tip_zsnot"), Prompt::brief);
        return;
    }

    kCreatRandomRoleManager::me->MinusCount(price);
    ReplaceTank(*touchMapCube, newLine, old._battleStar);
}

void GameManager::RefreshChangeRandomRoleBtn()
{
    if (!b_upgradePannelOpen || !touchMapCube || !touchMapCube->tankAI) return;

    const int price = kCreatRandomRoleManager::_RandomChangeNeedCount(touchMapCube->tankAI->_battleStar);
    const bool b_canPay = B_CanPayChange(price);
    const engine::Object& button = *uI_TankAttShow->btnChangeRole->object;
    const Ref<engine::Text> tx_price = button.GetBelow<engine::Text>();
    tx_price->text = std::to_string(price);
    tx_price->colour = b_canPay ? engine::Colour{0, 1, 0} : engine::Colour{0.5f, 0.5f, 0.5f};
    UIManager::SetImageGray(*button.Get<engine::Image>(), !b_canPay);
}

// ==== the ring of a role's range

void GameManager::ShowRange()
{
    constexpr engine::Vec3 aboveGround{0, 1.5f, 0};
    const engine::Object& role = *touchMapCube->tankAI->object;

    rangeMesh->SetActive(true);
    rangeMesh->Get<RangeMesh>()->lockEnter = false;
    rangeMesh->SetParent(&*touchMapCube->tankAI->object, engine::Keep::local);
    rangeMesh->SetLocalPosition(aboveGround);
    rangeMesh->SetLocalScale(engine::Vec3(role.Get<engine::SphereCollider>()->radius * 0.1f));
}

// It may have been on a role.
void GameManager::CloseRangeMesh()
{
    rangeMesh->Get<RangeMesh>()->ResetAllColor();
    rangeMesh->SetParent(&*object, engine::Keep::local);
    rangeMesh->SetLocalPosition({8000, 0, 0});
    rangeMesh->SetActive(false);
}

// ==== marks

void GameManager::ShowAllRoleCanMergeMark()
{
    std::map<std::pair<int, int>, std::vector<Ref<TankAI>>> alike;  // by line and star
    for (const Ref<TankAI>& tank : list_inBattleTanks) {
        tank->HideCanMergeMark();
        if (B_IsMergeable(*tank)) alike[{tank->_myLine, tank->_battleStar}].push_back(tank);
    }

    for (const auto& [lineAndStar, tanks] : alike)
        if (tanks.size() >= 2)
            for (const Ref<TankAI>& tank : tanks) tank->ShowCanMergeMark();
}

bool GameManager::B_IsMergeable(const TankAI& tank)
{
    return !tank.b_iAmHideTank && !tank.iAmSumon && tank._battleStar < maxBattleStar;
}

void GameManager::ShowAllRoleLevelMark()
{
    for (const Ref<TankAI>& tank : list_inBattleTanks)
        if (!tank->b_iAmHideTank && !tank->iAmSumon) tank->ShowMyLevelMarks();
}

void GameManager::HideAllRoleLevelMark()
{
    for (const Ref<TankAI>& tank : list_inBattleTanks)
        if (!tank->b_iAmHideTank && !tank->iAmSumon) tank->HideMyLevelMarks();
}

}  // namespace MyGame
