#pragma once
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Component.h"

namespace engine {
class Sprite;
}

namespace MyGame {

// The pages of a picture tip: a term and a picture for each. Templates hold them.
class UI_InfoImageSet : public engine::Component {
public:
    std::vector<std::string> deses;
    std::vector<engine::AssetRef<engine::Sprite>> sprites;
};

// Shows such pages one after another, while the game pauses.
class InfoImageTip : public engine::Component {
public:
    std::vector<std::string> deses;
    std::vector<engine::AssetRef<engine::Sprite>> sprites;

    void CallMe(int id, const std::string& clickActionName);
};

}  // namespace MyGame
