/*
 * Keeps one of two objects active according to the state of the toggle on its own object, and
 * plays the page sound if the audio control exists.
 */
#include "ui/widgets/ToggleFix.h"

#include "engine/core/Class.h"
#include "engine/ui/Toggle.h"
#include "ui/AudioControl.h"

namespace MyGame {

const engine::Class<ToggleFix> ToggleFix::listed = engine::Class<ToggleFix>("ToggleFix")
                                                       .Field("obj_ON", &ToggleFix::obj_ON)
                                                       .Field("obj_OFF", &ToggleFix::obj_OFF)
                                                       .Operation("ToggleAction", &ToggleFix::ToggleAction);

void ToggleFix::ToggleAction()
{
    const engine::Ref<engine::Toggle> toggle = Get<engine::Toggle>();
    // Without a toggle both pictures stay as they are and no sound plays.
    if (!toggle) return;
    obj_ON->SetActive(toggle->IsOn());
    obj_OFF->SetActive(!toggle->IsOn());
    if (AudioControl::me) AudioControl::me->GoGUIAudioFormChild(GuiSound::page);
}

}  // namespace MyGame
