#pragma once
#include "engine/ui/PointerEvents.h"

namespace engine {

// On or off; a tap changes it.
class Toggle : public Component, public PointerHandler {
public:
    SceneEvent<bool> changed{*this};  // also when code sets another state, not when it sets the same
    Ref<Object> mark;                 // shown while on

    bool IsOn() const { return b_on; }
    void SetOn(bool on);

private:
    bool Handles(PointerEvent::Kind kind) const override { return kind == PointerEvent::click; }
    void OnPointer(const PointerEvent& event) override;
    void OnCreated() override;

    bool b_on = false;
    static const Class<Toggle> listed;
};

}  // namespace engine
