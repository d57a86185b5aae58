#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// The talents that the player owns.
class UI_TalentHome : public engine::Component {
public:
    static engine::Ref<UI_TalentHome> me;

    std::string GetTalentDes(int _talentLine, int _level, int _star) const;  // for tooltips
};

}  // namespace MyGame
