#pragma once
#include "engine/ui/PointerEvents.h"

namespace engine {

// Runs its handlers when it is tapped. Switched off it still keeps the tap from what lies behind.
class Button : public Component, public PointerHandler {
public:
    SceneEvent<> pressed{*this};
    float lip = 6;  // how far it sinks under the finger

    // Runs the handlers from code, whatever the state: off, hidden or parked.
    void Press() { pressed.Call(); }

    bool IsHeld() const { return b_held; }

private:
    bool Handles(PointerEvent::Kind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnSwitchedOff() override { b_held = false; }

    bool b_held = false;

    static const Class<Button> listed;
};

}  // namespace engine
