#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace engine {
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// What a tooltip offers to do with the thing it describes.
struct DescriptionAction {
    std::string label;
    std::function<void()> press;
    int needItem = 0;  // what it costs; 0: nothing
    int needCount = 0;
};

// Gives its object a tooltip, which a tap opens.
class UI_Description : public engine::Component {
public:
    // What it says. "title<br><#B5D1FF><size=85%>text" shows the title apart.
    std::string des;

    // Set in scene files instead: a term, or an item, which brings its own text.
    std::string inputDes;
    int _setItemline = 0;

    bool b_isBox = false;  // a tap offers to open all boxes of this item
    bool b_lock = false;   // a tap shows nothing

    // Asked each time the tooltip opens; two at most.
    std::function<std::vector<DescriptionAction>()> actions;

private:
    void OnStarted() override;

    static const engine::Class<UI_Description> listed;
};

// Closes the tooltip when its object is tapped.
class UI_DescripClose : public engine::Component {
private:
    void OnStarted() override;
};

}  // namespace MyGame
