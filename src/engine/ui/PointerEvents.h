#pragma once
#include "engine/ui/BoundCall.h"

namespace engine {

struct PointerEvent {
    enum Kind : uint8_t { enter, leave, press, release, click, beginDrag, drag, endDrag };
    Kind kind;
    int pointer = 0;    // the finger
    Vec2 position{0};   // canvas units from the middle of the screen
    Vec2 moved{0};      // since the last frame
    Ref<Object> under;  // the graphic it was meant for; it may lie below the one that handles it
};

// A component that also derives from this gets the events of its object and of all below that nothing
// nearer handles. Order: press, begin drag, drags, release, end drag; a click only without a drag.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;
    virtual bool Handles(PointerEvent::Kind kind) const = 0;
    virtual void OnPointer(const PointerEvent& event) = 0;
};

// The same as events that code and scene files can bind:
//     object->Add<PointerEvents>().pressed.Add(*this, &Drag_Tank::OnPress);
class PointerEvents : public Component, public PointerHandler {
public:
    using Bound = SceneEvent<const PointerEvent&>;
    Bound entered{*this}, left{*this};
    Bound pressed{*this}, released{*this}, clicked{*this};
    Bound dragBegun{*this}, dragged{*this}, dragEnded{*this};

private:
    bool Handles(PointerEvent::Kind kind) const override { return !Of(kind).IsEmpty(); }
    void OnPointer(const PointerEvent& event) override { Of(event.kind).Call(event); }
    const Bound& Of(PointerEvent::Kind kind) const;

    static const Class<PointerEvents> listed;
};

}  // namespace engine
