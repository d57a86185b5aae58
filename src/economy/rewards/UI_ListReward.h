#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The three boxes of a layer: for 8 waves, for 16, and for clearing it.
class UI_ListRewardChild : public engine::Component {
public:
    void InitMe(int _dataLine, bool b_iAmLast);
    void StatusCheckAndShow();

    // "4|1", layer and box, of those that can be claimed.
    std::vector<std::string> OpenBoxes() const;

private:
    engine::Ref<engine::Object> box;  // holds all three
    engine::Ref<engine::Text> tx_needStage;

    int _myDataLine = 0;
    bool b_iAmLast = false;  // in the list: no way leads on

    static const engine::Class<UI_ListRewardChild> listed;
};

// The rewards for layers, one after another. Claiming one claims all that are open. LobbyManager makes the panel
// when it is wanted; it goes a little after it was closed.
class UI_ListReward : public engine::Component {
public:
    void CallMe();
    void Server_Complet();  // claims
    void Close();

private:
    engine::Ref<engine::Object> grid;
    engine::Ref<UI_ListRewardChild> ui_childCach;  // template

    void CreatAllChild();

    static const engine::Class<UI_ListReward> listed;
};

}  // namespace MyGame
