#pragma once
#include <string>
#include <vector>

#include "data/Store.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// One step of the pass: a reward for everybody, one for the pass and one for the high pass.
class UI_PassRewardChild : public engine::Component {
public:
    void SetMe(int _dataLine);
    void OverSetMeStatus();  // what is locked, open and taken

private:
    engine::Ref<engine::Object> items;  // holds the three
    engine::Ref<engine::Text> tx_need;
    engine::Ref<engine::Object> progressSlider;

    int _myDataLine = 0;
    void ShowProGressSlider();

    static const engine::Class<UI_PassRewardChild> listed;
};

// Rewards for the highest cleared layer. Claiming one claims all that are open.
class UI_PassReward : public engine::Component {
public:
    // The store sells the passes: it binds the first, and calls the second after a purchase.
    static engine::Callback<GfitPackType> Action_BuyPass;
    static engine::Callback<> action_ResetChildsStatus;

    void BtnOpenSet();
    void BtnCloseSet();
    void Server_Complet();  // claims

private:
    engine::Ref<engine::Object> grid;
    engine::Ref<UI_PassRewardChild> childCach;  // template
    engine::Ref<engine::Object> btn_buyPassNormal, btn_buyPassHigh;
    engine::Ref<engine::Object> obj_buyOverNormal, obj_buyOverHigh;  // owned
    engine::Ref<engine::Object> outRedPoint;

    void OnCreated() override;
    void OnStarted() override { ResetChilsStatus(); }
    void CreatChilds();
    void ResetChilsStatus();
    void BtnBuy(bool b_high);

    static const engine::Class<UI_PassReward> listed;
};

}  // namespace MyGame
