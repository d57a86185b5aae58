#pragma once
#include <string>

// How the reports about the game are named. People filter by these names, so they stay as they are: words in
// lower case, joined by ":", the category first.
namespace MyGame::AppAnalyticsManager {

void TrackUserJourney(const std::string& action, const std::string& location, int value);
void TrackFirstTimeExperience(const std::string& milestone);
void TrackSessionQuality(float sessionLengthMinutes, int levelsPlayed, int upgradesPerformed);
void TrackUserAction(const std::string& screen, const std::string& action, const std::string& element, float value);

// Where the game may be too hard, too easy or too slow. With a context it is a message, else a number to plot.
void TrackBalanceIssue(const std::string& category, const std::string& issue, float severity);
void TrackBalanceIssue(const std::string& category, const std::string& issue, const std::string& context,
                       float severity);
void TrackPerformanceIssue(const std::string& issueType, float value, const std::string& context);

// The world is "world_40000".
void TrackLevelStart(const std::string& world);
void TrackLevelComplete(int score, float playTime);
void TrackLevelFail(float playTime);
void TrackLevelRetry(const std::string& world, const std::string& level, int retryCount, const std::string& failReason);

void TrackCharacterUpgrade(int characterId, const std::string& upgradeType, int toLevel);

}  // namespace MyGame::AppAnalyticsManager
