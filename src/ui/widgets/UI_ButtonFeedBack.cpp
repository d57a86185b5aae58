#include "ui/widgets/UI_ButtonFeedBack.h"

#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "ui/AudioControl.h"

namespace MyGame {

const engine::Class<UI_ButtonFeedBack> UI_ButtonFeedBack::listed =
    engine::Class<UI_ButtonFeedBack>("UI_ButtonFeedBack").Field("sound", &UI_ButtonFeedBack::sound);

void UI_ButtonFeedBack::OnPointer(const engine::PointerEvent&)
{
    const engine::Ref<engine::Button> button = Get<engine::Button>();
    const bool b_works = !button || button->IsEnabled();
    if (b_works && AudioControl::me) AudioControl::me->GoGUIAudio(sound);
}

}  // namespace MyGame
