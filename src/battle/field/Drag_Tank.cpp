#include "battle/field/Drag_Tank.h"

#include <cmath>

#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "battle/field/RangeMesh.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::PointerEvent;
using engine::Ref;

const engine::Class<Drag_Tank> Drag_Tank::listed = engine::Class<Drag_Tank>("Drag_Tank");

bool Drag_Tank::Handles(PointerEvent::Kind kind) const
{
    return kind == PointerEvent::click || kind >= PointerEvent::beginDrag;
}

void Drag_Tank::OnPointer(const PointerEvent& event)
{
    GameManager& field = *GameManager::gameManager;
    finger = event.position;
    switch (event.kind) {
        case PointerEvent::click:
            field.touchMapCube = mapCube;
            field.ShowUpgradePanel();
            break;
        case PointerEvent::beginDrag:
            BeginDrag();
            break;
        case PointerEvent::endDrag:
            if (!b_dragging) break;
            EndDrag();
            if (const Ref<MapCube> target = field.SlotAt(finger)) field.PlaceTank(*mapCube, *target);
            break;
        default:
            break;
    }
}

void Drag_Tank::BeginDrag()
{
    GameManager& field = *GameManager::gameManager;
    field.CloseUpgradePannel();
    b_dragging = true;
    mergableTarget = FindMergableTarget();
    field.drageHeadIcon->SetActive(true);
    field.drageHeadIcon->Child(1)->Get<engine::Image>()->sprite =
        UIManager::GetRoleSprite_ChKey(mapCube->tankAI->chKey);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::lift);
}

void Drag_Tank::OnFrame()
{
    GameManager& field = *GameManager::gameManager;
    if (!b_dragging) {
        StayOver(*mapCube->tankAI->object);
        return;
    }

    field.drageHeadIcon->SetAnchored(engine::LocalPoint(*field.drageHeadIcon->Parent(), finger));
    ShowDragRange();
    ShowLine();
}

// Roles walk, and the camera zooms when a battle begins.
void Drag_Tank::StayOver(const engine::Object& role)
{
    constexpr engine::Vec2 fromFeetToBody{0, 30};
    object->SetAnchored(GameManager::gameManager->WorldToUIPosition(role.Position()) + fromFeetToBody);
}

// The role may die or be merged under the finger.
void Drag_Tank::OnSwitchedOff()
{
    if (b_dragging) EndDrag();
}

void Drag_Tank::EndDrag()
{
    b_dragging = false;
    GameManager::gameManager->drageHeadIcon->SetActive(false);
    GameManager::gameManager->CloseRangeMesh();
    if (line) line->object->Destroy();
}

void Drag_Tank::ShowDragRange()
{
    const GameManager& field = *GameManager::gameManager;
    const Ref<MapCube> slot = field.SlotAt(finger);
    const bool b_canPlace = slot && GameManager::B_CanPlace(*mapCube->tankAI, *slot);
    field.drageHeadIcon->Child(0)->Get<engine::Image>()->SetEnabled(b_canPlace);
    field.rangeMesh->SetActive(b_canPlace);
    if (!b_canPlace) return;

    constexpr engine::Vec3 aboveGround{0, 1.5f, 0};
    field.rangeMesh->Get<RangeMesh>()->lockEnter = false;
    field.rangeMesh->SetPosition(slot->object->Position() + aboveGround);
    field.rangeMesh->SetLocalScale(engine::Vec3(mapCube->tankAI->_radiusSave * 0.1f));
}

Ref<TankAI> Drag_Tank::FindMergableTarget() const
{
    const TankAI& dragged = *mapCube->tankAI;
    for (const Ref<TankAI>& tank : GameManager::list_inBattleTanks)
        if (&*tank != &dragged && GameManager::B_IsMergeable(*tank) && GameManager::B_CanMerge(dragged, *tank))
            return tank;
    return nullptr;
}

// From the finger to the role that it could merge with, in pieces that run along it.
void Drag_Tank::ShowLine()
{
    const GameManager& field = *GameManager::gameManager;
    if (!mergableTarget) {
        if (line) line->object->Destroy();
        return;
    }
    if (!line) {
        line = field.lineImagePrefab->Copy(&*field.drageHeadIcon->Parent()).Get<engine::RawImage>();
        line->object->SetFirst();
    }

    constexpr engine::Vec2 fromFeetToBody{0, 50};
    constexpr float pieceLength = 64;
    const engine::Vec2 start = field.drageHeadIcon->Anchored();
    const engine::Vec2 way = field.WorldToUIPosition(mergableTarget->object->Position()) + fromFeetToBody - start;
    const float length = glm::length(way);
    line->object->SetAnchored(start);
    line->object->SetLocalEuler({0, 0, glm::degrees(std::atan2(way.y, way.x))});
    line->object->SetSize({length, line->object->Size().y});
    const float moved = -1.75f * float(std::fmod(engine::GameTime(), 4));  // after 4 seconds it looks the same again
    line->area = {moved, 0, moved + length / pieceLength, 1};
}

}  // namespace MyGame
