#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Reports what players do, and where the game may annoy them. The login scene makes the only one; it stays as
// long as the program runs.
class AppAnalyticsExamples : public engine::Component {
public:
    static engine::Ref<AppAnalyticsExamples> me;

    void OnSystemEnter(const std::string& systemName);   // a panel was opened
    void OnFirstTimeAction(const std::string& feature);  // reported once on each device
    void TrackUserAction(const std::string& screen, const std::string& action, const std::string& element);

    // ---- the lessons of the first battle; steps 0 to 6, game seconds
    void OnTutorialStepComplete(int stepNumber);
    void TrackTutorialCompletion(float duration, int summonCount, int mergeCount);
    void TrackTutorialInterruption(int step, float duration);

    // ---- battles. The world of the loop mode is 40000, levelId "1|40003".
    void OnLevelStart(int worldId, const std::string& levelId);
    void OnLevelComplete(int worldId, const std::string& levelId, int score);
    void OnLevelFail(int worldId, const std::string& levelId, const std::string& failReason);

    // ---- roles
    void OnCharacterUpgrade(int characterId, int toLevel, int goldCost, int chipCost);
    void OnCharacterBreakthrough(int characterId, int breakLevel);

    // ---- summons. The type is "single_pull" or "ten_pull".
    void TrackGachaStart(const std::string& gachaType);
    void TrackGachaResult(int characterId, bool isNewCharacter, const std::string& gachaType, int totalPulls);

    // ---- ads, of the type "rewarded_video"
    void TrackAdRequest(const std::string& adType);
    void TrackAdNotReady(const std::string& adType);
    void TrackAdSkipped(const std::string& adType);  // the reward came without it
    void TrackAdLoadSuccess(const std::string& adType);
    void TrackAdLoadFailed(const std::string& adType, const std::string& errorMessage, int retryAttempt);
    void TrackAdDisplayed(const std::string& adType);
    void TrackAdDisplayFailed(const std::string& adType, const std::string& errorMessage);
    void TrackAdClicked(const std::string& adType);
    void TrackAdClosed(const std::string& adType, bool completed);
    void TrackAdRewardReceived(const std::string& adType, const std::string& rewardType, float rewardAmount);
    void TrackAdRevenue(const std::string& adType, float revenue);

private:
    void OnCreated() override;
    void OnStarted() override { OnGameStart(); }
    void OnFrame() override { MonitorPerformance(); }
    void OnPause(bool b_paused) override;
    void OnQuit() override { OnGameExit(); }

    // ---- a session: from the start until the player leaves
    void OnGameStart();
    void OnGameExit();
    void TrackLevelChurnAnalysis();  // where the player left

    // ---- the frame rate: reported when it has become bad, and when it is good again
    double _lastPerformanceCheck = 0;
    float _lastLowFpsValue = 0;  // 0: it is good
    void MonitorPerformance();

    static const engine::Class<AppAnalyticsExamples> listed;
};

}  // namespace MyGame
