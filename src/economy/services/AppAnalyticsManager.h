#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Component.h"
#include "engine/services/Analytics.h"

namespace MyGame {

enum class ProgressionStatus { Start, Complete, Fail };
using BattleData = std::vector<std::pair<std::string, int>>;  // reported in this order

// How the reports about the game are named. People filter by these names, so they stay as they are: words in
// lower case, joined by ":", the category first. Not every argument reaches the report.
class AppAnalyticsManager : public engine::Component {
public:
    using Text = const std::string&;

    static engine::Ref<AppAnalyticsManager> Instance;  // made by the login scene, kept as long as the program runs

    // ---- where players go
    static void TrackUserJourney(Text action, Text location, int value);
    static void TrackFirstTimeExperience(Text milestone);
    static void TrackSessionQuality(float sessionLengthMinutes, int levelsPlayed, int upgradesPerformed);
    static void TrackUserAction(Text screen, Text action, Text element, float value);
    static void TrackFeatureUsage(Text featureName, Text action, int count);
    static void TrackTutorialProgress(int tutorialStep, bool completed);

    // ---- where the game may be too hard, too easy or too slow. With a context it is a message, else a number to plot.
    static void TrackBalanceIssue(Text category, Text issue, float severity);
    static void TrackBalanceIssue(Text category, Text issue, Text context, float severity);
    static void TrackPerformanceIssue(Text issueType, float value, Text context);

    // ---- battles. The world is "world_40000".
    static void TrackLevelProgress(Text world, Text level, ProgressionStatus status, int score, float playTime);
    static void TrackLevelRetry(Text world, Text level, int retryCount, Text failReason);
    static void TrackBattlePerformance(Text levelId, const BattleData& battleData);

    // ---- growth and trade
    static void TrackCharacterUpgrade(int characterId, Text upgradeType, int fromLevel, int toLevel, int cost);
    static void TrackTalentUsage(int talentId, Text action, int level, int quality);
    static void TrackWeaponUsage(int weaponId, Text weaponType, Text action, int currentLevel);
    static void TrackShopPurchase(Text shopType, Text itemType, int itemId, int cost, Text currency);
    static void TrackResourceGain(Text currency, float amount, Text itemType, Text itemId);
    static void TrackResourceSpend(Text currency, float amount, Text itemType, Text itemId);
    static void TrackAdEvent(engine::Analytics::AdAction action, engine::Analytics::AdType type, Text adSdkName,
                             Text adPlacement);

private:
    void OnCreated() override;

    static const engine::Class<AppAnalyticsManager> listed;
};

}  // namespace MyGame
