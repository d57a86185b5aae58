#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// What a tooltip offers to do with the thing it describes.
struct DescriptionAction {
    std::string label;
    std::function<void()> press;
    int needItem = 0;  // what it costs; 0: nothing
    int needCount = 0;
};

// Gives a button a tooltip.
class UI_Description : public engine::Component {
public:
    // What it says; nothing opens while it is empty. "Title<br><#B5D1FF><size=85%>text" shows a title.
    std::string des;

    int _setItemline = 0;  // describes this item, and tells how many the player has
    bool b_isBox = false;  // offers to open all boxes of this item instead
    std::string inputDes;  // in scene files: a term

    // Asked each time the tooltip opens; two at most.
    std::function<std::vector<DescriptionAction>()> actions;

private:
    void OnStarted() override;

    static const engine::Class<UI_Description> listed;
};

}  // namespace MyGame
