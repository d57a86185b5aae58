#pragma once
#include "engine/ui/PointerEvents.h"

namespace engine {
class AlphaGroup;
}

namespace MyGame {

// Lets the player look through an overlay while a finger rests on this widget.
class UI_LongClickHide : public engine::Component, public engine::PointerHandler {
    engine::Ref<engine::Object> target;  // the overlay
    float holdTime = 0.2f;               // game seconds until nothing is left of it
    float fadeSpeed = 6;
    bool isPointerDown = false;
    float pointerDownTimer = 0;
    engine::Ref<engine::AlphaGroup> targetCanvas;

    void OnStarted() override;
    void OnFrame() override;
    void OnSwitchedOff() override;
    bool Handles(engine::PointerEvent::Kind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;

    static const engine::Class<UI_LongClickHide> listed;
};

}  // namespace MyGame
