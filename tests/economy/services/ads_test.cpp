#include <doctest/doctest.h>

#include <algorithm>

#include "account/session/BackendManager.h"
#include "economy/services/ADManager.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/core/World.h"
#include "engine/services/Ads.h"
#include "engine/services/Analytics.h"
#include "engine/storage/Preferences.h"
#include "ui/UIManager.h"
#include "ui/game_ui.h"

using namespace MyGame;
namespace Ads = engine::Ads;
namespace Analytics = engine::Analytics;

// A device that has never reported anything.
struct Reported : GameUi {
    Reported()
    {
        engine::Preferences::DeleteAll();
        Analytics::ClearReports();
        Ads::behaviour = {.seconds = 1};
        engine::Object::Create("reports").Add<AppAnalyticsExamples>();
        engine::Object::Create("ads").Add<ADManager>();
    }
    ~Reported() { engine::Preferences::DeleteAll(); }

    static int Count(const std::string& report) { return int(std::ranges::count(Analytics::Reports(), report)); }
};

TEST_CASE_FIXTURE(Reported, "only who watches an ad to its end is rewarded, and once")
{
    int first = 0, second = 0;
    ADManager::me->ShowRewardedVideo_Action([&] { ++first; });
    CHECK(UIManager::openWait);
    ADManager::me->ShowRewardedVideo_Action([&] { ++second; });  // takes its place
    Run(2);
    CHECK(first == 0);
    CHECK(second == 1);
    CHECK_FALSE(UIManager::openWait);
    CHECK(Count("design ui:ad:closed_completed:rewarded_video 0") == 1);

    Ads::behaviour.closedEarly = 1;
    ADManager::me->ShowRewardedVideo_Action([&] { ++first; });
    Run(2);
    CHECK(first == 0);

    Ads::behaviour.failingShows = 1;
    ADManager::me->ShowRewardedVideo_Action([&] { ++first; });
    Run(2);
    CHECK(first == 0);
    CHECK_FALSE(UIManager::openWait);

    BackendManager::b_closeAD = true;
    ADManager::me->ShowRewardedVideo_Action([&] { ++first; });
    BackendManager::b_closeAD = false;
    CHECK(first == 1);
}

TEST_CASE_FIXTURE(Reported, "failed ads are loaded again, later each time")
{
    Ads::behaviour.failingLoads = 3;
    ADManager::me->ShowRewardedVideo_Action([] {});
    while (Ads::behaviour.failingLoads == 3) Run(0.02f);
    CHECK_FALSE(UIManager::openWait);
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

    reports.OnLevelStart(40000, "1|40003");
    for (int i = 0; i < 5; ++i) reports.OnLevelFail(40000, "1|40003", "");
    CHECK(Count("design level:retry:world_world_40000 5") == 1);
    CHECK(Count("info BalanceIssue:level_difficulty:stuck_level:1|40003:5") == 1);
    for (int i = 0; i < 10; ++i) reports.OnLevelComplete(40000, "1|40003", 31);
    CHECK(Count("design user_journey:session_milestone:battles_won_10x 10") == 1);
}
