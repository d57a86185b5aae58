#pragma once
#include <functional>
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Ads that players watch for a reward. The login scene makes the only one; it stays as long as the program runs.
class ADManager : public engine::Component {
public:
    static engine::Ref<ADManager> me;

    // Runs once the ad was watched to its end, or at once when this player needs no ads; never after a failure.
    // A new request takes the place of one that still waits.
    void ShowRewardedVideo_Action(std::function<void()> callback);

private:
    std::function<void()> compleToAction;
    int rewardedRetryAttempt = 0;       // failed loads in a row
    bool isWaitingForAdToShow = false;  // behind the wait spinner, until one is loaded

    void OnCreated() override;
    void LoadRewardedAd();
    void Show();
    void StopWaiting();

    void OnLoaded();
    void OnLoadFailed(std::string message);
    void OnDisplayed();
    void OnDisplayFailed(std::string message);
    void OnHidden();
    void OnRewarded(std::string label, int amount);

    static const engine::Class<ADManager> listed;
};

}  // namespace MyGame
