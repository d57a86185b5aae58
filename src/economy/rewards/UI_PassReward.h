#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

class UI_RewardSlot;

// One reward of a step.
class UI_PassRewardCell : public engine::Component {
public:
    engine::Ref<UI_RewardSlot> slot;
    engine::Ref<engine::Object> btn_get, im_lock, im_getOver;

private:
    static const engine::Class<UI_PassRewardCell> listed;
};

// One step of the pass: a reward for everybody, one for the pass and one for the high pass.
class UI_PassRewardChild : public engine::Component {
public:
    void SetMe(int _dataLine);
    void OverSetMeStatus();  // what is locked, open and taken
    void GoComplet();        // a tap on an open reward

private:
    std::vector<engine::Ref<UI_PassRewardCell>> items;
    engine::Ref<engine::Text> tx_need;
    engine::Ref<engine::Slider> progressSlider;
    engine::Ref<engine::Image> dot;  // grey until the step is reached

    int _myDataLine = 0;
    void ShowProGressSlider();

    static const engine::Class<UI_PassRewardChild> listed;
};

// Rewards for the highest cleared layer. Claiming one claims all that are open.
class UI_PassReward : public engine::Component {
public:
    static engine::Callback<> action_Server_Complet;  // claims

    // The store calls both after a pass was bought.
    static engine::Callback<> action_RestBuyButton;
    static engine::Callback<> action_ResetChildsStatus;

    static int _nowHeapLayer;  // the highest cleared one

    void BtnOpenSet();
    void BtnCloseSet();

private:
    engine::Ref<engine::Object> grid;
    engine::Ref<engine::Object> childCach;  // template
    engine::Ref<engine::Button> btn_buyPassNormal, btn_buyPassHigh;
    engine::Ref<engine::Text> tx_buyNormalPass, tx_buyHighPass;
    engine::Ref<engine::Object> obj_buyOverNormal, obj_buyOverHigh;  // owned
    engine::Ref<engine::Object> outRedPoint;

    bool b_awkeOver = false;

    void OnStarted() override;
    engine::Routine AwakeSetIE();
    void CreatChilds();
    engine::Routine ScrollToNextIE();  // to the first step with something to claim, else to the latest one reached
    void Server_Complet();
    void BackendServer_Complet(const std::vector<std::string>& claims);
    void ShowBuyPackBtn();
    void ResetChilsStatus();

    static const engine::Class<UI_PassReward> listed;
};

}  // namespace MyGame
