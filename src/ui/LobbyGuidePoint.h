#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Shows new players around in the lobby.
class LobbyGuidePoint : public engine::Component {
public:
    static bool b_guideDoing;                       // touches belong to the guide
    static engine::Callback<int> Action_ShowGuide;  // by its number
};

}  // namespace MyGame
