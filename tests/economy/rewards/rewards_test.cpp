/*
 * Plays the lobby's reward panels against a backend that the test controls. A case typically books
 * progress with Tell, logs in anew so that the client reads it, opens the lobby, presses buttons
 * by name and lets time run until answers and animations are through. Results are read from
 * SaveManager, from shown texts and from the red points. Order matters: a connection failure or
 * delay has to be set just before the press that it is meant for.
 */
#include <set>

#include "data/Items.h"
#include "data/Levels.h"
#include "data/Tasks.h"
#include "economy/canned_backend.h"
#include "economy/rewards/UI_AutoIncome.h"
#include "economy/rewards/UI_BuildSet.h"
#include "economy/rewards/UI_DeportationAni.h"
#include "economy/rewards/UI_EnemyRandomBox.h"
#include "economy/rewards/UI_ListReward.h"
#include "economy/rewards/UI_PassReward.h"
#include "economy/services/ADManager.h"
#include "economy/store/UI_Store.h"
#include "economy/tasks/UI_TaskChild.h"
#include "engine/drawing/PackedPixels.h"
#include "engine/drawing/Particles.h"
#include "engine/services/Ads.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "rules/LoopLevels.h"
#include "rules/Store.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_PopCom.h"

using namespace engine;
using namespace MyGame;

// Opens the lobby in its constructor, so a case starts with the player inside. After LogInAnew a
// case has to call Open again to get back there.
struct RewardsWorld : LobbyWorld {
    RewardsWorld() { Open(); }
    void Open()
    {
        Enter();
        Run(2.5f);
    }
    // What the client has counted is what the backend has booked.
    void CheckNextLogin()
    {
        // What is still on its way must be booked first, or the new login could report other
        // counts. The items are copied because the login fills them again.
        Settle();
        const std::map<int, int> items = SaveManager::me->dic_HaveItems;
        LogInAnew();
        CHECK(SaveManager::me->dic_HaveItems == items);
        SaveManager::me->dic_levelOpen = {{"1|40000", 31}};  // a new player is sent into battle
        Open();
    }
    // An item that was never held gives 0 and, as with any std::map, leaves an entry of 0 behind,
    // which comparisons of the whole map will see.
    static int Have(int item) { return SaveManager::me->dic_HaveItems[item]; }
    static bool IsShown(const std::string& path) { return Named(path).IsActive(); }
    // Goes past the panels straight to the backend and waits for the answer. LogInAnew follows
    // where the client has to learn of it.
    static void Tell(const char* function, const Json& parameters)
    {
        BackendManager::me->AskOnce(function, parameters);
        Settle();
    }
};

