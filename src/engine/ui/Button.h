#pragma once
#include "engine/ui/PointerEvents.h"

namespace engine {

// Runs its handlers when it is tapped. Switched off it still keeps the tap from what lies behind.
class Button : public Component, public PointerHandler {
public:
    SceneEvent<> pressed{*this};
    float lip = 6;  // how far it sinks under the finger

    bool b_deliberate = false;  // hears no tap that was meant for what was there before, see HastyTaps.h

    // Runs the handlers from code, whatever the state: off, hidden or parked.
    void Press() { pressed.Call(); }

    // What it offers is another thing from now on. To the finger it is a new button.
    void Renew() { ++offer; }
    int Offer() const { return offer; }

    bool IsHeld() const { return b_held; }

private:
    bool Handles(PointerEvent::Kind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnSwitchedOff() override { b_held = false; }

    bool b_held = false;
    int offer = 0;

    static const Class<Button> listed;
};

}  // namespace engine
