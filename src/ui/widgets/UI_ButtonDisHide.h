#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Shows and hides several sub-panels together with the lobby's stage.
class UI_ButtonDisHide : public engine::Component {
public:
    void DisPlayPannel() { Show(true); }
    void HidePannel() { Show(false); }

private:
    std::vector<ObjectRef> pannels;

    void Show(bool b_shown);

    static const engine::Class<UI_ButtonDisHide> listed;
};

}  // namespace MyGame