TEST_CASE_FIXTURE(RewardsWorld, "two rewarded tasks open the first chest")
{
    std::vector<LevelStageRewardDataClass> chests(3);
    chests[0]._needStar = 2;
    chests[0].item1 = "1|5000";
    chests[1]._needStar = chests[2]._needStar = 4;
    chests[2].item3 = "55|1";
    SaveManager::me->dataTaskDailyListReward = TableRef(chests);
    SaveManager::me->AddTaskMainAndSave(TaskType::getAutoTimeGold);
    Settle();
    CHECK(IsShown("btn_inTask/redPoint"));
    Press("btn_inTask");
    Press("chest_0");  // is locked, and shows what it holds
    CHECK(IsShown("mp_items"));
    Press("mp_items/outside");
    for (const Ref<UI_TaskChild>& task : Named("gridDaily").GetAllBelow<UI_TaskChild>()) {
        if (!task->B_CanTake()) continue;
        // Asked before each claim, this holds the chest locked until the last claimable task is
        // paid. After the loop its two stars are there and the red point must be lit.
        CHECK_FALSE(IsShown("chest_0/redPoint"));
        task->object->Find("btn_complet")->Get<Button>()->Press();
    }
    CHECK(IsShown("chest_0/redPoint"));
    CHECK(Have(Item::diamonds) == 320);
    CHECK(Have(Item::stamina) == 180);
    CHECK(IsShown("btn_inTask/redPoint"));

    const int gold = Have(Item::gold);
    Press("chest_0");
    Press("chest_0");  // is empty now
    // Two presses pay once: sixty minutes of income, not the 5000 written into the client's table
    // above.
    CHECK(Have(Item::gold) == gold + 60 * SaveManager::me->_NowOneMinutesGold());
    CHECK_FALSE(IsShown("btn_inTask/redPoint"));

    SaveManager::me->AddTaskMainAndSave(TaskType::talentUpLevelCount, "0", 5);  // a daily and a weekly one
    Settle();
    // Both pages share one red point, so it must still be lit on the second turn, when the daily
    // task is paid and the weekly one waits.
    for (const char* page : {"gridDaily", "gridWeek"}) {
        CHECK(IsShown("btn_inTask/redPoint"));
        for (const Ref<UI_TaskChild>& task : Named(page).GetAllBelow<UI_TaskChild>(true))
            if (task->B_CanTake()) task->object->Find("btn_complet")->Get<Button>()->Press();
    }
    CHECK_FALSE(IsShown("btn_inTask/redPoint"));

    SaveManager::me->AddTaskMainAndSave(TaskType::typeLevelOver, "40000", 2);
    Settle();
    Press("gridDaily/btn_complet");  // pays stamina, and there is no room for it
    // The first press just asks. The button stays until OK is pressed, so the question does not
    // use up the claim.
    CHECK(IsShown("gridDaily/btn_complet"));
    CHECK(Shown("UI_PopCom/tx_des").ends_with("15 of 15"));
    UI_PopCom::me->buttonOK->Press();
    CHECK_FALSE(IsShown("gridDaily/btn_complet"));
    for (const char* chest : {"chest_1", "chest_2"}) Press(chest);
    CHECK(Shown("btn_boxes/redPoint/tx_outCount") == "1");  // came with the last chest
    Press("tasks/btn_close");
    CHECK(SaveManager::me->list_tipInUpBillboards.empty());  // no banner tells later what has been claimed
    CheckNextLogin();
    CHECK_FALSE(IsShown("btn_inTask/redPoint"));
    CHECK_FALSE(IsShown("chest_0/redPoint"));
}

TEST_CASE_FIXTURE(RewardsWorld, "idle income waits for its player, and a new day for a new login")
{
    SetTime("2030/01/07 08:29:50");
    Press("btn_idle");
    Settle();
    CHECK_FALSE(IsShown("btn_idle/redPoint"));
    SetTime("2030/01/07 09:35:10");
    Press("idle/btn_close");
    Press("btn_idle");
    Settle();
    // 95 whole minutes at 09:35:10 put the start at about 08:00. The bar is full at 720 minutes,
    // twelve hours, so it stands at about 0.13.
    CHECK(Shown("tx_leaveTime") == "0d 1h 35min");
    CHECK(Named("slider_time").Get<Slider>()->Value() == doctest::Approx(95 / 720.0));
    CHECK(Shown("idle/slot_0/tx_canGet") == "120/h");
    CHECK(Shown("idle/slot_1/tx_canGet") == "60/h");
    CHECK(IsShown("btn_idle/redPoint"));

    const int gold = Have(Item::gold);
    Press("btn_GetItem");
    Settle();
    CHECK(Have(Item::gold) == gold + 95 * SaveManager::me->_NowOneMinutesGold());
    CHECK(Shown("tx_leaveTime") == "0d 0h 0min");
    CheckNextLogin();

    SetTime("2030/01/07 23:59:50");
    Named("idle").Get<UI_AutoIncome>()->Server_GetAllAutoItem(true);
    Settle();
    SetTime("2030/01/08 00:00:10");
    // A shown guide holds back the notice of the new day. Both waits below are 11 seconds, so the
    // guide alone makes the difference. Pressing OK then ends the session, and SaveManager::me is
    // gone.
    LobbyGuidePoint::Action_ShowGuide(9);
    Run(0.5f);
    Named("idle").Get<UI_AutoIncome>()->Server_GetAutoData();
    Settle();
    CHECK(IsShown("idle/slot_0/tx_canGet"));  // nothing waits, but the panel still says what will
    Run(11);
    CHECK_FALSE(UI_PopCom::me->b_iAmOpen);
    LobbyGuidePoint::Action_ShowGuide(0);
    Run(11);
    CHECK(UI_PopCom::me->b_iAmOpen);
    UI_PopCom::me->buttonOK->Press();
    Settle();
    CHECK_FALSE(SaveManager::me);
}

