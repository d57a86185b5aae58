#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Marks the chosen one of several tabs, which stand side by side and are built as kit/tab.
class UI_Toggles : public engine::Component {
public:
    void BtnSwitchChange(engine::Ref<engine::Object> btn);

private:
    static const engine::Class<UI_Toggles> listed;
};

}  // namespace MyGame
