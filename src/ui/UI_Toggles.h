#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// Marks the chosen one of several tabs.
class UI_Toggles : public engine::Component {
public:
    void BtnSwitchChange(engine::Ref<engine::Object> btn);

private:
    engine::Ref<engine::Object> btnSwitchLight;  // moves behind the chosen tab
    std::vector<engine::Ref<engine::Text>> toggleTexts;
    engine::Colour baseColor, toColor;
    engine::Ref<engine::Object> grid;  // a list that starts over with each tab

    static const engine::Class<UI_Toggles> listed;
};

}  // namespace MyGame
