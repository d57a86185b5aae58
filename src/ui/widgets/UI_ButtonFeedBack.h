#pragma once
#include <string>

#include "engine/ui/PointerEvents.h"

namespace MyGame {

// Lets players hear that they have tapped a button.
class UI_ButtonFeedBack : public engine::Component, public engine::PointerHandler {
    std::string sound = "click";

    bool Handles(engine::PointerEvent::Kind kind) const override { return kind == engine::PointerEvent::click; }
    void OnPointer(const engine::PointerEvent& event) override;

    static const engine::Class<UI_ButtonFeedBack> listed;
};

}  // namespace MyGame
