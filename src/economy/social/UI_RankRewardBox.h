#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The reward for the player's rank on last week's leaderboard.
class UI_RankRewardBox : public engine::Component {
    engine::Ref<engine::Object> btn_canGetRankRewardItems;
    engine::Ref<engine::Object> redPoint;  // in the lobby

    void OnStarted() override { ResetMe(); }
    void ResetMe() { StartRoutine(AwkSet()); }
    engine::Routine AwkSet();
    void Show(bool b_waiting);
    void GetRankRewardItems();

    static const engine::Class<UI_RankRewardBox> listed;
};

}  // namespace MyGame