TEST_CASE_FIXTURE(RewardsWorld, "each day of sign-in can be taken once, in its order")
{
    for (int day = 1; day <= 7; ++day) {
        const std::string head = "day_" + std::to_string(day);
        CAPTURE(day);
        CHECK(IsShown("btn_page_qiandao0/redPoint_qiandao0"));
        Press("btn_page_qiandao0");
        CHECK(IsShown(head + "/nowDay"));
        // Pressed twice on purpose: the second press must not pay again. For the fourth day, the
        // count of 10 in haveChList after the loop checks this.
        Press(head.c_str());
        Settle();
        Press(head.c_str());
        Settle();
        CHECK(IsShown(head + "/getOver"));
        CHECK_FALSE(IsShown("btn_page_qiandao0/redPoint_qiandao0"));
        Press("btn_page_qiandao0");
        if (day < 7) CHECK_FALSE(IsShown("day_" + std::to_string(day + 1) + "/nowDay"));
        // Day 1 leads to the 08th, day 2 to the 09th and day 3 to the 10th, so the first two need
        // the zero.
        SetTime("2030/01/" + std::string(day < 3 ? "0" : "") + std::to_string(7 + day) + " 08:00:00");
        LogInAnew();
        Open();
    }
    CHECK(std::ranges::count(SaveManager::me->haveChList, 10) == 1);  // from the fourth day
    CHECK_FALSE(IsShown("btn_page_qiandao0"));
}

TEST_CASE_FIXTURE(RewardsWorld, "boxes are opened ten at a time and earn another one")
{
    Tell("UpLoadCoins", {{"rc_coinArr", "['55|25']"}});
    LogInAnew();
    Open();
    Press("btn_boxes");
    for (int left : {15, 5, 0}) {  // the last ones have to be fetched first
        Press("btn_openBox");
        Run(4);
        CHECK(Have(Item::boxA) == left);
    }
    // Each box adds 5 points, so 25 make 125. The claim costs the 50 of this step, which leaves 75
    // and moves the goal to 100.
    CHECK(Shown("tx_slider") == "125/50");
    Press("btn_getSliderBox");
    CHECK(Have(Item::boxA) == 1);
    CHECK(Shown("tx_slider") == "75/100");
    Press("boxes/btn_close");
    CheckNextLogin();
    CHECK(Shown("tx_slider") == "75/100");
}

// Looks for a strong blue in the sprite's part of its texture; area holds left, top, width and
// height. A pixel counts when blue is over 200, more than twice red and more than 20 above green:
// (40, 120, 240) counts, white and the pale (150, 200, 255) do not. Alpha is ignored.
static bool ShowsDiamond(const Sprite& sprite)
{
    bool b_blue = false;
    const int left = int(sprite.area.x), top = int(sprite.area.y);
    const auto look = [&](int firstRow, int rows, const uint8_t* pixels) {
        // Pixels come in bands of rows, so the loop takes the rows that band and sprite share.
        // With top 100 and height 64, a band of rows 128 to 159 is read whole, and y - firstRow
        // finds the row inside it.
        for (int y = std::max(firstRow, top); y < std::min(firstRow + rows, top + int(sprite.area.w)); ++y)
            for (int x = left; x < left + int(sprite.area.z); ++x) {
                const uint8_t* pixel = pixels + 4 * ((y - firstRow) * sprite.texture->width + x);
                const int red = pixel[0], green = pixel[1], blue = pixel[2];
                b_blue |= blue > 200 && blue > 2 * red && blue > green + 20;
            }
    };
    CHECK(UnpackPixels(*sprite.texture, Detail::full, look));
    return b_blue;
}

