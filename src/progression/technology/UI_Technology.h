#pragma once
#include <map>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_TechnologyChild;

// The technology track: rows of three nodes that the player activates one after another. Each adds something to every
// battle. Opened by LobbyManager.
class UI_Technology : public engine::Component {
public:
    static engine::Ref<UI_Technology> me;  // empty until it is opened

    void BtnOpenSet();
    void BtnCloseSet();  // sends what was activated

    engine::Ref<UI_TechnologyChild> selectTech;  // the row of the node that was tapped last
    int _select_i = 0;                           // and its number there

    void ResetRows();  // another node is activated

private:
    engine::Ref<UI_TechnologyChild> childCache;  // template of a row
    engine::Ref<engine::ScrollList> scrollRect;
    engine::Ref<engine::Object> grid;
    engine::Ref<engine::Object> im_activeBG;  // lies behind the rows that the player's level has opened
    engine::Ref<engine::Object> obj_wait;     // shown while activations are being sent

    std::map<int, engine::Ref<UI_TechnologyChild>> loadedItems;  // by line. Made when they come near the screen

    void OnCreated() override;
    void Creat();
    void OnScroll();

    static const engine::Class<UI_Technology> listed;
};

}  // namespace MyGame
