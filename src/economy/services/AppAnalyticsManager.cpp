#include "economy/services/AppAnalyticsManager.h"

#include "engine/services/Analytics.h"
#include "engine/text/Numbers.h"

namespace MyGame::AppAnalyticsManager {

using engine::PrintNumber;
using engine::Analytics::Design;
using engine::Analytics::Message;
using engine::Analytics::Severity;

static std::string Join(const std::string& id, const std::string& last) { return last.empty() ? id : id + ":" + last; }

void TrackUserJourney(const std::string& action, const std::string& location, int value)
{
    Design(Join("user_journey:" + action, location), value);
}

void TrackFirstTimeExperience(const std::string& milestone) { Design("first_time:" + milestone); }

void TrackSessionQuality(float sessionLengthMinutes, int levelsPlayed, int upgradesPerformed)
{
    Design("session:length_minutes", sessionLengthMinutes);
    Design("session:levels_played", levelsPlayed);
    Design("session:upgrades_performed", upgradesPerformed);
}

void TrackUserAction(const std::string& screen, const std::string& action, const std::string& element, float value)
{
    Design(Join("ui:" + screen + ":" + action, element), value);
}

void TrackBalanceIssue(const std::string& category, const std::string& issue, float severity)
{
    Design("balance:" + category + ":" + issue, severity);
}

void TrackBalanceIssue(const std::string& category, const std::string& issue, const std::string& context,
                       float severity)
{
    Message(Severity::info, "BalanceIssue:" + category + ":" + issue + ":" + context + ":" + PrintNumber(severity));
}

void TrackPerformanceIssue(const std::string& issueType, float value, const std::string& context)
{
    const Severity severity = value < 10 ? Severity::critical : value < 25 ? Severity::warning : Severity::info;
    Message(severity, "PerformanceIssue:" + issueType + ":" + context + ":" + PrintNumber(value));
}

void TrackLevelStart(const std::string& world)
{
    Design("level:progress:start");
    Design("level:world:" + world, 1);
}

void TrackLevelComplete(int score, float playTime)
{
    Design("level:progress:complete", score);
    Design("level:completion:time", playTime);
    Design("level:completion:score", score);
}

void TrackLevelFail(float playTime)
{
    Design("level:progress:fail");
    Design("level:fail:time", playTime);
}

void TrackLevelRetry(const std::string& world, const std::string& level, int retryCount, const std::string& failReason)
{
    Design("level:retry:count", retryCount);
    Design("level:retry:world_" + world, retryCount);
    if (!failReason.empty()) Message(Severity::info, "LevelRetryFailReason:" + level + ":" + failReason);
}

void TrackCharacterUpgrade(int characterId, const std::string& upgradeType, int toLevel)
{
    Design("character:upgrade:" + upgradeType, float(characterId));
    Design("character:level_distribution", float(toLevel));
}

}  // namespace MyGame::AppAnalyticsManager