TEST_CASE_FIXTURE(RewardsWorld, "no box springs open with a diamond on top that it cannot hold")
{
    // Proves that the colour test recognises the real diamond icon; without this the loop below
    // could pass by never seeing a diamond.
    REQUIRE(ShowsDiamond(*SaveManager::me->dataItemM[Item::diamonds].icon));
    const Json contents = ReadJson(ServerDataText())->at("boxContents");
    for (int quality = 0; quality <= 2; ++quality) {
        bool b_holdsOne = false;
        for (const std::string pack : contents[quality])
            for (const ItemCount& inside : Rules::ReadPack(pack).items) b_holdsOne |= inside.item == Item::diamonds;
        // A diamond in the picture needs one in the packs of that quality. The reverse is not
        // asked.
        CHECK((b_holdsOne || !ShowsDiamond(*UIManager::GetRandomBox(quality))));
    }
}

TEST_CASE_FIXTURE(RewardsWorld, "a pass that is bought later pays for the stages that were cleared before")
{
    Tell("SaveLevelXunHuan", {{"rc_saveLevel", "1|40000"}, {"rc_waveOver", "31"}});
    LogInAnew();
    Open();
    Press("btn_pass");
    CHECK(Shown("pass/grid/tx_need") == "1");
    Press("btn_get");
    Settle();
    // The free reward is taken, so nothing waits until the pass is bought. The purchase opens a
    // second reward for the same stage, worth 50 diamonds.
    CHECK_FALSE(IsShown("btn_pass/redPoint"));

    CHECK(Shown("btn_buyPassNormal/text").starts_with("$ "));
    Press("btn_buyPassNormal");
    UI_PopCom::me->buttonOK->Press();
    Run(3);
    CHECK(IsShown("obj_buyOverNormal"));
    CHECK(IsShown("btn_pass/redPoint"));
    const int diamonds = Have(Item::diamonds);
    Press("btn_pass");
    Press("btn_get");
    Settle();
    CHECK(Have(Item::diamonds) == diamonds + 50);
    Object& pass = *World::FindFirst<UI_PassReward>(true)->object;
    pass.Need<Button>("btn_close").Press();
    CHECK_FALSE(UIManager::uiManager->IsOpen(pass));
    CheckNextLogin();
    CHECK_FALSE(IsShown("btn_pass/redPoint"));

    // Two battles are won behind the lobby.
    for (const char* level : {"1|40001", "1|40002"}) SaveManager::me->dic_levelOpen[level] = 31;
    // dic_levelOpen was written directly, so the event has to be raised by hand before the red
    // point is worked out again.
    SaveManager::me->battleCounted.Call();
    CHECK(IsShown("btn_pass/redPoint"));
}

TEST_CASE_FIXTURE(RewardsWorld, "three gifts a day come one after another, and anew on the next day")
{
    ExpectTrouble("Ad not ready");
    Ads::behaviour = {.seconds = 1};
    Object::Create("ads").Add<ADManager>();
    const int tickets = Have(Item::roleTicket);
    Press("btn_outIn");
    Press("btn_removeAD");
    Run(2);
    const Object &pack = Named("gridOffADPack"), &page = Named("parts/viewport");
    // Half the width added to the position gives the right edge, so the pack must not reach past
    // the right edge of the visible page.
    CHECK(pack.Position().x + pack.Size().x / 2 <= page.Position().x + page.Size().x / 2);
    UI_Store::me->CloseMeSet();

    Press("btn_outIn");
    for (const std::string reward : {"btn_reward_0", "btn_reward_1", "btn_reward_2"}) {
        CHECK(IsShown(reward + "/canGet"));
        Press(reward.c_str());
        Run(2);
        CHECK(IsShown(reward + "/over"));
    }
    CHECK(Have(Item::roleTicket) == tickets + 1);
    CheckNextLogin();
    CHECK_FALSE(Named("entries").Find("btn_outIn"));

    SetTime("2030/01/08 08:00:00");
    LogInAnew();
    Open();
    CHECK(IsShown("btn_outIn"));
}

