#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The sections of the store, side by side in one strip, and the tabs that lead to them.
class UI_StoreLayoutSet : public engine::Component {
public:
    void SetMyLayoutAndScale();  // and back to the start

    // Scrolls to the first card of a store, such as "money", or to that of "NoADPack".
    void FindToStoreHead(std::string typeName);

private:
    engine::Ref<engine::ScrollList> parts;
    engine::Ref<engine::Object> ls_gird;              // the strip
    std::vector<engine::Ref<engine::Object>> childs;  // its sections
    std::vector<engine::Ref<engine::Object>> tabs;    // one for each; two may have the same
    std::vector<engine::Ref<engine::Object>> tabLights;
    engine::Vec2 ls_fist_sizeDelta{0}, ls_other_sizeDelta{0};

    engine::RoutineHandle co_scroll;

    void BtnShowPart(int section);
    engine::Routine ScrollIE(int section);
    float PositionOf(int section) const;  // of the list
    void LightTab(int section);
    void OnMoved(float position);

    static const engine::Class<UI_StoreLayoutSet> listed;
};

}  // namespace MyGame
