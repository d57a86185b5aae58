#include "ui/widgets/UI_Toggles.h"

#include "engine/core/Class.h"

namespace MyGame {

using namespace engine;

const Class<UI_Toggles> UI_Toggles::listed =
    Class<UI_Toggles>("UI_Toggles").Operation("BtnSwitchChange", &UI_Toggles::BtnSwitchChange);

void UI_Toggles::BtnSwitchChange(Ref<Object> btn)
{
    for (Object* tab : btn->Parent()->Children())
        if (const Ref<Object> mark = tab->FindChild("im_on")) mark->SetActive(btn == Ref<Object>(tab));
}

}  // namespace MyGame
