#pragma once
#include <map>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_TechnologyChild;

// The technology track: rows of three nodes that the player activates one after another. Each adds something to every
// battle. Opened by LobbyManager; it is built once, and stays as it is until it is destroyed.
class UI_Technology : public engine::Component {
public:
    static engine::Ref<UI_Technology> me;  // empty until it is opened

    engine::Ref<UI_TechnologyChild> selectTech;  // the row of the node tapped last
    int _select_i = 0;  // that node, set by its tooltip; the row's line after the track has centred itself

    void BtnOpenSet();
    void BtnCloseSet();  // sends what was activated

    void ShowWait();  // activations are being sent
    void HideWait();

    void CreateTechnologyItem(int line);                  // unless it is there
    void OnScroll();                                      // makes the rows that have come near the screen
    engine::Ref<UI_TechnologyChild> Row(int line) const;  // none until it is made

private:
    engine::Ref<UI_TechnologyChild> childCache;  // template of a row
    engine::Ref<engine::ScrollList> scrollRect;
    engine::Ref<engine::Object> grid;
    engine::Ref<engine::Object> im_activeBG;  // lies behind the rows that the player's level has opened
    engine::Ref<engine::Object> obj_wait;

    std::map<int, engine::Ref<UI_TechnologyChild>> loadedItems;  // by line
    int totalItemCount = 0;
    bool b_creatOver = false;
    engine::RoutineHandle co_load;

    void OnCreated() override;
    void Creat();
    void Refresh();
    std::vector<int> MissingLines(int first, int end) const;
    engine::Routine CenterOnActiveItem(int activeLine);
    engine::Routine LoadIE(std::vector<int> lines);

    static const engine::Class<UI_Technology> listed;
};

}  // namespace MyGame
