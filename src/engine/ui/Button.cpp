#include "engine/ui/Button.h"

namespace engine {

const Class<Button> Button::listed = Class<Button>("Button")
                                         .Optional("pressed", &Button::pressed)
                                         .Field("lip", &Button::lip)
                                         .Field("deliberate", &Button::b_deliberate)
                                         .Operation("Press", &Button::Press);

bool Button::Handles(PointerEvent::Kind kind) const
{
    return kind == PointerEvent::press || kind == PointerEvent::release || kind == PointerEvent::click;
}

void Button::OnPointer(const PointerEvent& event)
{
    b_held = event.kind == PointerEvent::press;
    if (event.kind == PointerEvent::click) Press();
}

}  // namespace engine
