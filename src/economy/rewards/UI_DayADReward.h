#pragma once
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// Three rewards a day, one after another. The first and the last cost an ad; then the way in goes.
class UI_DayADReward : public engine::Component {
public:
    void BtnCall();
    void BtnCloseSet();

private:
    engine::Ref<engine::Object> btn_outIn;      // in the lobby
    engine::Ref<engine::Object> M_DayADReward;  // while it is there

    void OnStarted() override { InitMe(); }
    void InitMe();
    void ShowButtons();
    void GetReward(int rewardID);
    void ToServer_GetReward(int rewardID);
    void ToServer_GetReward_OverSet(const engine::Json& answer, int rewardID);

    static const engine::Class<UI_DayADReward> listed;
};

}  // namespace MyGame
