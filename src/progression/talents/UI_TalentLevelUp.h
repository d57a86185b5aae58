#pragma once

#include "engine/core/Component.h"

namespace MyGame {

// Marks the level-up page of a talent screen. It does nothing itself.
class UI_TalentLevelUp : public engine::Component {
    static const engine::Class<UI_TalentLevelUp> listed;
};

}  // namespace MyGame
