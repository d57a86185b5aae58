/*
 * Plays rewarded ads and runs the caller's action once the reward is earned.
 * ShowRewardedVideo_Action keeps the action, then either grants at once, shows a loaded ad, or
 * loads one and leaves a flag that makes OnLoaded show it. From there the events of the ad service
 * drive everything: OnRewarded runs the action, while the hidden and failed events prepare the
 * next ad. The waiting flag and the waiting screen belong together and are cleared through
 * StopWaiting. Most steps are also reported to analytics.
 */
#include "economy/services/ADManager.h"

#include <algorithm>

#include "account/session/BackendManager.h"
#include "economy/services/AdConfig.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "ui/UIManager.h"

namespace MyGame {

namespace Ads = engine::Ads;
using AdConfig::RewardedVideoAdUnitId;

engine::Ref<ADManager> ADManager::me;

const engine::Class<ADManager> ADManager::listed = engine::Class<ADManager>("ADManager").Static("me", &ADManager::me);

// What each step of an ad reports, as far as somebody listens.
template <class... Taken, class... Given>
static void Report(void (AppAnalyticsExamples::*track)(const std::string&, Taken...), const Given&... values)
{
    // The tracker's parameter types and the given values are deduced separately, so a literal can
    // be passed where the tracker takes a string. Each report starts with the same ad type.
    if (AppAnalyticsExamples::me) ((*AppAnalyticsExamples::me).*track)("rewarded_video", values...);
}

void ADManager::ShowRewardedVideo_Action(engine::Thing& owner, std::function<void()> callback)
{
    // Bound before anything else, because the two shortcuts below run it immediately.
    compleToAction.Bind(owner, std::move(callback));
    // With ads switched off the action runs at once, and not even a request is reported.
    if (BackendManager::b_closeAD) {
        UIManager::openWait = false;
        return CompleteMethod_Action(true);
    }

    Report(&AppAnalyticsExamples::TrackAdRequest);
    // Here the request has already been reported, so it is followed by a skip with its reason.
    if (UI_Store::b_offADIsActive) {
        engine::Log("[ADManager] 'No Ads' is active. Granting reward immediately.");
        Report(&AppAnalyticsExamples::TrackAdSkipped, "no_ads_purchased");
        return CompleteMethod_Action(true);
    }
    if (Ads::IsReady(RewardedVideoAdUnitId())) {
        engine::Log("[ADManager] Showing Rewarded Ad.");
        return Show();
    }

    engine::LogWarning("[ADManager] Ad not ready. Starting load and waiting...");
    Report(&AppAnalyticsExamples::TrackAdNotReady);
    // Set before loading starts, because OnLoaded decides by this flag whether to show the ad or
    // just keep it. The waiting screen stays up until StopWaiting.
    isWaitingForAdToShow = true;
    UIManager::openWait = true;
    LoadRewardedAd();
}

// Uses the same flag that lets ShowRewardedVideo_Action skip the ad, so the button text matches
// what a tap will do.
const char* ADManager::ButtonTerm() { return UI_Store::b_offADIsActive ? "L_lingqu" : "L_ui_watchAd"; }

void ADManager::CompleteMethod_Action(bool b_completed)
{
    if (b_completed) return compleToAction();

    engine::LogError("AD NOT Completed");
    UIManager::openWait = false;
}

void ADManager::LoadRewardedAd()
{
    engine::Log("[ADManager] Loading Rewarded Ad...");
    Ads::Load(RewardedVideoAdUnitId());
}

// The callbacks go with the component that added them, so a second manager takes none of the first one's along.
void ADManager::OnCreated()
{
    // The first manager stays. A later one removes itself before it subscribes or initialises
    // anything, so no event is handled twice.
    if (me) {
        object->Destroy();
        return;
    }
    me = *this;
    object->KeepOverScenes();

    // Subscribed before the service is started, so the event cannot be missed however early it
    // comes.
    Ads::events.initialised.Add(*this, &ADManager::OnInitialised);
    Ads::Initialise(AdConfig::AppKey());

    Ads::events.loaded.Add(*this, &ADManager::OnLoaded);
    Ads::events.loadFailed.Add(*this, &ADManager::OnLoadFailed);
    Ads::events.displayed.Add(*this, &ADManager::OnDisplayed);
    Ads::events.displayFailed.Add(*this, &ADManager::OnDisplayFailed);
    Ads::events.clicked.Add(*this, &ADManager::OnClicked);
    Ads::events.hidden.Add(*this, &ADManager::OnHidden);
    Ads::events.rewarded.Add(*this, &ADManager::OnRewarded);
    Ads::events.earned.Add(*this, &ADManager::OnRevenuePaid);
}

void ADManager::Show()
{
    // The flag must be down before the ad runs. Otherwise the load that follows in OnHidden would
    // make OnLoaded show another ad nobody asked for.
    StopWaiting();
    Ads::Show(RewardedVideoAdUnitId());
}

void ADManager::StopWaiting()
{
    isWaitingForAdToShow = false;
    UIManager::openWait = false;
}

// ==== callbacks of the mediation service

void ADManager::OnInitialised()
{
    engine::Log("[ADManager] The mediation service is initialised.");
    // Attribution starts once the ad service is up. The store is set before connecting, and the ad
    // revenue is followed after that.
    attribution.emplace(AdConfig::AttributionKey());
    attribution->SetStore("googleplay");
    attribution->Connect();
    attribution->FollowAdRevenue();
    engine::Log("[ADManager] Attribution is connected and follows the ad revenue.");

    // The result is just logged. Nothing waits for it, and ads work the same whatever it says.
    engine::Analytics::CheckReadiness([](const std::string& status) {
        if (status == "Available")
            engine::Log("[ADManager] The analytics service is ready.");
        else
            engine::LogError("[ADManager] The analytics service is not ready: " + status);
    });
}

void ADManager::OnLoaded()
{
    engine::Log("[ADManager] Rewarded ad loaded successfully.");
    // After a success the next failure starts again with the shortest delay.
    rewardedRetryAttempt = 0;
    Report(&AppAnalyticsExamples::TrackAdLoadSuccess, RewardedVideoAdUnitId());
    Report(&AppAnalyticsExamples::TrackAdFunnelStep, "load", true);
    // An ad loaded in advance stays ready until ShowRewardedVideo_Action finds it.
    if (!isWaitingForAdToShow) return;

    engine::Log("[ADManager] Ad loaded and user is waiting. Showing ad now.");
    Show();
}

// The next try comes after 2, 4, 8 ... up to 64 seconds.
void ADManager::OnLoadFailed(std::string message)
{
    // Counted before the delay is worked out, so the first failure is attempt 1 and waits 1 << 1 =
    // 2 seconds.
    ++rewardedRetryAttempt;
    Report(&AppAnalyticsExamples::TrackAdLoadFailed, message, rewardedRetryAttempt);
    Report(&AppAnalyticsExamples::TrackAdFunnelStep, "load", false);
    // A waiting player is released and told. The retries go on, but with the flag cleared a later
    // success does not open an ad in the middle of something else.
    if (isWaitingForAdToShow) {
        engine::LogError("[ADManager] Ad failed to load while user was waiting.");
        StopWaiting();
        UIManager::uiManager->CallPrompt("Failed to load ad. Please try again later.", Prompt::strong);
    }

    // The limit of 6 holds the delay at 64 seconds and also keeps the shift within an int: attempt
    // 40 still shifts by 6.
    const int delay = 1 << std::min(rewardedRetryAttempt, 6);
    engine::LogError("[ADManager] Rewarded ad failed to load: " + message + ". Retrying in " + std::to_string(delay) +
                     " seconds.");
    Delay(float(delay), [this] { LoadRewardedAd(); });
}

void ADManager::OnDisplayed()
{
    engine::Log("[ADManager] Rewarded ad displayed.");
    Report(&AppAnalyticsExamples::TrackAdDisplayed, RewardedVideoAdUnitId());
    Report(&AppAnalyticsExamples::TrackAdFunnelStep, "display", true);
}

void ADManager::OnDisplayFailed(std::string message)
{
    engine::LogError("[ADManager] Rewarded ad failed to display: " + message);
    Report(&AppAnalyticsExamples::TrackAdDisplayFailed, message);
    Report(&AppAnalyticsExamples::TrackAdFunnelStep, "display", false);
    // The player is released without the action being run, so an ad that could not be shown grants
    // nothing. A new one is loaded for the next request.
    StopWaiting();
    LoadRewardedAd();
}

void ADManager::OnClicked()
{
    engine::Log("[ADManager] Rewarded ad clicked.");
    Report(&AppAnalyticsExamples::TrackAdClicked, RewardedVideoAdUnitId());
}

// Closing an ad grants nothing by itself, as the action is left to OnRewarded. The next ad is
// loaded now so that a later request can find it ready.
void ADManager::OnHidden()
{
    engine::Log("[ADManager] Rewarded ad hidden.");
    Report(&AppAnalyticsExamples::TrackAdClosed, false);
    isWaitingForAdToShow = false;
    LoadRewardedAd();
}

void ADManager::OnRewarded(std::string label, int amount)
{
    engine::Log("[ADManager] Rewarded ad received reward: " + std::to_string(amount) + " " + label);
    // Label and amount go to the log and the report only. What the player gets is decided by the
    // action given to ShowRewardedVideo_Action.
    Report(&AppAnalyticsExamples::TrackAdRewardReceived, label, float(amount));
    Report(&AppAnalyticsExamples::TrackAdClosed, true);
    Report(&AppAnalyticsExamples::TrackAdFunnelStep, "reward_received", true);
    // The waiting screen is lifted before the action runs, because the action may put it up again
    // for a request of its own, as the box's Claim does.
    StopWaiting();
    CompleteMethod_Action(true);
}

void ADManager::OnRevenuePaid(engine::AdRevenue revenue)
{
    // The log and the ad_impression event share this text, while the tracker gets the amount as a
    // number.
    const std::string dollars = engine::PrintNumber(revenue.dollars);
    engine::Log("[ADManager] Ad revenue paid: " + dollars);
    Report(&AppAnalyticsExamples::TrackAdRevenue, float(revenue.dollars), "USD");
    engine::Analytics::Named("ad_impression", {{"ad_platform", AdConfig::Network()},
                                               {"ad_source", revenue.network},
                                               {"ad_format", revenue.format},
                                               {"ad_unit_name", revenue.unit},
                                               {"currency", "USD"},
                                               {"value", dollars}});
    engine::Log("[ADManager] The event ad_impression was sent.");
}

}  // namespace MyGame
