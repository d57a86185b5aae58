/*
 * Declares the components around production lines and the state they carry. UI_BuildOut and
 * UI_BuildLine have public members and no methods, so their state is read and changed from
 * outside. UI_BuildSet is handed a line with each request and stores no reference to it.
 */
#pragma once
#include <map>
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/text/JsonForward.h"

// Production lines in the lobby. The feature is unfinished: its parts are declared, and nothing starts a build.
namespace MyGame {

class UI_Build : public engine::Component {
    static const engine::Class<UI_Build> listed;
};

class UI_BuildSpeedUp : public engine::Component {
    static const engine::Class<UI_BuildSpeedUp> listed;
};

// The entry in the lobby.
class UI_BuildOut : public engine::Component {
public:
    ObjectRef mark_doing, mark_over, redPoint, mark_empty;
    engine::Ref<engine::Text> tx_remainTime;
    engine::Ref<engine::Button> btn_callBuildOpenBox;
    float _remainSecond = 0;
    // Both start false, so a new entry is neither making nor over.
    bool b_over = false, b_making = false;

private:
    static const engine::Class<UI_BuildOut> listed;
};

class UI_BuildLine : public engine::Component {
public:
    std::map<std::string, std::string> dic_thisLineData;
    engine::Ref<engine::Button> btn_toOver, btn_takeAll, btn_unlock, btn_ADSpeedUp;
    ObjectRef status_readyMake, status_making, status_makeOver, status_lock, status_waitSever;
    engine::Ref<engine::Text> tx_unlock, tx_makingTime, tx_needDiamond, tx_remainBoxCount, tx_remainADCount;
    engine::Ref<engine::Image> im_boxIcon;
    int _buildLine = 0;
    engine::Ref<engine::Slider> slider_making;
    std::string frmServerMakeStartTime, myType;
    bool Opening = false, needPoint = false;
    int _needTimeReel = 0;
    std::string myStatus;
    int _needDiamond = 0;
    float _maxTime = 0, _passTime = 0, _coutTime = 0;
    int _oneDayADMax = 0, _ADneedWaitMunutes = 0;

private:
    static const engine::Class<UI_BuildLine> listed;
};

// The lines' connection to the backend.
class UI_BuildSet : public engine::Component {
public:
    // Carries the number of a line. It is static, so a caller needs no UI_BuildSet at hand, but it
    // leads to StartMake only once OnCreated has bound it.
    static engine::Callback<int> Action_StartMake;

    // Takes its strings by value, because a failed request is sent again later with the same three
    // arguments.
    void Cloud_Build(engine::Ref<UI_BuildLine> uI_BuildLine, std::string severType, std::string buildType);
    void Build_OverSet(const engine::Json&, engine::Ref<UI_BuildLine>, const std::string&, const std::string&) {}
    void ShowEffect_Audio(int _getQuality, const UI_BuildLine& uI_BuildLine);  // a line has finished

private:
    void OnCreated() override;
    void StartMake(int /*_buildLine*/) {}
    // Runs after a failure, and sends nothing once MayTryAgain(4) says no.
    void Re_Cloud_Build(engine::Ref<UI_BuildLine> uI_BuildLine, std::string severType, std::string buildType);

    static const engine::Class<UI_BuildSet> listed;
};

}  // namespace MyGame
