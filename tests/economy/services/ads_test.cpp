/*
 * Drives the ad manager and the analytics helpers with scripted ads, and reads what they reported
 * as plain strings. A case calls the singletons that the fixture has created, lets time pass with
 * Run where an ad or a start needs it, and then counts exact reports or compares the whole list.
 * Ad behaviour, stored preferences, the reports and the flags of BackendManager and UI_Store are
 * static and outlive a case: the fixture resets the first three, while a case that sets a flag has
 * to put it back itself.
 */
#include <doctest/doctest.h>

#include <algorithm>

#include "account/session/BackendManager.h"
#include "economy/services/ADManager.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "economy/services/SDK_AppAnalytics.h"
#include "economy/store/UI_Store.h"
#include "engine/core/World.h"
#include "engine/services/Ads.h"
#include "engine/services/Analytics.h"
#include "engine/storage/Preferences.h"
#include "testing.h"
#include "ui/UIManager.h"
#include "ui/game_ui.h"

using namespace MyGame;
namespace Ads = engine::Ads;
namespace Analytics = engine::Analytics;

// A device that has never reported anything.
struct Reported : GameUi {
    // Preferences go first, because the marks for first-time reports would otherwise survive from
    // an earlier case. Assigning a whole value to the ad behaviour also takes back every field
    // that is not named here, such as failing shows left over from before. An ad then lasts one
    // second.
    Reported()
    {
        engine::Preferences::DeleteAll();
        Analytics::ClearReports();
        Ads::behaviour = {.seconds = 1};
        engine::Object& analytics = engine::Object::Create("analytics");
        analytics.Add<AppAnalyticsManager>();
        analytics.Add<AppAnalyticsExamples>();
        analytics.Add<SDK_AppAnalytics>();
        engine::Object::Create("ads").Add<ADManager>();
    }
    ~Reported() { engine::Preferences::DeleteAll(); }

    // Compares whole strings, so the same event with another number is not counted.
    static int Count(const std::string& report) { return int(std::ranges::count(Analytics::Reports(), report)); }
};

TEST_CASE_FIXTURE(Reported, "only who watches an ad to its end is rewarded, and once")
{
    ExpectTrouble("Ad not ready");
    ExpectTrouble("no fill");
    // Two counters tell whose reward was called, not merely that one was.
    int first = 0, second = 0;
    ADManager::me->ShowRewardedVideo_Action(*ADManager::me, [&] { ++first; });
    CHECK(UIManager::openWait);
    ADManager::me->ShowRewardedVideo_Action(*ADManager::me, [&] { ++second; });  // takes its place
    // Longer than the one second of an ad, so that its end has been handled before the checks.
    Run(2);
    CHECK(first == 0);
    CHECK(second == 1);
    CHECK_FALSE(UIManager::openWait);
    CHECK(Count("design ui:ad:closed_completed:rewarded_video 0") == 1);

    Ads::behaviour.closedEarly = 1;
    ADManager::me->ShowRewardedVideo_Action(*ADManager::me, [&] { ++first; });
    Run(2);
    CHECK(first == 0);

    Ads::behaviour.failingShows = 1;
    ADManager::me->ShowRewardedVideo_Action(*ADManager::me, [&] { ++first; });
    Run(2);
    CHECK(first == 0);
    CHECK_FALSE(UIManager::openWait);

    // No time passes before the check: with this flag the reward has to come within the call
    // itself.
    BackendManager::b_closeAD = true;
    ADManager::me->ShowRewardedVideo_Action(*ADManager::me, [&] { ++first; });
    BackendManager::b_closeAD = false;
    CHECK(first == 1);

    UI_Store::b_offADIsActive = true;  // the player has paid to see none
    ADManager::me->ShowRewardedVideo_Action(*ADManager::me, [&] { ++first; });
    // The flag stays set while time passes, so that an ad started late would still meet it. The
    // counter going from 1 to 2 shows that the reward came exactly once.
    Run(2);  // and none comes after the reward
    UI_Store::b_offADIsActive = false;
    CHECK(first == 2);
}

TEST_CASE_FIXTURE(Reported, "failed ads are loaded again, later each time")
{
    for (const char* trouble : {"Ad not ready", "while user was waiting", "no fill"}) ExpectTrouble(trouble);
    // The loop below stops as soon as the first of the three failures is used up. Its small steps
    // keep the error of the following measurement near 0.02 seconds.
    Ads::behaviour.failingLoads = 3;
    ADManager::me->ShowRewardedVideo_Action(*ADManager::me, [] {});
    while (Ads::behaviour.failingLoads == 3) Run(0.02f);
    CHECK_FALSE(UIManager::openWait);
    // Two loads are still to fail. After 1.8 seconds there must be two left, after 2.1 one. The
    // next wait began at about 2 seconds, so 3.8 more are still too few for a delay of 4, and
    // another 0.3 are enough.
    for (const int delay : {2, 4}) {
        const int left = Ads::behaviour.failingLoads;
        Run(float(delay) - 0.2f);
        CHECK(Ads::behaviour.failingLoads == left);
        Run(0.3f);
        CHECK(Ads::behaviour.failingLoads == left - 1);
    }
}

