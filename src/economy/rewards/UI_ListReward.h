#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// One of a layer's three boxes, and the way on from it.
class UI_ListRewardBox : public engine::Component {
public:
    engine::Ref<engine::Slider> slider_vaule;
    engine::Ref<engine::Object> btn_Complete, im_getOver, grid;

private:
    static const engine::Class<UI_ListRewardBox> listed;
};

// The three boxes of a layer: for 8 waves, for 16, and for clearing it.
class UI_ListRewardChild : public engine::Component {
public:
    enum class BoxStatus { locked, open, taken };

    void InitMe(int _dataLine, int maxLevel, bool isLast);
    void StatusCheckAndShow(int maxLevel);

private:
    std::vector<engine::Ref<UI_ListRewardBox>> box;
    engine::Ref<engine::Text> tx_needStage;

    int _myDataLine = 0;
    int _maxLevel = -1;      // the highest cleared layer
    bool b_iAmLast = false;  // in the list: no way leads on

    void SetStatusBtn(int _i, BoxStatus status);
    void ShowProGressSlider(int _i, BoxStatus status);  // from box _i to the next one
    bool B_WayIsWalked(int _i) const;
    int _GetNextDataLine() const;  // its own line for the last one of the table

    static const engine::Class<UI_ListRewardChild> listed;
};

// The rewards for layers, one after another. Claiming one claims all that are open. LobbyManager makes the panel
// when it is wanted; it goes a little after it was closed.
class UI_ListReward : public engine::Component {
public:
    void CallMe(int _typeID = 0);  // only type 0, the loop mode, has rewards
    void BtnComplet();             // claims, and closes
    void Close();

private:
    engine::Ref<engine::Object> grid;
    engine::Ref<engine::Object> ui_childCach;  // template

    int _selectTypeID = -1;
    int _maxLevel = -1;  // the highest cleared layer, when the rows were made
    int shown = 0;       // lines of the table

    void OnStarted() override;
    void Renew();
    engine::Routine CreatAllChild();
    void Server_Complet();
    static void BackendServer_Complet(engine::Ref<UI_ListReward> list, const std::vector<std::string>& claims,
                                      int resent);
    static void OverSet(engine::Ref<UI_ListReward> list, const engine::Json& answer);

    static const engine::Class<UI_ListReward> listed;
};

}  // namespace MyGame
