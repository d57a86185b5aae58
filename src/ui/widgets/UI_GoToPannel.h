#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A short cut: presses one button after another, as a player would on the way there.
class UI_GoToPannel : public engine::Component {
public:
    void Go();
    // The same once the blurred picture lies behind that panel; nothing unless it is active. In scene files: "GoFrom".
    void Go(ObjectRef lastShowPannel);
    void CloseAllReturnToLobby();  // first closes whatever is open

private:
    std::vector<engine::Ref<engine::Button>> buttons;

    engine::Routine GoIE(ObjectRef lastShowPannel);

    static const engine::Class<UI_GoToPannel> listed;
};

}  // namespace MyGame
