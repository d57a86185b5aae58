#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The technology track. Opened by LobbyManager.
class UI_Technology : public engine::Component {
public:
    void BtnOpenSet();
};

}  // namespace MyGame
