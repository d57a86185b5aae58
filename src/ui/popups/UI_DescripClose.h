#pragma once
#include "engine/core/Component.h"
#include "engine/ui/PointerEvents.h"

namespace MyGame {

// A finger that leaves this widget closes the open tooltip.
class UI_DescripClose : public engine::Component, public engine::PointerHandler {
    bool Handles(engine::PointerEvent::Kind kind) const override { return kind == engine::PointerEvent::release; }
    void OnPointer(const engine::PointerEvent&) override;

    static const engine::Class<UI_DescripClose> listed;
};

}  // namespace MyGame
