#pragma once
#include "engine/Names.h"
#include "engine/ui/PointerEvents.h"

namespace MyGame {

class TankAI;
class TankStatus;

// The handle by which the player drags a role, and taps it. It lies over the role, unseen. The field settles the drop.
class Drag_Tank : public engine::Component, public engine::PointerHandler {
public:
    engine::Ref<TankStatus> tankStatus;  // of its role

    bool B_LockAndDead() const;  // the role may not be dragged now
    void SetDraggedPosition() { ShowDragRange(); }

private:
    int pointer = -1;                     // the finger that drags it; -1: none
    engine::Ref<TankAI> mergableTargets;  // a line leads there
    engine::Ref<engine::RawImage> connectLines;

    bool Handles(engine::PointerEvent::Kind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;
    void OnFrame() override;
    void OnSwitchedOff() override;

    void OnPointerUp();
    void OnBeginDrag(const engine::PointerEvent& eventData);
    void OnDrag(const engine::PointerEvent& eventData);
    void OnEndDrag(const engine::PointerEvent& eventData);
    void ErrorSet();
    bool B_Holding();
    void DestroyDrags();

    void MathDragPosion();
    void CreatHeadImage();
    void TankModelPosition();
    static void DragHeadMoveOut();
    void ShowDragRange();
    static void HideRangeMesh();

    engine::Ref<TankAI> FindMergableTargets() const;
    void UpdateConnectionLines();
    void CreateConnectionLines();
    void UpdateLinePosition(engine::Vec2 start, engine::Vec2 end);
    void UpdateLineUVOffset();
    void ClearLine();

    static const engine::Class<Drag_Tank> listed;
};

}  // namespace MyGame
