#include "economy/services/AppAnalyticsExamples.h"

#include <cmath>

#include "account/player/SaveManager.h"
#include "battle/field/EnemyOpen.h"
#include "content/Settings.h"
#include "economy/services/AppAnalyticsManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/services/Analytics.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"
#include "ui/FPS.h"

namespace MyGame {

using namespace AppAnalyticsManager;
using namespace engine::Analytics;
using engine::PrintNumber;
namespace Preferences = engine::Preferences;

engine::Ref<AppAnalyticsExamples> AppAnalyticsExamples::me;

const engine::Class<AppAnalyticsExamples> AppAnalyticsExamples::listed =
    engine::Class<AppAnalyticsExamples>("AppAnalyticsExamples").Static("me", &AppAnalyticsExamples::me);

// Counters of the session.
constexpr const char *levelsPlayed = "SessionLevelsPlayed", *upgradesDone = "SessionUpgrades",
                     *battlesWon = "SessionBattlesWon", *battlesLost = "SessionBattlesLost",
                     *shopVisits = "SessionShopVisits", *purchases = "SessionPurchases";

static int CountUp(const std::string& key)
{
    const int count = Preferences::GetInt(key) + 1;
    Preferences::SetInt(key, count);
    return count;
}

// ---- moments, kept as text

static void NoteTime(const std::string& key)
{
    Preferences::SetText(key, std::to_string(engine::PackLocal(engine::LocalNow())));
}

static float SecondsSince(const std::string& key)
{
    int64_t packed = 0;
    if (!engine::ReadNumber(Preferences::GetText(key), packed)) return 0;
    return float(double(engine::LocalNow() - engine::UnpackLocal(packed)) / engine::DateTime::second);
}

void AppAnalyticsExamples::OnCreated()
{
    if (me) {
        object->Destroy();
        return;
    }
    me = *this;
    object->KeepOverScenes();
}

void AppAnalyticsExamples::OnPause(bool b_paused)
{
    if (b_paused) OnGameExit();
}

// ==== what players do

void AppAnalyticsExamples::OnSystemEnter(const std::string& systemName)
{
    TrackUserAction("system", "enter", systemName);
}

void AppAnalyticsExamples::OnFirstTimeAction(const std::string& feature)
{
    const std::string key = "FirstTime_" + feature;
    if (Preferences::GetInt(key) != 0) return;
    Preferences::SetInt(key, 1);
    TrackFirstTimeExperience(feature);
}

void AppAnalyticsExamples::TrackUserAction(const std::string& screen, const std::string& action,
                                           const std::string& element)
{
    AppAnalyticsManager::TrackUserAction(screen, action, element, 0);
}

// ==== the lessons of the first battle

void AppAnalyticsExamples::OnTutorialStepComplete(int stepNumber)
{
    engine::Analytics::Design("tutorial:step_" + std::to_string(stepNumber) + ":completed");
    if (stepNumber == 1) TrackFirstTimeExperience("first_battle");
    if (stepNumber == 3) TrackFirstTimeExperience("first_upgrade");
    if (stepNumber == 5) TrackFirstTimeExperience("tutorial_complete");
}

void AppAnalyticsExamples::TrackTutorialCompletion(float duration, int summonCount, int mergeCount)
{
    TrackUserJourney("tutorial_completion", "success", int(duration));
    AppAnalyticsManager::TrackUserAction("tutorial", "completion", "summon_count", summonCount);
    AppAnalyticsManager::TrackUserAction("tutorial", "completion", "merge_count", mergeCount);

    if (duration < 30) TrackBalanceIssue("tutorial_quality", "too_fast", "duration", duration);
    if (duration > 300) TrackBalanceIssue("tutorial_quality", "too_slow", "duration", duration);
    if (summonCount <= 2) TrackBalanceIssue("tutorial_quality", "insufficient_summon", "count", summonCount);
    if (mergeCount <= 0) TrackBalanceIssue("tutorial_quality", "no_merge", "count", mergeCount);
}

void AppAnalyticsExamples::TrackTutorialInterruption(int step, float duration)
{
    const std::string name = "step_" + std::to_string(step);
    TrackUserJourney("tutorial_interruption", name, int(duration));
    TrackUserAction("tutorial", "interrupted", name);

    if (duration < 10)
        TrackBalanceIssue("tutorial_quality", "accidental_exit", duration);
    else if (step < 2)
        TrackBalanceIssue("tutorial_quality", "summon_difficulty", step);
    else if (step == 2)
        TrackBalanceIssue("tutorial_quality", "merge_difficulty", 2);
}

// ==== battles

static std::string World(int worldId) { return "world_" + std::to_string(worldId); }
static std::string KeyOf(const char* what, int worldId, const std::string& levelId)
{
    return what + ("_" + std::to_string(worldId)) + "_" + levelId;
}

void AppAnalyticsExamples::OnLevelStart(int worldId, const std::string& levelId)
{
    TrackLevelStart(World(worldId));
    NoteTime(KeyOf("LevelStartTime", worldId, levelId));
    CountUp(levelsPlayed);
}

void AppAnalyticsExamples::OnLevelComplete(int worldId, const std::string& levelId, int score)
{
    const float playTime = SecondsSince(KeyOf("LevelStartTime", worldId, levelId));
    TrackLevelComplete(score, playTime);
    if (const int won = CountUp(battlesWon); won % 10 == 0)
        TrackUserJourney("session_milestone", "battles_won_10x", won);

    if (playTime < 300)
        TrackBalanceIssue("level_difficulty", "too_easy", levelId, playTime);
    else if (playTime > 900)
        TrackBalanceIssue("level_difficulty", "too_hard", levelId, playTime);
}

void AppAnalyticsExamples::OnLevelFail(int worldId, const std::string& levelId, const std::string& failReason)
{
    TrackLevelFail(SecondsSince(KeyOf("LevelStartTime", worldId, levelId)));
    if (const int lost = CountUp(battlesLost); lost > 4)
        TrackBalanceIssue("session_quality", "consecutive_losses", lost);
    if (!failReason.empty()) Message(Severity::info, "LevelFail:" + levelId + ":" + failReason);

    const int retries = CountUp(KeyOf("RetryCount", worldId, levelId));
    TrackLevelRetry(World(worldId), "level_" + levelId, retries, failReason);
    if (retries > 4) TrackBalanceIssue("level_difficulty", "stuck_level", levelId, retries);
}

// ==== roles

static std::string Character(int characterId) { return "character_" + std::to_string(characterId); }

void AppAnalyticsExamples::OnCharacterUpgrade(int characterId, int toLevel, int goldCost, int chipCost)
{
    TrackCharacterUpgrade(characterId, "level_up", toLevel);
    Resource(Flow::spend, "Gold", float(goldCost), "character_upgrade", Character(characterId));
    Resource(Flow::spend, "CharacterChip", float(chipCost), "character_upgrade", Character(characterId));
    CountUp(upgradesDone);
}

void AppAnalyticsExamples::OnCharacterBreakthrough(int characterId, int breakLevel)
{
    TrackCharacterUpgrade(characterId, "breakthrough", breakLevel + 1);
    TrackUserJourney("character_breakthrough", Character(characterId), breakLevel);
}

// ==== summons

void AppAnalyticsExamples::TrackGachaStart(const std::string& gachaType)
{
    AppAnalyticsManager::TrackUserAction("gacha", "start", gachaType, 0);
    AppAnalyticsManager::TrackUserAction("gacha", "cost_type", "paid", 0);
    OnFirstTimeAction("gacha");
}

void AppAnalyticsExamples::TrackGachaResult(int characterId, bool isNewCharacter, const std::string& gachaType,
                                            int totalPulls)
{
    AppAnalyticsManager::TrackUserAction("gacha", "result", "character", float(characterId));
    AppAnalyticsManager::TrackUserAction("gacha", "result", isNewCharacter ? "new_character" : "duplicate_character",
                                         1);
    if (isNewCharacter) {
        TrackUserJourney("character_obtained", Character(characterId), characterId);
        TrackFirstTimeExperience(Character(characterId));
    }
    AppAnalyticsManager::TrackUserAction("gacha", "pulls", "total", float(totalPulls));
    Message(Severity::info, "GachaResult:" + gachaType + ":" + Character(characterId) + ":New_" +
                                PrintNumber(isNewCharacter) + ":TotalPulls_" + std::to_string(totalPulls));
}

// ==== ads

static void ReportAd(AdAction action, const std::string& adType)
{
    const AdType type = adType.find("reward") != adType.npos         ? AdType::rewardedVideo
                        : adType.find("interstitial") != adType.npos ? AdType::interstitial
                        : adType.find("banner") != adType.npos       ? AdType::banner
                                                                     : AdType::undefined;
    Ad(action, type, Settings::Text("adNetwork"), adType);
}

void AppAnalyticsExamples::TrackAdRequest(const std::string& adType) { ReportAd(AdAction::request, adType); }
void AppAnalyticsExamples::TrackAdNotReady(const std::string& adType) { TrackUserAction("ad", "not_ready", adType); }
void AppAnalyticsExamples::TrackAdSkipped(const std::string& adType) { ReportAd(AdAction::clicked, adType); }

void AppAnalyticsExamples::TrackAdLoadSuccess(const std::string& adType)
{
    TrackUserAction("ad", "load_success", adType);
}

void AppAnalyticsExamples::TrackAdLoadFailed(const std::string& adType, const std::string& errorMessage,
                                             int retryAttempt)
{
    ReportAd(AdAction::failedShow, adType);
    Message(Severity::warning, "AdLoadFailed:" + adType + ":" + errorMessage + ":" + std::to_string(retryAttempt));
}

void AppAnalyticsExamples::TrackAdDisplayed(const std::string& adType) { ReportAd(AdAction::shown, adType); }

void AppAnalyticsExamples::TrackAdDisplayFailed(const std::string& adType, const std::string& errorMessage)
{
    ReportAd(AdAction::failedShow, adType);
    Message(Severity::warning, "AdDisplayFailed:" + adType + ":" + errorMessage);
}

void AppAnalyticsExamples::TrackAdClicked(const std::string& adType) { ReportAd(AdAction::clicked, adType); }

// The service knows no action for a closed ad.
void AppAnalyticsExamples::TrackAdClosed(const std::string& adType, bool completed)
{
    if (completed)
        TrackUserAction("ad", "closed_completed", adType);
    else
        ReportAd(AdAction::clicked, adType);
}

void AppAnalyticsExamples::TrackAdRewardReceived(const std::string& adType, const std::string& rewardType,
                                                 float rewardAmount)
{
    ReportAd(AdAction::rewardReceived, adType);
    Resource(Flow::gain, rewardType, rewardAmount, "ad_reward", adType);
}

void AppAnalyticsExamples::TrackAdRevenue(const std::string&, float revenue)
{
    TrackUserJourney("monetization", "ad_revenue", int(revenue * 1000));
}

// ==== a session

void AppAnalyticsExamples::OnGameStart()
{
    TrackUserJourney("game_start", "main", 0);
    if (Preferences::GetInt("IsNewUser", 1) == 1) TrackFirstTimeExperience("app_first_launch");
    Preferences::SetInt("IsNewUser", 0);
    NoteTime("SessionStartTime");
}

void AppAnalyticsExamples::OnGameExit()
{
    const float minutes = SecondsSince("SessionStartTime") / 60;
    const int levels = Preferences::GetInt(levelsPlayed);
    const int won = Preferences::GetInt(battlesWon), lost = Preferences::GetInt(battlesLost);

    TrackSessionQuality(minutes, levels, Preferences::GetInt(upgradesDone));
    TrackUserJourney("session_end", "complete", int(minutes));
    AppAnalyticsManager::TrackUserAction("session", "battles_won", "", won);
    AppAnalyticsManager::TrackUserAction("session", "battles_lost", "", lost);
    AppAnalyticsManager::TrackUserAction("session", "shop_visits", "", Preferences::GetInt(shopVisits));
    AppAnalyticsManager::TrackUserAction("session", "purchases_made", "", Preferences::GetInt(purchases));
    TrackLevelChurnAnalysis();

    if (minutes < 1)
        TrackBalanceIssue("session_quality", "too_short", minutes);
    else if (minutes > 60)
        TrackUserJourney("long_session", "engaged", int(minutes));
    if (const float rate = float(won) / float(won + lost); levels > 0 && rate < 0.3f)
        TrackBalanceIssue("session_quality", "low_completion_rate", rate);

    for (const char* counter : {levelsPlayed, upgradesDone, battlesWon, battlesLost, shopVisits, purchases})
        Preferences::Delete(counter);
}

void AppAnalyticsExamples::TrackLevelChurnAnalysis()
{
    if (!SaveManager::me || SaveManager::me->_getLevelID.empty()) return;
    const std::string& level = SaveManager::me->_getLevelID;
    const int wave = EnemyOpen::me ? EnemyOpen::me->_waveNow : 0;
    const int completed = EnemyOpen::me ? EnemyOpen::me->_waveOver : 0;
    const bool b_tutorial = EnemyOpen::me && EnemyOpen::b_isFirstGuide;
    const bool b_inBattle = EnemyOpen::me && !EnemyOpen::b_isVictory && wave > 0;

    const char* reason = b_tutorial                      ? "tutorial_abandon"
                         : wave < 4                      ? "early_level_frustration"
                         : wave > 24 && completed < wave ? "late_level_difficulty"
                         : b_inBattle                    ? "mid_battle_exit"
                                                         : "unknown_reason";
    TrackUserJourney("level_churn", level, wave);
    Message(Severity::info, "Level:" + level + ", Wave:" + std::to_string(wave) +
                                ", Completed:" + std::to_string(completed) +
                                ", InBattle:" + (b_inBattle ? "True" : "False") + ", Reason:" + reason);

    if (b_tutorial)
        TrackBalanceIssue("churn_analysis", "tutorial_abandon", level, wave);
    else if (wave < 4)
        TrackBalanceIssue("churn_analysis", "early_level_abandon", level, wave);
    else if (wave > 23)
        TrackBalanceIssue("churn_analysis", "late_level_abandon", level, wave);

    const float held = wave > 0 ? float(completed) / wave : 0;
    AppAnalyticsManager::TrackUserAction("level_difficulty", level, "", held);
    if (wave > 5 && held < 0.5f) TrackBalanceIssue("level_difficulty", "high_difficulty", level, held);
}

// ==== the frame rate

void AppAnalyticsExamples::MonitorPerformance()
{
    constexpr double betweenReports = 30;
    constexpr float low = 25, worthAnother = 5;
    if (engine::GameTime() - _lastPerformanceCheck < betweenReports || !FPS::Instance) return;

    const float fps = FPS::Instance->_averageFPS;
    if (fps < low && std::abs(fps - _lastLowFpsValue) > worthAnother) {
        TrackPerformanceIssue("low_fps", fps, "gameplay");
        _lastLowFpsValue = fps;
    } else if (fps >= low && _lastLowFpsValue > 0) {
        TrackPerformanceIssue("fps_recovered", fps, "gameplay");
        _lastLowFpsValue = 0;
    } else {
        return;
    }
    _lastPerformanceCheck = engine::GameTime();
    engine::Log("FPS " + PrintNumber(engine::Rounded(fps, 1)));
}

}  // namespace MyGame
