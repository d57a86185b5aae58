#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Shows a box that waits to be opened, in place of the lobby's main view.
class UI_RoleShow : public engine::Component {
public:
    void ShowBoxIdle();
    void CloseSet();

private:
    engine::Ref<engine::Object> pannel;
    engine::Ref<engine::Button> btn_checkOk;  // the box's animation brings it
    engine::Ref<engine::Object> obj_box;

    void OnStarted() override;

    static const engine::Class<UI_RoleShow> listed;
};

}  // namespace MyGame
