#pragma once

#include "engine/core/Component.h"

namespace MyGame {

// Where the selected role stands, as large as life, beside the panel that describes it. The camera of the lobby comes
// over here meanwhile, and a finger on the role turns it.
class TouchSet : public engine::Component {
    engine::Ref<engine::Object> place;      // of the role
    engine::Ref<engine::Object> viewPoint;  // of the camera
    engine::Vec3 lobbyPoint{0};             // where the camera belongs
    engine::Quat lobbyTurn = engine::noTurn;
    int shownChKey = -1;

    void OnStarted() override;
    void OnFrame() override;
    void ShowModel(int chKey);

    static const engine::Class<TouchSet> listed;
};

}  // namespace MyGame
