#pragma once

#include "engine/core/Component.h"

namespace MyGame {

// Marks where copies of a talent become stars. It does nothing itself.
class UI_TalentSynthetic : public engine::Component {
    static const engine::Class<UI_TalentSynthetic> listed;
};

}  // namespace MyGame
