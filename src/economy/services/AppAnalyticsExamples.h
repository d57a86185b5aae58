#pragma once
#include <string>

#include "economy/services/AppAnalyticsManager.h"
#include "engine/core/Component.h"

namespace MyGame {

// Reports what players do, and where the game may annoy them. The login scene makes the only one; it stays as
// long as the program runs. Not every argument reaches the report.
class AppAnalyticsExamples : public engine::Component {
public:
    using Text = const std::string&;

    static engine::Ref<AppAnalyticsExamples> me;

    // ---- anywhere
    void OnSystemEnter(Text systemName);   // a panel was opened
    void OnFirstTimeAction(Text feature);  // reported once on each device
    void TrackUserAction(Text screen, Text action, Text element);
    void TrackUserJourney(Text action, Text location, int value);
    void TrackFeatureUsage(Text featureName, Text action, int count);

    // ---- the lessons of the first battle; steps 0 to 6, game seconds
    void OnTutorialStepComplete(int stepNumber);
    void TrackTutorialCompletion(float duration, int summonCount, int mergeCount);
    void TrackTutorialInterruption(int step, float duration);

    // ---- battles. The world of the loop mode is 40000, levelId "1|40003". Wins and losses count for the session.
    void OnLevelStart(int worldId, Text levelId);
    void OnLevelComplete(int worldId, Text levelId, int score);
    void OnLevelFail(int worldId, Text levelId, Text failReason);
    void OnBattleEnd(int levelId, const BattleData& battleStats);

    // ---- roles and talents
    void OnCharacterUpgrade(int characterId, int fromLevel, int toLevel, int goldCost, int chipCost);
    void OnCharacterBreakthrough(int characterId, int breakLevel, int materialCost);
    void OnTalentUpgrade(int talentId, int toLevel, int quality, int goldCost);

    // ---- summons. The type is "single_pull" or "ten_pull", the cost "free" or "paid".
    void TrackGachaStart(Text gachaType, Text costType, int selectType);
    void TrackGachaResult(int characterId, bool isNewCharacter, Text gachaType, int totalPulls);
    void TrackGachaPity(int pityCount, int guaranteedCharacterId);

    // ---- the store
    void OnShopEnter(Text shopType);
    void OnShopPurchaseSuccess(Text shopType, int itemId, int cost, Text currency, bool isRealMoney);

    // ---- ads, of the type "rewarded_video"
    void TrackAdRequest(Text adType);
    void TrackAdNotReady(Text adType);
    void TrackAdSkipped(Text adType, Text reason);  // the reward came without it
    void TrackAdLoadSuccess(Text adType, Text adUnitId);
    void TrackAdLoadFailed(Text adType, Text errorMessage, int retryAttempt);
    void TrackAdDisplayed(Text adType, Text adUnitId);
    void TrackAdDisplayFailed(Text adType, Text errorMessage);
    void TrackAdClicked(Text adType, Text adUnitId);
    void TrackAdClosed(Text adType, bool completed);
    void TrackAdRewardReceived(Text adType, Text rewardType, float rewardAmount);
    void TrackAdRevenue(Text adType, float revenue, Text currency);
    void TrackAdFunnelStep(Text /*adType*/, Text /*step*/, bool /*success*/) {}  // the service has no funnels

    // ---- a session: from the start until the player leaves. It may end several times; later ends count from 0.
    void OnGameStart();
    void OnGameExit();
    float GetSessionDuration() const;  // real minutes; 0 before the first start
    void UpdateSessionBattleWon();
    void UpdateSessionBattleLost();
    void UpdateSessionShopVisit();
    void UpdateSessionPurchase();
    void UpdateSessionUpgrade();

    // The frame rate is reported when it has become bad, and when it is good again.
    void MonitorPerformance();

private:
    double _lastPerformanceCheck = 0;
    float _lastLowFpsValue = 0;  // 0: it is good

    void OnCreated() override;
    void OnPause(bool b_paused) override;
    void OnQuit() override { OnGameExit(); }
    void TrackLevelChurnAnalysis();  // where the player left

    static const engine::Class<AppAnalyticsExamples> listed;
};

}  // namespace MyGame
