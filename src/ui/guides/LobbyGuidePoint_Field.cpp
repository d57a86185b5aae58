/*
 * Leads the player over the battle field by laying ready-made buttons over its slots. A slot is
 * found by the role that stands on it or taken by its order, then the matching button is shown and
 * set to follow its target. The camera may be held at the left end meanwhile, so the press
 * handlers of these buttons enable it again before they hide the button.
 */
#include "ui/guides/LobbyGuidePoint.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "battle/hud/TankStatus.h"
#include "battle/view/BattleCameraControl.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Button.h"
#include "rules/LoopLevels.h"
#include "ui/UIManager.h"
#include "ui/widgets/UITargetToModelPos.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using namespace engine;

void LobbyGuidePoint::BattleCameraUnLock()
{
    if (const auto control = GameManager::gameManager->battle_Go_Camera->Get<BattleCameraControl>())
        control->SetEnabled(true);
}

void LobbyGuidePoint::ShowInBattleClick()
{
    constexpr int summonOpensWithLayer = 4;
    // Scaling to nothing hides the button while its object stays active. Layers count from 0, so
    // this one is the fifth.
    if (!SaveManager::B_IsWon(Rules::LoopLevelID(summonOpensWithLayer))) obj_Btn_GaChaRole->SetLocalScale(Vec3(0));
    if (SaveManager::me->_getLevelID != Rules::LoopLevelID(0)) return;

    Delay(4, [this] {
        GameManager::gameManager->ShowGuideHandActionClickTo(Vec2(obj_skillBox->Child(0)->Position()), false);
    });
}

// A portrait screen shows only a part of the field: the guides need its left end.
void LobbyGuidePoint::LockPortraitCamera()
{
    const Ref<BattleCameraControl> control = GameManager::gameManager->battle_Go_Camera->Get<BattleCameraControl>();
    if (!UIManager::b_saveFlipIsPortrait || !control) return;

    control->SetEnabled(false);
    control->MoveToLeftEnd();
}

void LobbyGuidePoint::BtnMathToOneRole_InBattle(int _tankLine, bool b_firstGameBtn)
{
    const std::vector<Ref<MapCube>>& slots = GameManager::gameManager->mapCubeList;
    // An empty slot has no tankAI, so that is tested before chKey is read. If the role stands on
    // no slot, no button is shown and the camera is left as it is.
    const auto slot = std::ranges::find_if(
        slots, [&](const Ref<MapCube>& each) { return each->tankAI && each->tankAI->chKey == _tankLine; });
    if (slot == slots.end()) return;

    const Ref<Button> button = SlotButton(b_firstGameBtn ? 0 : 1);
    button->object->SetActive(true);
    button->Get<UITargetToModelPos>()->SetToTarget(*(*slot)->object);
    LockPortraitCamera();
    // The handler keeps its own reference to the slot, as the iterator would not outlive a change
    // of mapCubeList.
    button->pressed.Set(*this, [this, button, touched = *slot] {
        GameManager::gameManager->touchMapCube = touched;
        GameManager::gameManager->ShowUpgradePanel();
        BattleCameraUnLock();
        button->object->SetActive(false);
    });
}

Ref<Button> LobbyGuidePoint::SlotButton(int _mapCubeOrder) const
{
    // Every order other than 0 and 1 gets the third button.
    return _mapCubeOrder == 0 ? btn_firstGameBtn : _mapCubeOrder == 1 ? btn_nextMapCubeBtn : btn_treeMapCubeBtn;
}

void LobbyGuidePoint::SetNewGameBtn(int _mapCubeOrder)
{
    const Ref<Button> button = SlotButton(_mapCubeOrder);
    button->object->SetActive(true);
    button->Get<UITargetToModelPos>()->SetMe();
    button->pressed.Set(*this, [this, button, _mapCubeOrder] {
        TouchMapCube(_mapCubeOrder);
        BattleCameraUnLock();
        button->object->SetActive(false);
    });
}

void LobbyGuidePoint::TouchMapCube(int _mapCubeOrder)
{
    if (!SlotButton(_mapCubeOrder)) return StopAllRoutines();

    // Card and button are looked up when the delay ends, not at the press; if either is missing,
    // nothing is forced.
    Delay(0.5f, [this, _mapCubeOrder] {
        const Ref<TankStatus> card = GameManager::gameManager->GetBelow<TankStatus>();
        if (const ObjectRef toTeam = card ? card->object->Find("btn_upMeToTeam") : nullptr) CreatOneForceBtn(*toTeam);
        if (_mapCubeOrder == 0) obj_Btn_GaChaRole->SetLocalScale(Vec3(0));
    });
}

}  // namespace MyGame
