#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/core/Component.h"
#include "engine/services/Ads.h"
#include "engine/services/Analytics.h"

namespace MyGame {

// Ads that players watch for a reward. The login scene makes the only one; it stays as long as the program runs.
class ADManager : public engine::Component {
public:
    static engine::Ref<ADManager> me;

    // The callback runs once the ad was watched to its end, or at once when this player needs no ads; never after a
    // failure, and never when its owner has gone. A new request takes the place of one that still waits.
    void ShowRewardedVideo_Action(engine::Thing& owner, std::function<void()> callback);

    // What the button says that begins it: there is nothing to watch for whoever has bought "No more ads".
    static const char* ButtonTerm();

    void CompleteMethod_Action(bool b_completed);  // true: pays the latest request
    void LoadRewardedAd();

private:
    engine::Callback<> compleToAction;
    int rewardedRetryAttempt = 0;       // failed loads in a row
    bool isWaitingForAdToShow = false;  // behind the wait spinner, until one is loaded
    std::optional<engine::Attribution> attribution;

    void OnCreated() override;
    void Show();
    void StopWaiting();

    // ---- callbacks of the mediation service
    void OnInitialised();
    void OnLoaded();
    void OnLoadFailed(std::string message);
    void OnDisplayed();
    void OnDisplayFailed(std::string message);
    void OnClicked();
    void OnHidden();
    void OnRewarded(std::string label, int amount);
    void OnRevenuePaid(engine::AdRevenue revenue);

    static const engine::Class<ADManager> listed;
};

}  // namespace MyGame
