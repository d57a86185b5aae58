/*
 * Flips a stored state on a click, shows or hides the mark to match and then tells the listeners.
 */
#include "engine/ui/Toggle.h"

namespace engine {

const Class<Toggle> Toggle::listed = Class<Toggle>("Toggle")
                                         .Field("on", &Toggle::b_on)
                                         .Optional("mark", &Toggle::mark)
                                         .Optional("changed", &Toggle::changed);

void Toggle::OnCreated()
{
    // The mark takes the starting state without calling changed.
    if (mark) mark->SetActive(b_on);
}

void Toggle::SetOn(bool on)
{
    if (on == b_on) return;
    b_on = on;
    if (mark) mark->SetActive(b_on);
    changed.Call(b_on);
}

void Toggle::OnPointer(const PointerEvent&) { SetOn(!b_on); }

}  // namespace engine
