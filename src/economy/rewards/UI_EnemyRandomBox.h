#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"
#include "rules/Items.h"

namespace MyGame {

// Boxes of three qualities, and further ones for opening them. The backend has filled the next boxes ahead; it is
// told which were opened when the panel closes, or when more are needed. A quality is a line of
// Rules::boxQualities.
class UI_EnemyRandomBox : public engine::Component {
public:
    void BtnOpenSet();
    void BtnCloseSet();
    void BtnSelectPage(int quality);
    void OpenBox();

private:
    std::vector<engine::Ref<engine::Button>> btn_pages;  // one for each quality
    engine::Ref<engine::Button> btn_openBox;
    engine::Ref<engine::Image> im_middleBox;
    engine::Ref<engine::Text> tx_middleCount;
    engine::Ref<engine::Slider> slider;  // points for the next box
    engine::Ref<engine::Text> tx_slider;
    engine::Ref<engine::Image> im_sliderBox;
    engine::Ref<engine::Button> btn_getSliderBox;
    engine::Ref<engine::Object> redpoint_Out;  // in the lobby

    struct Ready {
        std::vector<std::vector<ItemCount>> boxes;  // taken from the end
        std::vector<int> used;                      // their places in the list as the backend sent it
    };
    std::array<Ready, 3> ready;
    int _havePoint = 0;
    int _canGetChildID = 0;          // step of Rules::boxCycle
    int _serverSave_addedPoint = 0;  // since the backend was last told
    int _serverSave_usePoint = 0;
    std::vector<std::string> serverSave_sliderBoxGetList;

    int _selectPageID = 0;
    bool b_awakeSetOver = false;  // the first boxes have arrived
    bool b_serverGetDataDoing = false;
    bool b_needToUpData = false;  // the backend has something to be told
    bool b_opening = false;

    void OnStarted() override;

    int SelectOpenCount() const;  // boxes that one press opens
    void Refresh();
    void ShowPages();
    void ShowSelected();
    void RefeshSlider();

    engine::Routine OpenBoxIE(int quality, int count);
    void TakeBoxes(int quality, int count);
    void GetSliderBox();

    void SaveToServer_UpDataAndGetNewData();
    void Read(const engine::Json& answer);
    engine::Routine WaitForServer();

    static const engine::Class<UI_EnemyRandomBox> listed;
};

}  // namespace MyGame
