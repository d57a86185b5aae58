// What happens when the player taps a role, or drags it to another slot.
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/hud/TankStatus.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "data/Layers.h"
#include "engine/core/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Input.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

// Turns a finger on the screen into a slot, and from there into a panel, a move, a swap or a
// merge. Taps and drags share SlotAt and touchMapCube. A drag is checked on each update and
// carried out once it is dropped: PlaceTank decides between merge and change, and PlceOverOtherSet
// then ends the drag whatever came of it. The ray takes the nearest role or slot, and a role that
// is hit stands for the slot below it.
Ref<MapCube> GameManager::SlotAt(engine::Vec2 screenPoint) const
{
    using namespace engine;
    const engine::Ray finger = mainCamera->RayThrough(screenPoint);
    const Physics::RayHit hit = Physics::Nearest({.from = finger.origin, .direction = finger.direction},
                                                 Layers::Mask(Layers::Tank, Layers::MapCube));
    if (!hit) return nullptr;
    if (const Ref<TankAI> tank = hit.collider->object->Get<TankAI>()) return tank->myMapCube;
    return hit.collider->object->Get<MapCube>();
}

void GameManager::TouchTank_Update()
{
    // A tap on the interface must not reach the field behind it, or pressing a button in the panel
    // could also close that panel.
    if (!engine::Input::IsPressed() || UIManager::b_TouchUI()) return;

    const Ref<MapCube> slot = SlotAt(engine::Input::Position());
    if (!slot || slot->iAmEbase) {
        CloseUpgradePannel();
        UIManager::uiManager->CloseDescription();
        return;
    }
    if (slot->B_TankisNULL()) return;  // an open panel stays with its role
    touchMapCube = slot;
    ShowUpgradePanel();
}

// While the finger is down, this only refreshes the target and b_canNotPlace. The slot has to be
// found first, as B_NotPlace reads it.
void GameManager::DragTank_Update()
{
    if (_receviedStarDrag == DragPhase::none) return;
    if (!receviedButton) return PlceOverOtherSet();  // its role has gone

    touchMapCube = SlotAt(touchPosition);
    b_canNotPlace = B_NotPlace();
    if (_receviedStarDrag != DragPhase::dropped) return;

    if (touchMapCube) PlaceTank(*touchMapCube, *receviedButton);
    // Runs after refused drops too. Otherwise the phase would stay at dropped and the next update
    // would place the role again.
    PlceOverOtherSet();
}

void GameManager::PlceOverOtherSet()
{
    _receviedStarDrag = DragPhase::none;
    b_canNotPlace = true;
    CloseRangeMesh();
}

bool GameManager::B_NotPlace() const { return !touchMapCube || !B_CanPlace(*receviedButton->tankAI, *touchMapCube); }

// Refuses just the opposite place: a Table role on the road, a Ground role on the bench. NpcGround
// slots take nobody.
bool GameManager::B_CanPlace(const TankAI& tank, const MapCube& slot)
{
    if (slot.object->tag == "NpcGround") return false;
    return tank.myPlace != (slot.B_InGround() ? Place::Table : Place::Ground);
}

static bool AreAlike(const TankAI& tank, const TankAI& other)
{
    return tank._myLine == other._myLine && tank._battleStar == other._battleStar;
}

// Not symmetric: it asks whether tank may stand on other's slot, not the reverse. The arguments
// must therefore be the dragged role first, then the one it is dropped on.
bool GameManager::B_CanMerge(const TankAI& tank, const TankAI& other)
{
    return AreAlike(tank, other) && tank._battleStar < maxBattleStar && B_CanPlace(tank, *other.myMapCube);
}

void GameManager::Refuse(const std::string& reason)
{
    gameManager->StopGuideHandAction();  // it lies over the bubble
    UIManager::uiManager->CallRoleChat(reason, *kCreatRandomRoleManager::me->vector_havePoint);
}