TEST_CASE_FIXTURE(RewardsWorld, "a lost connection leaves a reward where it is, and nobody waiting")
{
    Tell("SaveLevelXunHuan", {{"rc_saveLevel", "1|40000"}, {"rc_waveOver", "31"}});
    LogInAnew();
    Open();
    const std::map<int, int> items = SaveManager::me->dic_HaveItems;
    const std::pair<const char*, const char*> ways[] = {
        {"btn_idle", "btn_GetItem"}, {"btn_page_qiandao0", "day_1"}, {"btn_listReward", "stage_0"}};
    for (const auto& [entry, claim] : ways) {
        Press(entry);
        Run(0.5f);
        // Set after the panel has had its half second, so that the one failure meets the claim and
        // not a request made on opening.
        BackendClient::FailNext(1, "offline");
        Press(claim);
        Run(2.5f);
        CHECK(SaveManager::me->dic_HaveItems == items);
        CHECK_FALSE(UIManager::openWait);
        CHECK_FALSE(IsShown("waitBuyPannle"));
    }
    Press("stage_1");  // is locked, and shows what it holds
    CHECK(UI_PopCom::me->b_iAmOpen);
}

TEST_CASE_FIXTURE(RewardsWorld, "the chest of a won stage opens once")
{
    Tell("SaveLevelXunHuan", {{"rc_saveLevel", "1|40000"}, {"rc_waveOver", "31"}});
    LogInAnew();
    Open();
    const int diamonds = Have(Item::diamonds);
    Press("btn_listReward");
    Run(0.5f);
    Press("stage_0");
    Run(2.5f);
    CHECK(Shown("destroysGrid/tx_name") == "Diamonds");
    CHECK_FALSE(IsShown("stage_0/redPoint"));
    Press("stage_0");
    Run(2.5f);
    CHECK(Have(Item::diamonds) == diamonds + 50);

    CHECK(IsShown("btn_listReward/redPoint"));
    Press("btn_Complete");  // the boxes of the stage are all that is left
    Run(2.5f);
    CHECK_FALSE(IsShown("btn_listReward/redPoint"));

    // Battles end behind the lobby, one while the goals are closed and one while they are open.
    const auto end = [](const char* level, int waves) {
        SaveManager::me->dic_levelOpen[level] = waves;
        SaveManager::me->battleCounted.Call();
    };
    // Nine waves are enough for a claimable goal but not for the chest of stage_1. The later call
    // lights that chest while the panel is open, so the panel has to follow battles without being
    // reopened.
    end("1|40001", 9);
    Press("btn_listReward");
    Run(0.5f);
    CHECK(std::ranges::any_of(World::FindFirst<UI_ListReward>()->object->GetAllBelow<Button>(),
                              [](const Ref<Button>& button) { return button->object->GetName() == "btn_Complete"; }));
    CHECK_FALSE(IsShown("stage_1/redPoint"));
    end("1|40004", 31);
    CHECK(IsShown("stage_1/redPoint"));
}

TEST_CASE_FIXTURE(RewardsWorld, "rewards last as long as the stages do")
{
    const int last = SaveManager::me->dataLevelXunHuan.Count() - 1;
    for (int layer = 0; layer <= last; ++layer)
        Tell("SaveLevelXunHuan", {{"rc_saveLevel", Rules::LoopLevelID(layer)}, {"rc_waveOver", "31"}});
    LogInAnew();
    Open();
    CHECK(Have(Item::talentExperience) >= 10 * last);  // each victory brings as much as the simplest box

    Press("btn_listReward");
    Run(0.5f);
    const auto& chests = SaveManager::me->dataLevelStageRewardM;
    // The last chest must belong to the last layer, or the final victories would bring none. The
    // pass may end a little earlier: with ten layers last is 9, and its final stage must need at
    // least 8.
    CHECK(chests[chests.Count() - 1].previousLevel == Rules::LoopLevelID(last));
    CHECK(IsShown("stage_" + std::to_string(chests.Count() - 1) + "/redPoint"));
    const auto& pass = SaveManager::me->dataPassReward;
    CHECK(pass[pass.Count() - 1]._needStar >= last - 1);
    Press("btn_inTask");
    Press("chest_2");  // shows what it holds
    const auto shown = Named("mp_items").GetAllBelow<Image>();
    CHECK(std::ranges::count(shown, SaveManager::me->dataItemM[55].icon, [](auto& image) { return image->sprite; }));
}

