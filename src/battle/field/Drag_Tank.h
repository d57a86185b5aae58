#pragma once
#include "engine/Names.h"
#include "engine/ui/PointerEvents.h"

namespace MyGame {

class MapCube;
class TankAI;

// The handle by which the player drags a role, and taps it. It lies over the role, unseen.
class Drag_Tank : public engine::Component, public engine::PointerHandler {
public:
    engine::Ref<MapCube> mapCube;  // where the role stands

private:
    bool b_dragging = false;
    engine::Vec2 finger{0};              // on the screen
    engine::Ref<TankAI> mergableTarget;  // a line leads there
    engine::Ref<engine::RawImage> line;

    bool Handles(engine::PointerEvent::Kind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;
    void OnFrame() override;
    void OnSwitchedOff() override;

    void StayOver(const engine::Object& role);
    void BeginDrag();
    void EndDrag();
    void ShowDragRange();
    void ShowLine();
    engine::Ref<TankAI> FindMergableTarget() const;

    static const engine::Class<Drag_Tank> listed;
};

}  // namespace MyGame
