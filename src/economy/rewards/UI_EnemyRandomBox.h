#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/text/JsonForward.h"
#include "rules/Items.h"

namespace MyGame {

// The button of one quality.
class UI_BoxPage : public engine::Component {
public:
    engine::Ref<engine::Text> tx_count;
    engine::Ref<engine::Object> redPoint, im_on;

private:
    static const engine::Class<UI_BoxPage> listed;
};

// Boxes of three qualities, and further ones for opening them. The backend has filled the next boxes ahead; it is
// told which were opened when the panel closes, or when more are needed. A quality is a line of
// Rules::boxQualities.
class UI_EnemyRandomBox : public engine::Component {
public:
    static bool b_iAmOpen;
    static engine::Callback<int, bool, bool> Ac_AddBox;
    static engine::Callback<> Ac_refreshOutRed;  // boxes have come from elsewhere

    void BtnOpenSet();
    void BtnCloseSet();
    void BtnSelectPage(int quality);
    void OpenBox();
    void AddBox(int quality, bool b_frmEnemy, bool b_showTip);  // an enemy's waits until the open panel closes

private:
    std::vector<engine::Ref<UI_BoxPage>> btn_pages;  // one for each quality
    engine::Ref<engine::Button> btn_openBox;
    engine::Ref<engine::Image> im_middleBox;
    engine::Ref<engine::Text> tx_middleCount, tx_openBox, tx_outCount;
    engine::Ref<engine::Slider> slider;  // points for the next box
    engine::Ref<engine::Text> tx_slider;
    engine::Ref<engine::Image> im_sliderBox;
    engine::Ref<engine::Button> btn_getSliderBox;
    engine::Ref<engine::Object> redPoint_slider;
    engine::Ref<engine::Object> redpoint_Out;  // in the lobby

    // Of each quality: the boxes that are ready, taken from the end, and the indices of those that were taken in the
    // list as the backend sent it.
    std::array<std::vector<std::vector<ItemCount>>, 3> serverDic_boxQ_CanGetList;
    std::array<std::vector<int>, 3> dic_GetOverID;
    int _havePoint = 0;
    int _canGetChildID = 0;          // step of Rules::qualityShunXu
    int _serverSave_addedPoint = 0;  // since the backend was last told
    int _serverSave_usePoint = 0;
    std::vector<std::string> serverSave_sliderBoxGetList;
    std::vector<ItemCount> dic_readyUpServerItems;  // boxes of enemies

    int _selectPageID = 0;
    bool b_awakeSetOver = false;  // the first boxes have arrived
    bool b_serverGetDataDoing = false;
    bool b_needToUpData = false;  // the backend has something to be told
    bool b_opening = false;

    void OnCreated() override;
    void OnStarted() override;

    int SelectOpenCount() const;  // boxes that one press opens
    bool B_BarIsFull() const;     // and brings another one
    void Refresh();
    void ShowPages();
    void RefreshOutRedPointShow();
    void ShowSelected();
    void RefeshSlider();

    engine::Routine OpenBoxIE(int quality, int count);
    std::vector<ItemCount> GetItemFromData(int quality);  // of one box
    void TakeBoxes(int quality, int count);
    void GetSliderBox();

    void SaveToServer_UpDataAndGetNewData();
    void Read(const engine::Json& answer);
    void SendBoxes();
    engine::Routine WaitForServer();

    static const engine::Class<UI_EnemyRandomBox> listed;
};

}  // namespace MyGame
