#include "battle/field/Drag_Tank.h"

#include <cmath>

#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "battle/field/RangeMesh.h"
#include "battle/hud/TankStatus.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::PointerEvent;
using engine::Ref;
using engine::Vec2;

const engine::Class<Drag_Tank> Drag_Tank::listed = engine::Class<Drag_Tank>("Drag_Tank");

bool Drag_Tank::Handles(PointerEvent::Kind kind) const
{
    return kind == PointerEvent::click || kind >= PointerEvent::beginDrag;
}

bool Drag_Tank::B_LockAndDead() const { return tankStatus->b_buttonLock; }

// ==== the finger

void Drag_Tank::OnPointer(const PointerEvent& event)
{
    if (!tankStatus) return engine::LogError("tankStatus == null");

    if (event.kind == PointerEvent::click) return OnPointerUp();
    if (event.kind == PointerEvent::beginDrag) return OnBeginDrag(event);
    if (event.pointer != pointer || !B_Holding()) return;
    if (event.kind == PointerEvent::drag) return OnDrag(event);
    OnEndDrag(event);
}

void Drag_Tank::OnPointerUp()
{
    if (GameManager::_receviedStarDrag != DragPhase::none) return;  // by another finger
    GameManager::gameManager->touchMapCube = tankStatus->saveMapcube;
    GameManager::gameManager->ShowUpgradePanel();
}

// One role at a time.
void Drag_Tank::OnBeginDrag(const PointerEvent& eventData)
{
    if (B_LockAndDead() || GameManager::_receviedStarDrag != DragPhase::none) return;

    GameManager& field = *GameManager::gameManager;
    field.CloseUpgradePannel();
    pointer = eventData.pointer;
    GameManager::_receviedStarDrag = DragPhase::dragging;
    field.receviedButton = tankStatus;
    field.touchPosition = eventData.position;

    mergableTargets = FindMergableTargets();
    CreatHeadImage();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::lift);
}

void Drag_Tank::OnDrag(const PointerEvent& eventData)
{
    if (B_LockAndDead()) return ErrorSet();
    GameManager::gameManager->touchPosition = eventData.position;
}

void Drag_Tank::OnEndDrag(const PointerEvent& eventData)
{
    if (B_LockAndDead()) return ErrorSet();
    DestroyDrags();
    GameManager::gameManager->touchPosition = eventData.position;
    GameManager::_receviedStarDrag = DragPhase::dropped;
}

// The role may be removed under the finger.
void Drag_Tank::OnSwitchedOff()
{
    if (pointer >= 0 && GameManager::gameManager) ErrorSet();
}

// The drag ends without a drop.
void Drag_Tank::ErrorSet()
{
    DestroyDrags();
    GameManager::gameManager->PlceOverOtherSet();
}

// The field may take the role out of the hand, as for a pick.
bool Drag_Tank::B_Holding()
{
    if (pointer >= 0 && GameManager::_receviedStarDrag == DragPhase::none) DestroyDrags();
    return pointer >= 0;
}

void Drag_Tank::DestroyDrags()
{
    pointer = -1;
    DragHeadMoveOut();
    ClearLine();
}

// ==== what shows meanwhile

void Drag_Tank::OnFrame()
{
    MathDragPosion();
    if (!B_Holding()) return;

    TankModelPosition();
    ShowDragRange();
    UpdateConnectionLines();
}

// Roles walk, and the camera zooms when a battle begins. The handle of a fallen role only moves away: a drag goes on.
void Drag_Tank::MathDragPosion()
{
    constexpr Vec2 fromFeetToBody{0, 30};
    const TankAI& role = *tankStatus->tankAI;
    object->SetAnchored(role.b_iAmHideTank
                            ? Vec2(MapCube::vector4000)
                            : GameManager::gameManager->WorldToUIPosition(role.object->Position()) + fromFeetToBody);
}

// ---- the portrait

void Drag_Tank::CreatHeadImage()
{
    const GameManager& field = *GameManager::gameManager;
    field.drageHeadIcon->SetActive(true);
    field.im_dragHead->sprite = UIManager::GetRoleSmallSprite(tankStatus->dataTank.headCath);
}

void Drag_Tank::TankModelPosition()
{
    const GameManager& field = *GameManager::gameManager;
    field.drageHeadIcon->SetAnchored(engine::LocalPoint(*field.drageHeadIcon->Parent(), field.touchPosition));
}

void Drag_Tank::DragHeadMoveOut() { GameManager::gameManager->drageHeadIcon->SetActive(false); }

// ---- the ring of its range

void Drag_Tank::ShowDragRange()
{
    const GameManager& field = *GameManager::gameManager;
    if (field.b_canNotPlace || !field.touchMapCube) return HideRangeMesh();

    field.im_dragLight->SetEnabled(true);
    field.rangeMesh->SetActive(true);
    field.rangeMesh->Get<RangeMesh>()->lockEnter = false;
    field.rangeMesh->SetPosition(field.touchMapCube->object->Position() + GameManager::rangeV2Fix);
    field.rangeMesh->SetLocalScale(engine::Vec3(tankStatus->tankAI->_radiusSave * 0.1f));
}

void Drag_Tank::HideRangeMesh()
{
    GameManager::gameManager->im_dragLight->SetEnabled(false);
    GameManager::gameManager->rangeMesh->SetActive(false);
}

// ---- the line from the finger to the role that it could merge with

Ref<TankAI> Drag_Tank::FindMergableTargets() const
{
    const TankAI& dragged = *tankStatus->tankAI;
    for (const Ref<TankAI>& tank : GameManager::list_inBattleTanks)
        if (&*tank != &dragged && GameManager::B_IsMergeable(*tank) && GameManager::B_CanMerge(dragged, *tank))
            return tank;
    return nullptr;
}

void Drag_Tank::UpdateConnectionLines()
{
    if (!mergableTargets) return ClearLine();
    CreateConnectionLines();

    constexpr Vec2 fromFeetToBody{0, 50};
    const GameManager& field = *GameManager::gameManager;
    UpdateLinePosition(field.drageHeadIcon->Anchored(),
                       field.WorldToUIPosition(mergableTargets->object->Position()) + fromFeetToBody);
    UpdateLineUVOffset();
}

void Drag_Tank::CreateConnectionLines()
{
    if (connectLines) return;
    const GameManager& field = *GameManager::gameManager;
    connectLines = field.lineImagePrefab->Copy(&*field.drageHeadIcon->Parent()).Get<engine::RawImage>();
    connectLines->object->SetFirst();
}

void Drag_Tank::UpdateLinePosition(Vec2 start, Vec2 end)
{
    const Vec2 way = end - start;
    connectLines->object->SetAnchored(start);
    connectLines->object->SetLocalEuler({0, 0, glm::degrees(std::atan2(way.y, way.x))});
    connectLines->object->SetSize({glm::length(way), connectLines->object->Size().y});
}

// Its pieces run along it.
void Drag_Tank::UpdateLineUVOffset()
{
    constexpr float pieceLength = 64;
    const float uvOffset = -1.75f * float(std::fmod(engine::GameTime(), 4));  // after 4 seconds it looks the same again
    connectLines->area = {uvOffset, 0, uvOffset + connectLines->object->Size().x / pieceLength, 1};
}

void Drag_Tank::ClearLine()
{
    if (connectLines) connectLines->object->Destroy();
}

}  // namespace MyGame
