#pragma once

#include "engine/core/Component.h"

namespace MyGame {

// Marks a place where roles are offered. It does nothing itself.
class UI_HeroStore : public engine::Component {
    static const engine::Class<UI_HeroStore> listed;
};

}  // namespace MyGame
