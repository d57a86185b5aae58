/*
 * Turns moments of play into analytics events, and adds a judgement of its own when a number falls
 * outside a fixed range. Events go through Builder, which is AppAnalyticsManager, or straight to
 * Resource, Ad and Message of engine::Analytics. Start times, counters and first-time marks are
 * kept in Preferences, not in members. OnLevelStart has to come before OnLevelComplete or
 * OnLevelFail with the same ids, and OnGameStart before OnGameExit, because durations are measured
 * from the stored start. OnGameExit reads the session counters, reports them and deletes them
 * last.
 */
#include "economy/services/AppAnalyticsExamples.h"

#include <cmath>

#include "account/player/SaveManager.h"
#include "battle/field/EnemyOpen.h"
#include "economy/services/AdConfig.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/services/Analytics.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"
#include "engine/text/Unicode.h"
#include "ui/FPS.h"

namespace MyGame {

using Builder = AppAnalyticsManager;
using namespace engine::Analytics;
using engine::PrintNumber;
namespace Preferences = engine::Preferences;

// Empty until OnCreated has run on the first instance.
engine::Ref<AppAnalyticsExamples> AppAnalyticsExamples::me;

const engine::Class<AppAnalyticsExamples> AppAnalyticsExamples::listed =
    engine::Class<AppAnalyticsExamples>("AppAnalyticsExamples").Static("me", &AppAnalyticsExamples::me);

// Counters of the session.
constexpr const char *levelsPlayed = "SessionLevelsPlayed", *upgradesDone = "SessionUpgrades",
                     *battlesWon = "SessionBattlesWon", *battlesLost = "SessionBattlesLost",
                     *shopVisits = "SessionShopVisits", *purchases = "SessionPurchases";

// Returns the count after adding one, so a key that was deleted gives 1. Callers compare this new
// value with their limits.
static int CountUp(const std::string& key)
{
    const int count = Preferences::GetInt(key) + 1;
    Preferences::SetInt(key, count);
    return count;
}

// True once on each device.
static bool IsFirstTime(const std::string& key)
{
    if (Preferences::GetInt(key) != 0) return false;
    // The mark is set before the caller sends its report, so a second call gets false whatever
    // became of that report.
    Preferences::SetInt(key, 1);
    return true;
}

// ---- moments, kept as text

static void NoteTime(const std::string& key)
{
    // Overwrites an earlier time under the same key; SecondsSince then measures from the latest
    // note.
    Preferences::SetText(key, std::to_string(engine::PackLocal(engine::LocalNow())));
}

// Measures by the local clock and not by game time, so time spent paused is part of the result.
static float SecondsSince(const std::string& key)
{
    int64_t packed = 0;
    // A text that does not read as a number, such as an empty one, gives 0 seconds.
    if (!engine::ReadNumber(Preferences::GetText(key), packed)) return 0;
    // The division runs in double and is narrowed to float last, so a large clock difference is
    // not rounded before it becomes seconds.
    return float(double(engine::LocalNow() - engine::UnpackLocal(packed)) / engine::DateTime::second);
}

void AppAnalyticsExamples::OnCreated()
{
    // A second instance removes its own object and returns early, so me keeps pointing to the
    // first one and Initialise does not run again.
    if (me) {
        object->Destroy();
        return;
    }
    me = *this;
    object->KeepOverScenes();
    Initialise();
}

// A pause only writes to the log. The session is closed by OnGameExit, which OnQuit calls.
void AppAnalyticsExamples::OnPause(bool b_paused)
{
    engine::Log(b_paused ? "Game is paused. Churn event will not be sent." : "Game has resumed.");
}

// ==== anywhere

void AppAnalyticsExamples::OnSystemEnter(Text systemName) { TrackUserAction("system", "enter", systemName); }

void AppAnalyticsExamples::OnFirstTimeAction(Text feature)
{
    // The mark is stored under "FirstTime_" plus the feature. The feature "gacha" therefore shares
    // its mark with TrackGachaStart, and whichever comes first uses it up.
    if (IsFirstTime("FirstTime_" + feature)) Builder::TrackFirstTimeExperience(feature);
}

// Sends the value 0. Code here that has a number to report calls the four-argument
// Builder::TrackUserAction instead.
void AppAnalyticsExamples::TrackUserAction(Text screen, Text action, Text element)
{
    Builder::TrackUserAction(screen, action, element, 0);
}

void AppAnalyticsExamples::TrackUserJourney(Text action, Text location, int value)
{
    Builder::TrackUserJourney(action, location, value);
}

void AppAnalyticsExamples::TrackFeatureUsage(Text featureName, Text action, int count)
{
    Builder::TrackFeatureUsage(featureName, action, count);
}

// ==== the lessons of the first battle

void AppAnalyticsExamples::OnTutorialStepComplete(int stepNumber)
{
    // Every step is reported as completed; steps 1, 3 and 5 also send a milestone. No device mark
    // is checked here, so a step completed twice sends its milestone twice.
    Builder::TrackTutorialProgress(stepNumber, true);
    if (stepNumber == 1) Builder::TrackFirstTimeExperience("first_battle");
    if (stepNumber == 3) Builder::TrackFirstTimeExperience("first_upgrade");
    if (stepNumber == 5) Builder::TrackFirstTimeExperience("tutorial_complete");
}

void AppAnalyticsExamples::TrackTutorialCompletion(float duration, int summonCount, int mergeCount)
{
    // The journey takes an int, so the fraction is cut off, while the limits below use the full
    // value: 29.6 seconds are sent as 29 and still count as too fast.
    TrackUserJourney("tutorial_completion", "success", int(duration));
    Builder::TrackUserAction("tutorial", "completion", "summon_count", summonCount);
    Builder::TrackUserAction("tutorial", "completion", "merge_count", mergeCount);

    // The four checks are independent and can all add up. A run of 25 seconds with 2 summons and
    // no merge sends three issues; exactly 30 or 300 seconds sends none for the duration.
    if (duration < 30) Builder::TrackBalanceIssue("tutorial_quality", "too_fast", "duration", duration);
    if (duration > 300) Builder::TrackBalanceIssue("tutorial_quality", "too_slow", "duration", duration);
    if (summonCount <= 2) Builder::TrackBalanceIssue("tutorial_quality", "insufficient_summon", "count", summonCount);
    if (mergeCount <= 0) Builder::TrackBalanceIssue("tutorial_quality", "no_merge", "count", mergeCount);
}

void AppAnalyticsExamples::TrackTutorialInterruption(int step, float duration)
{
    const std::string name = "step_" + std::to_string(step);
    TrackUserJourney("tutorial_interruption", name, int(duration));
    TrackUserAction("tutorial", "interrupted", name);

    // The first match wins. Leaving within 10 seconds counts as accidental at whatever step; after
    // that, step 0 or 1 points to summoning and step 2 to merging. From step 3 on no issue is
    // sent, only the two reports above.
    if (duration < 10)
        Builder::TrackBalanceIssue("tutorial_quality", "accidental_exit", duration);
    else if (step < 2)
        Builder::TrackBalanceIssue("tutorial_quality", "summon_difficulty", step);
    else if (step == 2)
        Builder::TrackBalanceIssue("tutorial_quality", "merge_difficulty", 2);
}

// ==== battles

static std::string World(int worldId) { return "world_" + std::to_string(worldId); }
// World 3 and level "12" give "LevelStartTime_3_12". Start and end must pass the same ids, or the
// end looks for a time under another key.
static std::string KeyOf(const char* what, int worldId, const std::string& levelId)
{
    // The brackets make a std::string first; without them the expression would begin by adding two
    // char pointers, which does not compile.
    return what + ("_" + std::to_string(worldId)) + "_" + levelId;
}

// Level progress is dropped while the manager has no instance. The other Builder calls in this
// class go out without that check.
static void TrackProgress(int worldId, const std::string& levelId, ProgressionStatus status, int score, float playTime)
{
    if (Builder::Instance) Builder::TrackLevelProgress(World(worldId), levelId, status, score, playTime);
}

void AppAnalyticsExamples::OnLevelStart(int worldId, Text levelId)
{
    TrackProgress(worldId, levelId, ProgressionStatus::Start, 0, 0);
    // A new try of the same level replaces the old start, so each play time covers one try only.
    // The counter below grows with every start, tries of the same level included.
    NoteTime(KeyOf("LevelStartTime", worldId, levelId));
    CountUp(levelsPlayed);
}

void AppAnalyticsExamples::OnLevelComplete(int worldId, Text levelId, int score)
{
    const float playTime = SecondsSince(KeyOf("LevelStartTime", worldId, levelId));
    TrackProgress(worldId, levelId, ProgressionStatus::Complete, score, playTime);
    UpdateSessionBattleWon();

    // From 300 to 900 seconds, both included, the level counts as well balanced and nothing more
    // is sent. 240 seconds report too_easy, 901 report too_hard.
    if (playTime < 300)
        Builder::TrackBalanceIssue("level_difficulty", "too_easy", levelId, playTime);
    else if (playTime > 900)
        Builder::TrackBalanceIssue("level_difficulty", "too_hard", levelId, playTime);
}

void AppAnalyticsExamples::OnLevelFail(int worldId, Text levelId, Text failReason)
{
    const float playTime = SecondsSince(KeyOf("LevelStartTime", worldId, levelId));
    TrackProgress(worldId, levelId, ProgressionStatus::Fail, 0, playTime);
    UpdateSessionBattleLost();
    if (!failReason.empty()) Message(Severity::info, "LevelFail:" + levelId + ":" + failReason);

    // This count is kept for each world and level and is not among the counters OnGameExit
    // deletes, so it adds up over several sessions.
    const int retries = CountUp(KeyOf("RetryCount", worldId, levelId));
    Builder::TrackLevelRetry(World(worldId), "level_" + levelId, retries, failReason);
    // The fifth failure is the first to report a stuck level, and each later one reports it again
    // with the higher count.
    if (retries > 4) Builder::TrackBalanceIssue("level_difficulty", "stuck_level", levelId, retries);
}

void AppAnalyticsExamples::OnBattleEnd(int levelId, const BattleData& battleStats)
{
    const std::string level = std::to_string(levelId);
    Builder::TrackBattlePerformance("level_" + level, battleStats);
    for (const auto& [key, count] : battleStats) {
        // Only the towers are judged here; the other entries have already gone out with
        // TrackBattlePerformance. 3 to 20 towers pass, 2 are too few and 21 too many. Data without
        // this key sends no issue.
        if (key != "towers_used") continue;
        if (count < 3) Builder::TrackBalanceIssue("battle_balance", "underutilized_towers", level, count);
        if (count > 20) Builder::TrackBalanceIssue("battle_balance", "overutilized_towers", level, count);
    }
}

// ==== roles and talents

static std::string Character(int characterId) { return "character_" + std::to_string(characterId); }

void AppAnalyticsExamples::OnCharacterUpgrade(int characterId, int fromLevel, int toLevel, int goldCost, int chipCost)
{
    Builder::TrackCharacterUpgrade(characterId, "level_up", fromLevel, toLevel, goldCost);
    // TrackCharacterUpgrade does not pass on the cost, so these two entries are what records the
    // gold and chips spent.
    Resource(Flow::spend, "Gold", float(goldCost), "character_upgrade", Character(characterId));
    Resource(Flow::spend, "CharacterChip", float(chipCost), "character_upgrade", Character(characterId));
    UpdateSessionUpgrade();
}

void AppAnalyticsExamples::OnCharacterBreakthrough(int characterId, int breakLevel, int materialCost)
{
    // The level given is taken as the one before the step: breakLevel 2 is sent as level 3 here
    // and as 2 in the journey below. The material cost is handed over but not sent by the manager.
    Builder::TrackCharacterUpgrade(characterId, "breakthrough", breakLevel, breakLevel + 1, materialCost);
    TrackUserJourney("character_breakthrough", Character(characterId), breakLevel);
}

void AppAnalyticsExamples::OnTalentUpgrade(int talentId, int toLevel, int quality, int goldCost)
{
    Builder::TrackTalentUsage(talentId, "upgrade", toLevel, quality);
    Resource(Flow::spend, "Gold", float(goldCost), "talent_upgrade", "talent_" + std::to_string(talentId));
    TrackFeatureUsage("talent_system", "upgrade", 1);
}

// ==== summons

void AppAnalyticsExamples::TrackGachaStart(Text gachaType, Text costType, int)
{
    TrackUserAction("gacha", "start", gachaType);
    TrackUserAction("gacha", "cost_type", costType);
    TrackFeatureUsage("gacha_system", "pull", 1);
    // Only the first summon on this device sends the milestone; the two actions and the feature
    // use above go out for every summon.
    if (IsFirstTime("FirstTime_gacha")) Builder::TrackFirstTimeExperience("first_gacha");
}

void AppAnalyticsExamples::TrackGachaResult(int characterId, bool isNewCharacter, Text gachaType, int totalPulls)
{
    Builder::TrackUserAction("gacha", "result", "character", float(characterId));
    Builder::TrackUserAction("gacha", "result", isNewCharacter ? "new_character" : "duplicate_character", 1);
    // No device mark is kept for a character, so sending this milestone once depends on the caller
    // passing isNewCharacter only once for each.
    if (isNewCharacter) {
        TrackUserJourney("character_obtained", Character(characterId), characterId);
        Builder::TrackFirstTimeExperience(Character(characterId));
    }
    Builder::TrackUserAction("gacha", "pulls", "total", float(totalPulls));
    Message(Severity::info, "GachaResult:" + gachaType + ":Character_" + std::to_string(characterId) + ":New_" +
                                (isNewCharacter ? "True" : "False") + ":TotalPulls_" + std::to_string(totalPulls));
}

void AppAnalyticsExamples::TrackGachaPity(int pityCount, int guaranteedCharacterId)
{
    Builder::TrackUserAction("gacha", "pity", "triggered", float(pityCount));
    TrackUserJourney("gacha_pity", Character(guaranteedCharacterId), pityCount);
}

// ==== the store

void AppAnalyticsExamples::OnShopEnter(Text shopType)
{
    TrackUserAction("shop", "enter", shopType);
    TrackFeatureUsage("shop_system", "browse", 1);
    UpdateSessionShopVisit();
}

void AppAnalyticsExamples::OnShopPurchaseSuccess(Text shopType, int itemId, int cost, Text currency, bool isRealMoney)
{
    Builder::TrackShopPurchase(shopType, "item", itemId, cost, currency);
    // Counted before the real-money check, so purchases with game currency are part of the session
    // total too.
    UpdateSessionPurchase();
    if (!isRealMoney) return;

    TrackUserJourney("monetization", "real_money_purchase", cost);
    // The milestone goes out once on a device, while the two journey events around it are sent for
    // each real-money purchase.
    if (IsFirstTime("HasMadeFirstPurchase")) Builder::TrackFirstTimeExperience("first_purchase");
    TrackUserJourney("monetization", "purchase", cost);
}

// ==== ads

static AdType ParseAdType(std::string adType)
{
    // Lower case makes the search ignore the caller's spelling. "reward" is tested first, so a
    // name holding both "reward" and "interstitial" becomes rewardedVideo; a name with none of the
    // three words becomes undefined.
    adType = engine::LowerCase(adType);
    return adType.find("reward") != adType.npos         ? AdType::rewardedVideo
           : adType.find("interstitial") != adType.npos ? AdType::interstitial
           : adType.find("banner") != adType.npos       ? AdType::banner
                                                        : AdType::undefined;
}

// The text is used twice: parsed for the type of ad, and unchanged as the placement.
static void ReportAd(AdAction action, const std::string& adType)
{
    Ad(action, ParseAdType(adType), AdConfig::Network(), adType);
}

void AppAnalyticsExamples::TrackAdRequest(Text adType) { ReportAd(AdAction::request, adType); }
void AppAnalyticsExamples::TrackAdNotReady(Text adType) { TrackUserAction("ad", "not_ready", adType); }
// A skipped ad is sent as clicked, as is one closed early in TrackAdClosed, so the clicked action
// covers more than the real clicks.
void AppAnalyticsExamples::TrackAdSkipped(Text adType, Text) { ReportAd(AdAction::clicked, adType); }

void AppAnalyticsExamples::TrackAdLoadSuccess(Text adType, Text) { TrackUserAction("ad", "load_success", adType); }

void AppAnalyticsExamples::TrackAdLoadFailed(Text adType, Text errorMessage, int retryAttempt)
{
    // A failed load and a failed display share this action. The message tells them apart, and for
    // a load it also holds the retry number.
    ReportAd(AdAction::failedShow, adType);
    Message(Severity::warning, "AdLoadFailed:" + adType + ":" + errorMessage + ":" + std::to_string(retryAttempt));
}

void AppAnalyticsExamples::TrackAdDisplayed(Text adType, Text) { ReportAd(AdAction::shown, adType); }

void AppAnalyticsExamples::TrackAdDisplayFailed(Text adType, Text errorMessage)
{
    ReportAd(AdAction::failedShow, adType);
    Message(Severity::warning, "AdDisplayFailed:" + adType + ":" + errorMessage);
}

void AppAnalyticsExamples::TrackAdClicked(Text adType, Text) { ReportAd(AdAction::clicked, adType); }

// The service knows no action for a closed ad.
void AppAnalyticsExamples::TrackAdClosed(Text adType, bool completed)
{
    if (completed)
        TrackUserAction("ad", "closed_completed", adType);
    else
        ReportAd(AdAction::clicked, adType);
}

void AppAnalyticsExamples::TrackAdRewardReceived(Text adType, Text rewardType, float rewardAmount)
{
    // The type is fixed and not parsed from adType, which serves only as the placement here and as
    // the item id below.
    Ad(AdAction::rewardReceived, AdType::rewardedVideo, AdConfig::Network(), adType);
    Resource(Flow::gain, rewardType, rewardAmount, "ad_reward", adType);
}

void AppAnalyticsExamples::TrackAdRevenue(Text, float revenue, Text)
{
    // The journey takes whole numbers, so revenue is sent in thousandths and cut: 0.0123 becomes
    // 12, and anything below 0.001 becomes 0.
    TrackUserJourney("monetization", "ad_revenue", int(revenue * 1000));
}

// ==== a session

void AppAnalyticsExamples::OnGameStart()
{
    TrackUserJourney("game_start", "main", 0);
    // A missing key reads as 1, so the first start on a device counts as a new user; the next line
    // ends that for later starts.
    if (Preferences::GetInt("IsNewUser", 1) == 1) Builder::TrackFirstTimeExperience("app_first_launch");
    Preferences::SetInt("IsNewUser", 0);
    NoteTime("SessionStartTime");
}

void AppAnalyticsExamples::OnGameExit()
{
    // Without a noted start there is no length to measure, so nothing is sent and the counters
    // stay as they are.
    if (Preferences::GetText("SessionStartTime").empty()) return;

    const float minutes = GetSessionDuration();
    const int levels = Preferences::GetInt(levelsPlayed);
    const int won = Preferences::GetInt(battlesWon), lost = Preferences::GetInt(battlesLost);

    Builder::TrackSessionQuality(minutes, levels, Preferences::GetInt(upgradesDone));
    TrackUserJourney("session_end", "complete", int(minutes));
    Builder::TrackUserAction("session", "battles_won", "", won);
    Builder::TrackUserAction("session", "battles_lost", "", lost);
    Builder::TrackUserAction("session", "shop_visits", "", Preferences::GetInt(shopVisits));
    Builder::TrackUserAction("session", "purchases_made", "", Preferences::GetInt(purchases));
    TrackLevelChurnAnalysis();

    if (minutes < 1)
        Builder::TrackBalanceIssue("session_quality", "too_short", minutes);
    else if (minutes > 60)
        TrackUserJourney("long_session", "engaged", int(minutes));
    // Without a finished battle the rate is set to 1, which avoids dividing by zero and sends no
    // issue. 2 wins and 5 losses give about 0.29 and are reported.
    if (const float rate = won + lost > 0 ? float(won) / float(won + lost) : 1; levels > 0 && rate < 0.3f)
        Builder::TrackBalanceIssue("session_quality", "low_completion_rate", rate);

    MonitorPerformance();
    // Has to stay after all the reads above. A new session counter must be added to this list, or
    // its count runs on into the next session.
    for (const char* counter : {levelsPlayed, upgradesDone, battlesWon, battlesLost, shopVisits, purchases})
        Preferences::Delete(counter);
}

float AppAnalyticsExamples::GetSessionDuration() const { return SecondsSince("SessionStartTime") / 60; }

void AppAnalyticsExamples::UpdateSessionBattleWon()
{
    // Sends a milestone at 10, 20, 30 wins and so on; the count starts at 1, so 0 never matches.
    if (const int won = CountUp(battlesWon); won % 10 == 0)
        TrackUserJourney("session_milestone", "battles_won_10x", won);
}

void AppAnalyticsExamples::UpdateSessionBattleLost()
{
    // The number is all losses of the session, as a win in between does not reset it. From the
    // fifth on, each loss is reported.
    if (const int lost = CountUp(battlesLost); lost > 4)
        Builder::TrackBalanceIssue("session_quality", "consecutive_losses", lost);
}

void AppAnalyticsExamples::UpdateSessionShopVisit() { CountUp(shopVisits); }
void AppAnalyticsExamples::UpdateSessionPurchase() { CountUp(purchases); }
void AppAnalyticsExamples::UpdateSessionUpgrade() { CountUp(upgradesDone); }

void AppAnalyticsExamples::TrackLevelChurnAnalysis()
{
    if (!SaveManager::me || SaveManager::me->_getLevelID.empty()) return;
    const std::string& level = SaveManager::me->_getLevelID;
    // Both waves fall back to 0 when there is no EnemyOpen, so the code below needs no further
    // null checks.
    const int wave = EnemyOpen::me ? EnemyOpen::me->_waveNow : 0;
    const int completed = EnemyOpen::me ? EnemyOpen::me->_waveOver : 0;
    const bool b_tutorial = EnemyOpen::me && EnemyOpen::b_isFirstGuide;
    const bool b_inBattle = EnemyOpen::me && !EnemyOpen::b_isVictory && wave > 0;

    // The order decides, as the first match wins: a first guide left at wave 2 is
    // tutorial_abandon, not early_level_frustration. Wave 26 with 25 completed gives
    // late_level_difficulty, and wave 10 without a victory gives mid_battle_exit.
    const char* reason = b_tutorial                      ? "tutorial_abandon"
                         : wave < 4                      ? "early_level_frustration"
                         : wave > 24 && completed < wave ? "late_level_difficulty"
                         : b_inBattle                    ? "mid_battle_exit"
                                                         : "unknown_reason";
    TrackUserJourney("level_churn", level, wave);
    Message(Severity::info, "Level:" + level + ", Wave:" + std::to_string(wave) +
                                ", Completed:" + std::to_string(completed) +
                                ", InBattle:" + (b_inBattle ? "True" : "False") + ", Reason:" + reason);

    // These limits are separate from those of the reason text, so a change to one does not move
    // the other. Waves 4 to 23 outside the first guide send no issue.
    if (b_tutorial)
        Builder::TrackBalanceIssue("churn_analysis", "tutorial_abandon", level, wave);
    else if (wave < 4)
        Builder::TrackBalanceIssue("churn_analysis", "early_level_abandon", level, wave);
    else if (wave > 23)
        Builder::TrackBalanceIssue("churn_analysis", "late_level_abandon", level, wave);

    // Share of the waves completed, with 0 standing in when no wave has begun. At wave 10 with 4
    // completed it is 0.4 and is reported; up to wave 5 a low share is not.
    const float held = wave > 0 ? float(completed) / wave : 0;
    Builder::TrackUserAction("level_difficulty", level, "", held);
    if (wave > 5 && held < 0.5f) Builder::TrackBalanceIssue("level_difficulty", "high_difficulty", level, held);
}

// ==== the frame rate

void AppAnalyticsExamples::MonitorPerformance()
{
    constexpr double PERFORMANCE_CHECK_INTERVAL = 30;  // game seconds between reports
    constexpr float low = 25, FPS_THRESHOLD_DIFF = 5;
    // The interval runs from the last report, not from the last call. As the stored time begins at
    // 0, nothing is reported in the first 30 game seconds.
    if (engine::GameTime() - _lastPerformanceCheck < PERFORMANCE_CHECK_INTERVAL || !FPS::Instance) return;

    const float fps = FPS::Instance->_averageFPS;
    // Compares with the last low value sent, so small swings stay quiet: after a report at 22, a
    // rate of 19 sends nothing and 16 sends a new one.
    if (fps < low && std::abs(fps - _lastLowFpsValue) > FPS_THRESHOLD_DIFF) {
        Builder::TrackPerformanceIssue("low_fps", fps, "gameplay");
        _lastLowFpsValue = fps;
    } else if (fps >= low && _lastLowFpsValue > 0) {
        Builder::TrackPerformanceIssue("fps_recovered", fps, "gameplay");
        // Back to 0 means a recovery is sent once, and the next drop is compared with 0 again.
        _lastLowFpsValue = 0;
    } else {
        // Leaves the stored time alone, so the next call can check at once instead of waiting
        // another interval.
        return;
    }
    _lastPerformanceCheck = engine::GameTime();
    engine::Log("FPS " + PrintNumber(engine::Rounded(fps, 1)));
}

}  // namespace MyGame