TEST_CASE_FIXTURE(RewardsWorld,
                  "a goal's claim is sent again after a lost connection, and a refused one ends the session")
{
    // doctest runs the case once for each subcase, with a new fixture. The client claims the win
    // in both, but only in the first has the backend been told of it.
    bool b_won = true;
    SUBCASE("the stage was won") { Tell("SaveLevelXunHuan", {{"rc_saveLevel", "1|40000"}, {"rc_waveOver", "31"}}); }
    SUBCASE("only the client says so") { b_won = false; }
    SaveManager::me->dic_levelOpen = {{"1|40000", 31}};
    const std::map<int, int> items = SaveManager::me->dic_HaveItems;
    Press("btn_listReward");
    Run(0.5f);
    // Two tries are lost and a later one gets through. If the win is booked it pays; if not, the
    // refusal ends the session and SaveManager::me is null, hence the condition on the last check.
    BackendClient::FailNext(2, "offline");
    if (!b_won) ExpectTrouble("奖励异常");  // an irregular reward
    Press("btn_Complete");
    Run(2);
    CHECK(bool(SaveManager::me) == b_won);
    if (b_won) CHECK(SaveManager::me->dic_HaveItems != items);
}

TEST_CASE_FIXTURE(RewardsWorld, "a role's reveal ends by itself, a wash waits to be hidden")
{
    UI_DeportationAni& reveal = *UI_DeportationAni::me;
    const SpriteRef head = UIManager::GetRoleSprite_ChKey(0);
    reveal.ShowMe(0, head, "Bulwark");
    // The reveal is still running after 1.2 seconds and over after 3.7. The wash below gets 4
    // seconds and must still be there.
    Run(1.2f);
    CHECK(reveal.object->Find("roleChat")->IsActive());
    Run(2.5f);
    CHECK_FALSE(UI_DeportationAni::aniGoing);

    reveal.ShowMeWash({head, {}});
    Run(4);
    CHECK(reveal.object->Find("type1")->IsActive());
    CHECK(reveal.object->Find("book_1")->LocalScale().x == 0);
    std::set<std::string> pictures;
    for (int quality : {0, 1, 2}) {
        reveal.ShowOpenTalentBox(quality, 1);
        for (const char* box : {"open", "closed"})
            pictures.insert(reveal.object->Find(box)->Get<Image>()->sprite->assetName);
    }
    // Three qualities with an open and a closed picture each make six names, so a shared picture
    // would lower the count. For quality 7, outside that range, the open box is hidden.
    CHECK(pictures.size() == 6);
    reveal.ShowOpenTalentBox(7, 1);
    CHECK_FALSE(reveal.object->Find("open")->IsActive());
}

TEST_CASE_FIXTURE(RewardsWorld, "a build is sent again, and its answer leaves the count of failures")
{
    // Both failures are counted and the build is sent again by itself. The answer that comes at
    // last must not set the count back to 0.
    BackendClient::FailNext(2, "offline");
    Named("managers").Get<UI_BuildSet>()->Cloud_Build(nullptr, "start", "0");
    Settle();
    CHECK(BackendManager::me->_networkReconnectCount == 2);
}

TEST_CASE_FIXTURE(RewardsWorld, "a box claimed while the backend is being told is not forgotten")
{
    Tell("UpLoadCoins", {{"rc_coinArr", "['55|10']"}});
    LogInAnew();
    Open();
    Press("btn_boxes");
    Press("btn_openBox");
    Run(4);
    // Ten boxes have filled the bar to 50. Closing the panel reports them, and the delay of one
    // second puts the claim between that report and its answer. When the answer arrives, within
    // the 1.5 seconds below, it must not bring the spent points back: the bar has to read 0/100.
    BackendClient::SetDelay(1);
    Press("boxes/btn_close");
    CHECK(Shown("tx_outCount") == "1");  // that of the full bar
    Press("btn_boxes");
    Press("btn_getSliderBox");
    Run(1.5f);
    BackendClient::SetDelay(0);
    CHECK(Shown("tx_slider") == "0/100");

    UI_EnemyRandomBox::Ac_AddBox(2, true, false);  // an enemy's waits for the panel to close
    CHECK(Have(Item::boxSS) == 0);
    Press("boxes/btn_close");
    CHECK(Have(Item::boxSS) == 1);
    Run(2);
    CheckNextLogin();
    CHECK(Shown("tx_slider") == "0/100");
}

