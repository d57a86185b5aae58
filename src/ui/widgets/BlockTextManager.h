#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Put it on an input field: banned words turn into stars while the player types. Only the two Chinese
// languages have such words; they stand in assets/resources.
class BlockTextManager : public engine::Component {
    std::vector<std::string> words;

    void OnStarted() override;
    void Mask(const std::string& text);

private:
    static const engine::Class<BlockTextManager> listed;
};

}  // namespace MyGame
