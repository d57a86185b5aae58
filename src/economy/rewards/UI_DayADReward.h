#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_GoToPannel;

class UI_DayADRewardButton : public engine::Component {
public:
    engine::Ref<engine::Object> canGet, over, lock;  // its three looks
    engine::Ref<engine::Text> tx_how;

private:
    static const engine::Class<UI_DayADRewardButton> listed;
};

// What "M_DayADReward" shows.
class UI_DayADRewardPanel : public engine::Component {
public:
    engine::Ref<engine::Button> btn_close, btn_removeAD;
    ObjectRef noMoreAds;  // in place of the second
    std::vector<engine::Ref<UI_DayADRewardButton>> btn_rewards;

private:
    static const engine::Class<UI_DayADRewardPanel> listed;
};

// Three rewards a day, one after another. The first and the last cost an ad; then the way in goes.
class UI_DayADReward : public engine::Component {
public:
    void BtnCall();
    void BtnCloseSet();

private:
    engine::Ref<engine::Object> btn_outIn;  // in the lobby
    engine::Ref<engine::Object> redPoint;   // on it, while the gift that needs no ad is next
    engine::Ref<UI_GoToPannel> goToMall;
    engine::Ref<UI_DayADRewardPanel> M_DayADReward;  // while it is there

    void OnStarted() override { InitMe(); }
    void InitMe();
    void BtnRemoveAD();  // leads to the pack that ends all ads
    void ShowButtons();
    void GetReward(int rewardID);
    void ToServer_GetReward(int rewardID);

    static const engine::Class<UI_DayADReward> listed;
};

}  // namespace MyGame