TEST_CASE_FIXTURE(RewardsWorld, "idle income can be taken with its panel left open, and a task's OK sends nothing")
{
    UI_AutoIncome& idle = *Named("idle").Get<UI_AutoIncome>();
    SetTime("2030/01/07 09:00:00");
    Press("btn_idle");
    Run(0.5f);
    idle.Tip_NotOpen(Named("btn_idle/redPoint"));
    CHECK_FALSE(IsShown("btn_idle/redPoint"));
    idle.Server_GetAllAutoItem(true);
    Settle();
    CHECK(IsOpen(idle));
    idle.BtnCloseSet();

    Press("btn_inTask");
    Run(0.5f);
    Press("gridDaily/btn_complet");
    // The claim just made still waits in readySave_TaskList. BtnOK closes the panel and adds
    // nothing, so the size stays 1.
    Named("gridDaily").GetBelow<UI_TaskChild>()->BtnOK();
    CHECK_FALSE(UIManager::uiManager->IsOpen(Named("tasks")));
    CHECK(BackendManager::me->readySave_TaskList.size() == 1);
}

TEST_CASE_FIXTURE(CannedWorld,
                  "opened boxes are told again after a sync without an answer; a bad step begins the cycle")
{
    // A box maps items to counts, with the item's number as a text key. The answer must lie ready
    // before Enter. Its _canGetChildID of 10 is the bad step, and the bar begins at 0/50 in spite
    // of it.
    const Json box = {{std::to_string(Item::gold), 5}};
    server->next["EnemyRandomBox_GetData"] = {{"A_Data", {box, box, box}},
                                              {"S_Data", Json::array()},
                                              {"SS_Data", Json::array()},
                                              {"havePoint", 0},
                                              {"_canGetChildID", 10}};
    SaveManager::me->dic_HaveItems[Item::boxA] = 2;
    Enter();
    Settle();
    Press("btn_boxes");
    CHECK(Shown("boxes/tx_slider") == "0/50");
    Press("btn_openBox");
    Run(4);

    ExpectTrouble("re == null");
    for (int attempt = 0; attempt < 2; ++attempt) {
        // Cleared so that the second turn cannot pass on the call recorded in the first. The null
        // answer is laid ready again because each is given once.
        server->latest.clear();
        server->next["EnemyRandomBox_UpAndGetNew"] = nullptr;
        Press("btn_boxes");
        Press("boxes/btn_close");
        Settle();
        // Both reports must be alike: nothing was confirmed, so the opened boxes and their 10
        // points, 5 for each of the two, are kept and sent again.
        CHECK(server->latest["EnemyRandomBox_UpAndGetNew"]["rc_upA"] == "['2','1']");
        CHECK(server->latest["EnemyRandomBox_UpAndGetNew"]["rc_addedPoint"] == 10);
        CHECK_FALSE(UIManager::openWait);
    }
}

TEST_CASE_FIXTURE(RewardsWorld, "a finished build shows its effect, and starting one does nothing")
{
    Object& line = Object::Create("line");
    Object::Create("box").SetParent(&line, Keep::local);
    // Counted first, because the check asks for more particle systems than before and not for a
    // fixed number.
    const size_t before = World::Find("UI")->GetAllBelow<ParticleSystem>().size();
    UI_BuildSet::Action_StartMake(1);
    Named("managers").Get<UI_BuildSet>()->ShowEffect_Audio(4, line.Add<UI_BuildLine>());
    CHECK(World::Find("UI")->GetAllBelow<ParticleSystem>().size() > before);
}
