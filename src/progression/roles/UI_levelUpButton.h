#pragma once
#include "engine/ui/PointerEvents.h"

namespace MyGame {

// A button that repeats what it does while it is held, faster after a while.
class UI_levelUpButton : public engine::Component, public engine::PointerHandler {
public:
    bool b_isRoleLevelup = false;              // it raises the selected role
    engine::SceneEvent<> customAction{*this};  // what any other does

private:
    bool longPressTriggered = false;  // this press has begun to repeat, so its end does nothing more
    engine::RoutineHandle co_repeat;

    bool Handles(engine::PointerEvent::Kind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;
    engine::Routine RepeatIE();
    void Act();

    static const engine::Class<UI_levelUpButton> listed;
};

}  // namespace MyGame
