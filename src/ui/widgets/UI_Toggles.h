#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace engine {
class FontText;
}

namespace MyGame {

// Marks the chosen one of several tabs. Tabs built as kit/tab that stand side by side need no field: the chosen one
// shows its "im_on".
class UI_Toggles : public engine::Component {
public:
    void BtnSwitchChange(ObjectRef btn);  // nothing for none

private:
    ObjectRef btnSwitchLight;  // moves into the chosen tab
    engine::Vec2 localV2{0};

    std::vector<engine::Ref<engine::FontText>> toggleTexts;
    std::vector<engine::Ref<engine::Text>> togglePlainTexts;
    std::vector<engine::Ref<engine::Image>> toggleImages;
    engine::Colour baseColor{48 / 255.f, 65 / 255.f, 88 / 255.f};
    engine::Colour toColor;  // of the chosen tab

    ObjectRef grid;  // the content that the tabs share
    engine::Vec2 gridResetV2{2500, 0};

    bool b_changeTMFONT = false;
    std::string toggle_selectTM;  // the font of the chosen tab

    void SetColours(const engine::Object& btn) const;
    void SetFonts(const engine::Object& btn) const;

    static const engine::Class<UI_Toggles> listed;
};

}  // namespace MyGame
