#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Put it on an input field: banned words turn into stars while the player types. Only the two Chinese
// languages have such words.
class BlockTextManager : public engine::Component {
    std::vector<std::string> words;
    bool b_wordsIsHave = false;

    void OnStarted() override;
    void Mask(std::string text);
    void LoadWords();
};

}  // namespace MyGame
