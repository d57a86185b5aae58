#pragma once
#include "engine/ui/PointerEvents.h"

namespace engine {
template <class T>
class Class;
}

namespace MyGame {

class MapCube;
class TankAI;

// The handle by which the player drags a role. It lies over the role, unseen.
class Drag_Tank : public engine::Component, public engine::PointerHandler {
public:
    engine::Ref<MapCube> mapCube;  // where the role stands

private:
    bool b_dragging = false;
    engine::Ref<TankAI> mergableTarget;  // a line leads there

    bool Handles(engine::PointerEvent::Kind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;
    void OnFrame() override;
    void OnSwitchedOff() override;

    void OnBeginDrag();
    void OnDrag();
    void OnEndDrag();
    void ErrorSet();
    void HideRange();
    void ShowDragRange();
    engine::Ref<TankAI> FindMergableTarget() const;
    void UpdateConnectionLine();

    static const engine::Class<Drag_Tank> listed;
};

}  // namespace MyGame
