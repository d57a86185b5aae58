#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// The reward pop-up.
class UI_PopShowItem : public engine::Component {
public:
    static engine::Ref<UI_PopShowItem> me;

    // An icon of one reward: "20" and "50", or "t3" and "1".
    engine::Ref<engine::Object> SetIconSprite(const std::string& itemID, const std::string& count);
};

}  // namespace MyGame
