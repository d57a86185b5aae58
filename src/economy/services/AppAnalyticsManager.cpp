/*
 * Gives each kind of event its id and hands it to engine::Analytics: numbers go to Design under
 * ids joined by colons, details in words go to Message, and trade and ads go to Resource and Ad.
 * The tracking methods are called without an object and keep no state between calls. Instance, set
 * in OnCreated, only shows that the manager exists. Several methods take arguments they do not
 * send; these are the unnamed parameters.
 */
#include "economy/services/AppAnalyticsManager.h"

#include "engine/core/Class.h"
#include "engine/text/Numbers.h"

namespace MyGame {

using engine::PrintNumber;
using namespace engine::Analytics;

engine::Ref<AppAnalyticsManager> AppAnalyticsManager::Instance;

const engine::Class<AppAnalyticsManager> AppAnalyticsManager::listed =
    engine::Class<AppAnalyticsManager>("AppAnalyticsManager").Static("Instance", &AppAnalyticsManager::Instance);

// Leaves out the colon when the last part is empty: "ui:session:battles_won" with "" stays as it
// is, while "user_journey:game_start" with "main" becomes "user_journey:game_start:main".
static std::string Join(const std::string& id, const std::string& last) { return last.empty() ? id : id + ":" + last; }

// ==== where players go

void AppAnalyticsManager::TrackUserJourney(Text action, Text location, int value)
{
    Design(Join("user_journey:" + action, location), value);
}

void AppAnalyticsManager::TrackFirstTimeExperience(Text milestone) { Design("first_time:" + milestone); }

void AppAnalyticsManager::TrackSessionQuality(float sessionLengthMinutes, int levelsPlayed, int upgradesPerformed)
{
    Design("session:length_minutes", sessionLengthMinutes);
    Design("session:levels_played", levelsPlayed);
    Design("session:upgrades_performed", upgradesPerformed);
}

void AppAnalyticsManager::TrackUserAction(Text screen, Text action, Text element, float value)
{
    // Only the element may be empty; an empty screen or action would leave a gap between two
    // colons.
    Design(Join("ui:" + screen + ":" + action, element), value);
}

void AppAnalyticsManager::TrackFeatureUsage(Text featureName, Text action, int count)
{
    Design("feature:" + featureName + ":" + action, count);
}

void AppAnalyticsManager::TrackTutorialProgress(int tutorialStep, bool completed)
{
    Design("tutorial:step_" + std::to_string(tutorialStep) + (completed ? ":completed" : ":failed"));
}

// ==== too hard, too easy, too slow

void AppAnalyticsManager::TrackBalanceIssue(Text category, Text issue, float severity)
{
    // Without a context the severity is sent as a number under a fixed id. The overload with a
    // context puts everything into a text message instead, so a fourth argument changes the kind
    // of event.
    Design("balance:" + category + ":" + issue, severity);
}

void AppAnalyticsManager::TrackBalanceIssue(Text category, Text issue, Text context, float severity)
{
    Message(Severity::info, "BalanceIssue:" + category + ":" + issue + ":" + context + ":" + PrintNumber(severity));
}

void AppAnalyticsManager::TrackPerformanceIssue(Text issueType, float value, Text context)
{
    // Made for values where lower is worse, such as a frame rate: 8 is critical, 22 a warning, and
    // 25 or more is information.
    const Severity severity = value < 10 ? Severity::critical : value < 25 ? Severity::warning : Severity::info;
    Message(severity, "PerformanceIssue:" + issueType + ":" + context + ":" + PrintNumber(value));
}

// ==== battles

void AppAnalyticsManager::TrackLevelProgress(Text world, Text, ProgressionStatus status, int score, float playTime)
{
    // The world is sent only at the start, the score only on completion. The level id is not sent
    // in any case.
    switch (status) {
        case ProgressionStatus::Start:
            Design("level:progress:start");
            Design("level:world:" + world, 1);
            break;
        case ProgressionStatus::Complete:
            Design("level:progress:complete", score);
            Design("level:completion:time", playTime);
            Design("level:completion:score", score);
            break;
        case ProgressionStatus::Fail:
            Design("level:progress:fail");
            Design("level:fail:time", playTime);
            break;
    }
}

void AppAnalyticsManager::TrackLevelRetry(Text world, Text level, int retryCount, Text failReason)
{
    Design("level:retry:count", retryCount);
    Design("level:retry:world_" + world, retryCount);
    // The level appears only in this message, so without a reason the retry is known by its world
    // alone.
    if (!failReason.empty()) Message(Severity::info, "LevelRetryFailReason:" + level + ":" + failReason);
}

void AppAnalyticsManager::TrackBattlePerformance(Text levelId, const BattleData& battleData)
{
    if (battleData.empty()) return;

    // Only these three keys become numbers, in this order and not in that of the data. A new key
    // in the data shows up only in the text below until it is added here.
    for (const char* plotted : {"enemies_killed", "towers_used", "upgrades_purchased"})
        for (const auto& [key, value] : battleData)
            if (key == plotted) Design("battle:performance:" + key, value);

    // Gathers every entry into one line, such as "BattleData:level_7:towers_used=5".
    std::string all = "BattleData:" + levelId;
    for (const auto& [key, value] : battleData) all += ":" + key + "=" + std::to_string(value);
    Message(Severity::info, all);
}

// ==== growth and trade

void AppAnalyticsManager::TrackCharacterUpgrade(int characterId, Text upgradeType, int, int toLevel, int)
{
    // The character id travels as the value, not in the event id: character 12 reaching level 5
    // sends 12 here and 5 below.
    Design("character:upgrade:" + upgradeType, characterId);
    Design("character:level_distribution", toLevel);
}

void AppAnalyticsManager::TrackTalentUsage(int talentId, Text action, int level, int quality)
{
    // As with characters, the talent id is the value, so all talents share one event id for each
    // action.
    Design("talent:" + action, talentId);
    Design("talent:level_distribution", level);
    Design("talent:quality_distribution", quality);
}

void AppAnalyticsManager::TrackWeaponUsage(int weaponId, Text weaponType, Text action, int currentLevel)
{
    Design("weapon:" + action + ":" + weaponType, weaponId);
    Design("weapon:" + weaponType + ":level_used", currentLevel);
}

void AppAnalyticsManager::TrackShopPurchase(Text shopType, Text itemType, int itemId, int, Text)
{
    // Cost and currency are not sent from here; OnShopPurchaseSuccess reports the cost itself for
    // real money.
    Design("shop:" + shopType + ":purchase:" + itemType, itemId);
    Design("shop:item_popularity:" + itemType, itemId);
}

void AppAnalyticsManager::TrackResourceGain(Text currency, float amount, Text itemType, Text itemId)
{
    Resource(Flow::gain, currency, amount, itemType, itemId);
}

void AppAnalyticsManager::TrackResourceSpend(Text currency, float amount, Text itemType, Text itemId)
{
    // The amount is passed on unchanged, as in TrackResourceGain; the direction lies in the Flow
    // value.
    Resource(Flow::spend, currency, amount, itemType, itemId);
}

void AppAnalyticsManager::TrackAdEvent(AdAction action, AdType type, Text adSdkName, Text adPlacement)
{
    Ad(action, type, adSdkName, adPlacement);
}

void AppAnalyticsManager::OnCreated()
{
    // A second manager destroys its own object and leaves Instance on the first. Until the first
    // has come this far, AppAnalyticsExamples holds back its level progress.
    if (Instance) {
        object->Destroy();
        return;
    }
    Instance = *this;
    object->KeepOverScenes();
}

}  // namespace MyGame
