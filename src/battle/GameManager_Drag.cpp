// What happens when the player taps a role, or drags it to another slot.
#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "data/Layers.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Input.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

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
    if (!engine::Input::IsPressed() || UIManager::b_TouchUI()) return;

    const Ref<MapCube> slot = SlotAt(engine::Input::Position());
    if (!slot || slot->iAmEbase || !slot->tankAI) {
        CloseUpgradePannel();
        return;
    }
    touchMapCube = slot;
    ShowUpgradePanel();
}

bool GameManager::B_CanPlace(const TankAI& tank, const MapCube& slot)
{
    if (slot.object->tag == "NpcGround") return false;
    return tank.myPlace != (slot.B_InGround() ? Place::Table : Place::Ground);
}

bool GameManager::B_CanMerge(const TankAI& tank, const TankAI& other)
{
    return tank._myLine == other._myLine && tank._battleStar == other._battleStar && tank._battleStar < maxBattleStar;
}

void GameManager::PlaceTank(MapCube& from, MapCube& target)
{
    const Ref<TankAI> other = target.tankAI;
    if (&from == &target || !B_CanPlace(*from.tankAI, target)) return;
    if (other && from.tankAI->_battleStar >= maxBattleStar && other->_battleStar >= maxBattleStar) return;

    if (other && B_CanMerge(*from.tankAI, *other))
        MergeMapcube(from, target);
    else
        ChangeMapcube(from, target);
}

void GameManager::MergeMapcube(MapCube& from, MapCube& target)
{
    const int merged = target.tankAI->_myLine;
    const int newStar = target.tankAI->_battleStar + 1;
    const int taught = FirstStageGuide::me ? FirstStageGuide::me->GetMergeRoleID() : -1;
    const int drawn = taught >= 0 ? taught : _GetRandomRoleKeyFrmTeam(-1);

    from.RemoveTank();
    ReplaceTank(target, drawn >= 0 ? drawn : merged, newStar);
}

void GameManager::ChangeMapcube(MapCube& from, MapCube& target)
{
    kCreatRandomRoleManager& points = *kCreatRandomRoleManager::me;
    const Ref<FirstStageGuide> lesson = FirstStageGuide::me;
    if (!points.B_CanHaveOne() && !(lesson && lesson->B_WantsMove())) {
        UIManager::uiManager->CallRoleChat(LG::St("L_tip_pointNoEn"), *points.vector_havePoint);
        return;
    }

    points.MinusCount(1);
    if (lesson) lesson->b_changeOver = true;
    from.SwapTank(target);
    AudioControl::me->GoGUIAudio("placeTank");
    CreatEffect("Effect/EF_ready_JumpInBattle", 2, target.object->Position(), 1);
}

void GameManager::ReplaceTank(MapCube& slot, int _newLine, int _battleStar)
{
    slot.RemoveTank();
    CreatOneTank(_newLine, slot, _battleStar);
}

}  // namespace MyGame