TEST_CASE_FIXTURE(Reported, "reports tell new players, stuck levels and winners apart")
{
    AppAnalyticsExamples& reports = *AppAnalyticsExamples::me;
    Run(0.1f);
    CHECK(Count("design first_time:app_first_launch") == 1);
    reports.OnSystemEnter("MP_Post");
    CHECK(Count("design ui:system:enter:MP_Post 0") == 1);

    // The number and the key differ on purpose: the retry report carries 40000, the one about a
    // stuck level 1|40003. Since the count is part of the text, only the fifth failure matches.
    reports.OnLevelStart(40000, "1|40003");
    for (int i = 0; i < 5; ++i) reports.OnLevelFail(40000, "1|40003", "");
    CHECK(Count("design level:retry:world_world_40000 5") == 1);
    CHECK(Count("info BalanceIssue:level_difficulty:stuck_level:1|40003:5") == 1);
    for (int i = 0; i < 10; ++i) reports.OnLevelComplete(40000, "1|40003", 31);
    CHECK(Count("design user_journey:session_milestone:battles_won_10x 10") == 1);
}

TEST_CASE_FIXTURE(Reported, "each step of a player is reported under its fixed names")
{
    using Builder = AppAnalyticsManager;
    AppAnalyticsExamples& helper = *AppAnalyticsExamples::me;
    // Each step stands beside all the reports it may cause, in their order. An ad revenue of
    // 0.0123 is expected as 12, that is in thousandths without the fraction.
    const struct {
        std::function<void()> step;
        std::deque<std::string> reports;
    } cases[] = {
        {[&] { helper.TrackGachaStart("ten_pull", "free", -1); },
         {"design ui:gacha:start:ten_pull 0", "design ui:gacha:cost_type:free 0", "design feature:gacha_system:pull 1",
          "design first_time:first_gacha"}},
        {[&] { helper.TrackGachaResult(5, false, "ten_pull", 12); },
         {"design ui:gacha:result:character 5", "design ui:gacha:result:duplicate_character 1",
          "design ui:gacha:pulls:total 12", "info GachaResult:ten_pull:Character_5:New_False:TotalPulls_12"}},
        {[&] { helper.TrackGachaPity(40, 7); },
         {"design ui:gacha:pity:triggered 40", "design user_journey:gacha_pity:character_7 40"}},
        {[&] { helper.OnShopEnter("gems"); }, {"design ui:shop:enter:gems 0", "design feature:shop_system:browse 1"}},
        {[&] { helper.OnShopPurchaseSuccess("gems", 3, 8, "HKD", true); },
         {"design shop:gems:purchase:item 3", "design shop:item_popularity:item 3",
          "design user_journey:monetization:real_money_purchase 8", "design first_time:first_purchase",
          "design user_journey:monetization:purchase 8"}},
        {[&] { helper.OnTalentUpgrade(4, 2, 1, 50); },
         {"design talent:upgrade 4", "design talent:level_distribution 2", "design talent:quality_distribution 1",
          "spend Gold 50 talent_upgrade talent_4", "design feature:talent_system:upgrade 1"}},
        {[&] {
             // Given with the towers first: the single reports are expected the other way round,
             // the BattleData line in the given order.
             helper.OnBattleEnd(3, {{"towers_used", 2}, {"enemies_killed", 9}});
         },
         {"design battle:performance:enemies_killed 9", "design battle:performance:towers_used 2",
          "info BattleData:level_3:towers_used=2:enemies_killed=9",
          "info BalanceIssue:battle_balance:underutilized_towers:3:2"}},
        {[&] { helper.OnBattleEnd(3, {}); }, {}},
        {[&] { helper.TrackAdRevenue("rewarded_video", 0.0123f, "USD"); },
         {"design user_journey:monetization:ad_revenue 12"}},
        {[] { Builder::TrackTutorialProgress(3, false); }, {"design tutorial:step_3:failed"}},
        {[] { Builder::TrackWeaponUsage(2, "gun", "equip", 6); },
         {"design weapon:equip:gun 2", "design weapon:gun:level_used 6"}},
        {[] { Builder::TrackResourceGain("Gold", 5, "box", "7"); }, {"gain Gold 5 box 7"}},
        {[] { Builder::TrackResourceSpend("Gold", 5, "box", "7"); }, {"spend Gold 5 box 7"}},
        {[] { Builder::TrackAdEvent(Analytics::AdAction::shown, Analytics::AdType::banner, "net", "top"); },
         {"ad shown banner net top"}},
        {[] { Builder::TrackPerformanceIssue("low_fps", 9.5f, "gameplay"); },
         {"critical PerformanceIssue:low_fps:gameplay:9.5"}},
    };
    // Clearing before each step lets the whole list be compared, so a surplus or misplaced report
    // fails too. An empty list demands silence, as after a battle without figures.
    for (const auto& [step, reports] : cases) {
        Analytics::ClearReports();
        step();
        CHECK(Analytics::Reports() == reports);
    }
}

TEST_CASE_FIXTURE(Reported, "a session ends when the focus is lost, and counts anew from there")
{
    AppAnalyticsExamples& helper = *AppAnalyticsExamples::me;
    helper.OnGameExit();
    CHECK(Analytics::Reports().empty());  // none has begun

    Run(0.1f);
    // Eight starts, of which the first two are won: 2 / 8 gives the rate of 0.25 below.
    for (int i = 0; i < 8; ++i) {
        helper.OnLevelStart(40000, "1|40000");
        i < 2 ? helper.OnLevelComplete(40000, "1|40000", 31) : helper.OnLevelFail(40000, "1|40000", "");
    }
    // Losing the focus reports the eight levels and closes their session. The next exit therefore
    // reports 0 levels and not 8 again.
    engine::World::TellFocus(false);
    engine::World::TellFocus(true);
    CHECK(Count("design balance:session_quality:low_completion_rate 0.25") == 1);
    CHECK(Count("design session:levels_played 8") == 1);

    helper.OnGameExit();
    CHECK(Count("design session:levels_played 0") == 1);

    // Pausing and coming back add one more empty session between them, not one each.
    engine::World::TellPause(true);
    engine::World::TellPause(false);
    CHECK(Count("design session:levels_played 0") == 2);
}
