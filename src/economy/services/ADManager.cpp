#include "economy/services/ADManager.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "content/Settings.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "economy/store/StoreOffer.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/services/Ads.h"
#include "engine/services/Analytics.h"
#include "engine/text/Numbers.h"
#include "ui/UIManager.h"

namespace MyGame {

namespace Ads = engine::Ads;

engine::Ref<ADManager> ADManager::me;

const engine::Class<ADManager> ADManager::listed = engine::Class<ADManager>("ADManager").Static("me", &ADManager::me);

constexpr const char* adType = "rewarded_video";

static std::string Unit() { return Settings::Text("rewardedVideoAdUnit"); }

// What each step of an ad reports, as far as somebody listens.
template <class... Taken, class... Given>
static void Report(void (AppAnalyticsExamples::*track)(const std::string&, Taken...), const Given&... values)
{
    if (AppAnalyticsExamples::me) ((*AppAnalyticsExamples::me).*track)(adType, values...);
}

void ADManager::OnCreated()
{
    if (me) {
        object->Destroy();
        return;
    }
    me = *this;
    object->KeepOverScenes();

    Ads::events.loaded.Add(*this, &ADManager::OnLoaded);
    Ads::events.loadFailed.Add(*this, &ADManager::OnLoadFailed);
    Ads::events.displayed.Add(*this, &ADManager::OnDisplayed);
    Ads::events.displayFailed.Add(*this, &ADManager::OnDisplayFailed);
    Ads::events.clicked.Add(*this, [] { Report(&AppAnalyticsExamples::TrackAdClicked); });
    Ads::events.hidden.Add(*this, &ADManager::OnHidden);
    Ads::events.rewarded.Add(*this, &ADManager::OnRewarded);
    Ads::events.earned.Add(*this, [](const engine::AdRevenue& revenue) {
        Report(&AppAnalyticsExamples::TrackAdRevenue, float(revenue.dollars));
        engine::Analytics::Named("ad_impression", {{"ad_platform", Settings::Text("adNetwork")},
                                                   {"ad_source", revenue.network},
                                                   {"ad_format", revenue.format},
                                                   {"ad_unit_name", revenue.unit},
                                                   {"currency", "USD"},
                                                   {"value", engine::PrintNumber(revenue.dollars)}});
    });
    Ads::Initialise();
}

static bool NeedsNoAds()
{
    return BackendManager::b_closeAD || (SaveManager::me && StoreOffer::Owns(GfitPackType::offADPack));
}

void ADManager::ShowRewardedVideo_Action(std::function<void()> callback)
{
    if (NeedsNoAds()) {
        UIManager::openWait = false;
        callback();
        return;
    }

    compleToAction = std::move(callback);
    Report(&AppAnalyticsExamples::TrackAdRequest);
    if (Ads::IsReady(Unit())) {
        Show();
        return;
    }
    Report(&AppAnalyticsExamples::TrackAdNotReady);
    isWaitingForAdToShow = true;
    UIManager::openWait = true;
    LoadRewardedAd();
}

void ADManager::LoadRewardedAd() { Ads::Load(Unit()); }

void ADManager::Show()
{
    StopWaiting();
    Ads::Show(Unit());
}

void ADManager::StopWaiting()
{
    isWaitingForAdToShow = false;
    UIManager::openWait = false;
}

// ==== what the service tells

void ADManager::OnLoaded()
{
    rewardedRetryAttempt = 0;
    Report(&AppAnalyticsExamples::TrackAdLoadSuccess);
    if (isWaitingForAdToShow) Show();
}

// The next try comes after 2, 4, 8 ... up to 64 seconds.
void ADManager::OnLoadFailed(std::string message)
{
    ++rewardedRetryAttempt;
    Report(&AppAnalyticsExamples::TrackAdLoadFailed, message, rewardedRetryAttempt);
    if (isWaitingForAdToShow) {
        StopWaiting();
        UIManager::uiManager->CallPrompt("Failed to load ad. Please try again later.", Prompt::strong);
    }

    const int delay = 1 << std::min(rewardedRetryAttempt, 6);
    engine::LogError("[ADManager] Rewarded ad failed to load: " + message + ". Retrying in " + std::to_string(delay) +
                     " seconds.");
    CancelDelays();
    Delay(float(delay), [this] { LoadRewardedAd(); });
}

void ADManager::OnDisplayed() { Report(&AppAnalyticsExamples::TrackAdDisplayed); }

void ADManager::OnDisplayFailed(std::string message)
{
    engine::LogError("[ADManager] Rewarded ad failed to display: " + message);
    Report(&AppAnalyticsExamples::TrackAdDisplayFailed, message);
    StopWaiting();
    LoadRewardedAd();
}

void ADManager::OnHidden()
{
    Report(&AppAnalyticsExamples::TrackAdClosed, false);
    isWaitingForAdToShow = false;
    LoadRewardedAd();
}

void ADManager::OnRewarded(std::string label, int amount)
{
    Report(&AppAnalyticsExamples::TrackAdRewardReceived, label, float(amount));
    Report(&AppAnalyticsExamples::TrackAdClosed, true);
    StopWaiting();
    if (compleToAction) compleToAction();
}

}  // namespace MyGame