void GameManager::PlaceTank(MapCube& targetMapCube, TankStatus& tankBtn)
{
    const TankAI& tank = *tankBtn.tankAI;
    const Ref<TankAI> other = targetMapCube.tankAI;
    // Dropped where it came from. This has to come first, because a role is like itself and would
    // otherwise pass as its own merge partner.
    if (other == tankBtn.tankAI) return;
    if (!B_CanPlace(tank, targetMapCube)) {
        // A merge can bring a gun to the road, where its twin from the bench may not follow.
        if (targetMapCube.B_InGround())
            Refuse(LG::St(other && AreAlike(tank, *other) ? "L_b_tip_mergeOnBench" : "L_b_tip_onlyBench"));
        return;
    }

    // A hidden role can go only to an empty slot. It costs no point, and is built once it stands
    // there.
    if (tank.b_iAmHideTank) {
        if (other) return;
        ReplaceMapcube(tankBtn, targetMapCube);
        targetMapCube.BuildTank();
        return;
    }
    // Two roles at the limit are not swapped either, even if they differ. One at the limit and one
    // below it still change places.
    if (other && tank._battleStar >= maxBattleStar && other->_battleStar >= maxBattleStar)
        return Refuse(LG::St("L_b_tip_fiveStars"));

    // An empty slot or an unlike role leads to a change, which costs a point; a merge costs none.
    if (other && B_CanMerge(tank, *other))
        MergeMapcube(tankBtn, targetMapCube);
    else
        ChangeMapcube(tankBtn, targetMapCube);
}

void GameManager::ReplaceMapcube(TankStatus& tankStatus, MapCube& targetMapCube)
{
    if (!tankStatus.tankAI->b_iAmHideTank) return engine::Log("!tankStatus.tankAI.b_iAmHideTank");
    tankStatus.saveMapcube->SwapTank(targetMapCube);
}

// Two roles with 2 stars become one with 3. It stands on the target slot and is usually a fresh
// draw, not the merged role.
void GameManager::MergeMapcube(TankStatus& tankStatus, MapCube& targetMapCube)
{
    // Everything needed from the two roles is read before either is removed.
    const int merged = tankStatus._tankLine;
    const int newStar = targetMapCube.tankAI->_battleStar + 1;
    const int taught = FirstStageGuide::me ? FirstStageGuide::me->GetMergeRoleID() : -1;
    const int drawn = taught >= 0 ? taught : _GetRandomRoleKeyFrmTeam(-1);

    tankStatus.saveMapcube->RemoveTank();
    // If the draw finds nobody, the merged role itself comes back with the higher star, so the
    // player does not lose both.
    MergeMapcubeOVERIE(targetMapCube, drawn >= 0 ? drawn : merged, newStar);
}

// Moves to an empty slot or swaps with the role there. Without a point it is refused, unless the
// lesson is waiting for this very move.
void GameManager::ChangeMapcube(TankStatus& tankStatus, MapCube& target)
{
    kCreatRandomRoleManager& points = *kCreatRandomRoleManager::me;
    const Ref<FirstStageGuide> lesson = FirstStageGuide::me;
    if (!points.B_CanHaveOne() && !(lesson && lesson->B_WantsMove())) return Refuse(LG::St("L_tip_pointNoEn"));

    points.MinusCount_ChangePos();
    if (lesson) lesson->b_changeOver = true;
    tankStatus.saveMapcube->SwapTank(target);
    AudioControl::me->GoGUIAudio("placeTank");
    // After the swap target holds the moved role, so the effect appears at its new place. Before
    // it, target.tankAI could be null.
    CreatEffect("Effect/EF_ready_JumpInBattle", 2, target.tankAI->model->Position(), 1);
    ShowAllRoleCanMergeMark();
}

// A merge or a re-roll: another role takes the slot.
void GameManager::MergeMapcubeOVERIE(MapCube& slot, int _newLine, int _newBattleStar)
{
    // The slot must be emptied first, since CreatOneTank turns down one that is taken. If nothing
    // was freed, no new role is made.
    if (const Ref<MapCube> freed = slot.RemoveTank()) CreatOneTank(_newLine, *freed, _newBattleStar);
}

}  // namespace MyGame
