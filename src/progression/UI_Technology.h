#pragma once
#include <map>

#include "engine/core/Component.h"

namespace engine {
class ScrollList;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

class UI_TechnologyChild;

// The technology track: rows of three nodes that the player activates one after another. Each adds something to every
// battle. Opened by LobbyManager.
class UI_Technology : public engine::Component {
public:
    static engine::Ref<UI_Technology> me;  // empty until it is opened

    void BtnOpenSet();
    void BtnCloseSet();  // sends what was activated

    // Rows are made when they come near the screen; none while there is no such row yet.
    engine::Ref<UI_TechnologyChild> Row(int line) const;

private:
    engine::Ref<UI_TechnologyChild> childCache;  // template of a row
    engine::Ref<engine::Object> grid;
    engine::Ref<engine::ScrollList> scrollRect;
    engine::Ref<engine::Object> im_activeBG;  // lies behind the rows that the player's level has reached
    engine::Ref<engine::Object> obj_wait;     // while activations are being sent

    bool b_creatOver = false;
    std::map<int, engine::Ref<UI_TechnologyChild>> loadedItems;  // by line

    void OnCreated() override;
    void Creat();
    void CreateTechnologyItem(int line);
    engine::Routine CenterOnActiveItem(int line);
    void OnScroll();
    engine::RoutineHandle co_loading;
    engine::Routine LoadRowsIE(int first, int last);

    static const engine::Class<UI_Technology> listed;
};

}  // namespace MyGame
