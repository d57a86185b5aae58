#include "ui/popups/UI_Description.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "ui/LG.h"
#include "ui/popups/UI_DescriptionManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_Description> UI_Description::listed = Class<UI_Description>("UI_Description")
                                                         .Field("_setItemline", &UI_Description::_setItemline)
                                                         .Field("inputDes", &UI_Description::inputDes);

void UI_Description::OnStarted()
{
    if (_setItemline) des = LG::St(SaveManager::me->dataItemM[_setItemline].des);
    if (!inputDes.empty()) des = LG::St(inputDes);
    if (const Ref<Button> button = Get<Button>())
        button->pressed.Add(*this, [this] { UI_DescriptionManager::me->OpenDescription(*this); });
}

}  // namespace MyGame
