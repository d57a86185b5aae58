#pragma once
#include <functional>

#include "engine/core/Component.h"

namespace MyGame {

// Ads that players watch for a reward.
class ADManager : public engine::Component {
public:
    static engine::Ref<ADManager> me;

    // Runs once the ad was watched to its end, or at once when this player needs no ads; never after a failure.
    void ShowRewardedVideo_Action(std::function<void()> callback);
};

}  // namespace MyGame
