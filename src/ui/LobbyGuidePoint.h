#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Shows new players around in the lobby.
class LobbyGuidePoint : public engine::Component {
public:
    static bool b_guideDoing;  // touches belong to the guide
};

}  // namespace MyGame
