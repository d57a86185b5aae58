#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "engine/ui/Input.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/TipAddNewRole.h"
#include "progression/roles/UI_ChBag.h"
#include "progression/roles/UI_ChHead.h"
#include "progression/roles/UI_ChildRankRole.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_RoleShow.h"
#include "progression/roles/UI_Tansfer.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/roles/UI_Traits.h"
#include "progression/talents/UI_Talent.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_RoleChat.h"
#include "units/roles/TankAI.h"

using namespace engine;
using namespace MyGame;

// Six roles of a new player: 0, 1, 5, 14, 16 and 20.
struct RolesWorld : LobbyWorld {
    SaveManager& player = *SaveManager::me;

    RolesWorld()
    {
        Enter();
        Settle();
    }
    static void OpenRole(int chKey)
    {
        UI_TeamEdit::me->selectChKey = chKey;
        UI_RoleSet::me->BtnOpenSet();
    }
    static Object& Card(int chKey) { return *UI_TeamEdit::me->chHeadDic[chKey]->object; }
    static void Tap(int chKey) { Card(chKey).Get<Button>()->Press(); }
    static const std::vector<int>& Team() { return TeamDataManager::me->dic_TeamDataOtherMode["season"]; }
};

TEST_CASE_FIXTURE(RolesWorld, "roles grow by gold and chips, and break through by stones")
{
    struct {
        int level, breakthrough;        // before
        int gold, stones, chips;        // before
        int newLevel, newBreakthrough;  // after one press of whichever button is there
        int goldLeft, stonesLeft, chipsLeft;
    } cases[] = {
        {1, 0, 110, 0, 5, /**/ 2, 0, 0, 0, 0},
        {1, 0, 109, 0, 5, /**/ 1, 0, 109, 0, 5},
        {1, 0, 110, 0, 4, /**/ 1, 0, 110, 0, 4},
        {15, 0, 9999, 30, 50, /**/ 15, 15, 9999, 0, 0},
        {15, 0, 9999, 29, 50, /**/ 15, 0, 9999, 29, 50},
        {15, 0, 9999, 30, 49, /**/ 15, 0, 9999, 30, 49},
        {15, 15, 9999, 0, 10, /**/ 16, 15, 9999 - 2250, 0, 0},
        {50, 30, 9999, 60, 160, /**/ 50, 50, 9999, 10, 10},
    };
    for (const auto& c : cases) {
        CAPTURE(c.level);
        CAPTURE(c.gold);
        player.dic_HaveItems[Item::gold] = c.gold;
        player.dic_HaveItems[Item::breakthroughStone] = c.stones;
        player.dic_ChKey_StarChips[1] = c.chips;
        player.dic_ChKey_Level[1] = c.level;
        player.dic_ChKey_TuPoLevel[1] = c.breakthrough;
        OpenRole(1);
        if (Named("btn_upgradeButton").IsActive())
            UI_TeamEdit::me->LevelUp();
        else
            UI_TeamEdit::me->Breakthrough();
        CHECK(player.Get_ChKey_Level(1) == c.newLevel);
        CHECK(player.Get_ChKey_TuPoLevel(1) == c.newBreakthrough);
        CHECK(player.dic_HaveItems[Item::gold] == c.goldLeft);
        CHECK(player.dic_HaveItems[Item::breakthroughStone] == c.stonesLeft);
        CHECK(player.Get_ChKey_StarChips(1) == c.chipsLeft);
    }
    player.dic_ChKey_Level[1] = 2;
    player.dic_HaveItems[Item::gold] = 0;
    OpenRole(1);
    const engine::Text& price = *Named("role/tx_needGold").Get<engine::Text>();
    CHECK(price.colour == UIManager::color_red);
    player.SetItemToLocal(Item::gold, 9999, true);  // bought, maybe, in a panel over this one
    CHECK(price.colour == UIManager::color_white);
    player.SetItemToLocal(Item::gold, 9999, false);  // or spent there
    CHECK(price.colour == UIManager::color_red);

    player.dic_ChKey_Level[1] = 50;
    OpenRole(1);
    CHECK(Named("mark_levelMax").IsActive());
    CHECK_FALSE(Named("needGroup").IsActive());
    OpenRole(0);
    CHECK_FALSE(Named("mark_levelMax").IsActive());
}

TEST_CASE_FIXTURE(RolesWorld, "a held button goes on, faster after a while")
{
    player.dic_HaveItems[Item::gold] = 100000;
    player.dic_ChKey_StarChips[1] = 1000;
    OpenRole(1);
    Run(1);  // the panel arrives
    const Vec3 place = Named("btn_upgradeButton").Position();
    const auto levelAfter = [&](float held) {
        player.dic_ChKey_Level[1] = 1;
        Input::Feed(0, TouchPhase::began, Vec2(place));
        Run(held);
        Input::Feed(0, TouchPhase::ended, Vec2(place));
        Run(0.5f);
        return player.Get_ChKey_Level(1);
    };
    CHECK(levelAfter(0.4f) == 2);
    CHECK(levelAfter(1) == 4);      // at 0.5, 0.7 and 0.9 s
    CHECK(levelAfter(1.65f) == 9);  // further at 1.1, 1.3, 1.4, 1.5 and 1.6 s
    CHECK(levelAfter(9) == 15);     // where it has to break through
}

TEST_CASE_FIXTURE(RolesWorld, "who sends levels again and again waits after the third time")
{
    OpenRole(1);
    const Object& mask = Named("mask_btnLvUp");
    const auto send = [&] {
        BackendManager::Action_RoleLevelsSending(true);
        CHECK(mask.IsActive());
        Run(0.5f);
        BackendManager::Action_RoleLevelsSending(false);
        return mask.IsActive();
    };
    CHECK_FALSE(send());
    CHECK_FALSE(send());
    CHECK(send());
    Run(4.4f);
    CHECK(mask.IsActive());
    Run(0.2f);
    CHECK_FALSE(mask.IsActive());
    CHECK_FALSE(send());
}

TEST_CASE_FIXTURE(RolesWorld, "another role takes a place in the team, also on the backend")
{
    player.AddRole(11);
    UI_ChBag::me->BtnSetInMy();
    const int place = Card(1).SiblingIndex();
    OpenRole(11);
    Press("btn_SetToTeam");
    CHECK_FALSE(UI_RoleSet::me->iAmOpen);
    Tap(1);
    CHECK(Card(11).Parent() == Named("grid_inTeam"));
    CHECK(Card(11).SiblingIndex() == place);
    CHECK(Card(1).Parent() == Named("grid_inBag"));
    CHECK(Team() == std::vector{0, 5, 14, 16, 20, 11});

    // The player thinks better of it.
    OpenRole(1);
    Press("btn_SetToTeam");
    Press("btn_cancel");
    UI_ChBag::me->BtnSetColse();
    Settle();
    CHECK_FALSE(TeamDataManager::b_seasonTeamNeedUpdate);
    CHECK(World::Find("place_1")->ChildCount() == 1);  // who stood there has left the stage
    UI_ChBag::me->BtnSetInMy();
    CHECK(Card(11).SiblingIndex() == place + 1);  // in line again
    Tap(5);
    CHECK(UI_RoleSet::me->iAmOpen);
    CHECK(Team() == std::vector{0, 5, 14, 16, 20, 11});
}

TEST_CASE_FIXTURE(RolesWorld, "new levels are still there after the next login")
{
    const auto give = [](int item, int count) { SaveManager::me->SaveLocal_ReadyToServerCoins(item, count); };
    give(Item::gold, 20000);
    give(Item::breakthroughStone, 30);
    SaveManager::me->ClearAndUpload_ReadyToServerCoins();
    for (int summon = 0; summon < 80; ++summon) BackendManager::me->AskOnce("GaChaRole", {{"rc_type", "2"}});  // chips
    Settle();
    LogInAnew();
    Enter();
    Settle();
    const std::map<int, int>& chips = SaveManager::me->dic_ChKey_StarChips;
    const int chKey = std::ranges::max_element(chips, {}, &std::pair<const int, int>::second)->first;
    OpenRole(chKey);
    for (int press = 0; press < 20; ++press) UI_TeamEdit::me->LevelUp();
    REQUIRE(SaveManager::me->Get_ChKey_Level(chKey) == 15);  // not past a breakthrough that is due
    const auto traitsReached = [] {
        return std::ranges::count_if(Named("traits").GetAllBelow<UI_Traits_Child>(),
                                     [](const auto& trait) { return trait->object->Find("mark_Over")->IsActive(); });
    };
    const auto before = traitsReached();
    Press("btn_breakthroughButton");
    Settle();
    CHECK(traitsReached() == before + 1);
    UI_TeamEdit::me->LevelUp();
    const int gold = SaveManager::me->dic_HaveItems[Item::gold];
    UI_RoleSet::me->BtnCloseSet();
    Settle();
    LogInAnew();
    CHECK(SaveManager::me->Get_ChKey_Level(chKey) == 16);
    CHECK(SaveManager::me->Get_ChKey_TuPoLevel(chKey) == 15);
    CHECK(SaveManager::me->dic_HaveItems[Item::gold] == gold);
}

TEST_CASE_FIXTURE(RolesWorld, "a new role is marked until it is looked at")
{
    const auto marked = [](const char* mark) { return Card(4).Find(mark)->IsActiveSelf(); };
    Tap(4);
    CHECK_FALSE(UI_RoleSet::me->iAmOpen);
    player.AddRole(4);
    CHECK(marked("redPoint"));
    CHECK_FALSE(marked("greenPoint"));
    player.AddRole(4);
    CHECK_FALSE(Named("greenPoint_out").IsActive());
    player.AddRole(4);  // three chips each
    CHECK(marked("greenPoint"));
    CHECK(Named("greenPoint_out").IsActive());
    Enter();  // after a battle
    Settle();
    CHECK(marked("redPoint"));
    Tap(4);
    CHECK(UI_RoleSet::me->iAmOpen);
    CHECK_FALSE(marked("redPoint"));
    Press("goldExp/stones");
    Press("btn_toOffers");
    player.AddRole(4);
    Press("store/btn_retrun");
    CHECK(Shown("needGroup/tx_needChip") == "9/5");
    CHECK(Named("goldExp/tx_tuposhi").IsActive());
    UI_TeamEdit::me->LevelUp();
    UI_RoleSet::me->BtnCloseSet();
    UI_ChBag::me->BtnSetColse();
    CHECK_FALSE(marked("greenPoint"));

    UI_ChBag::me->BtnSetInMy();
    player.AddRole(11);
    CHECK(Card(11).SiblingIndex() == 0);  // a legend stands before the others

    // Once there are all, nothing is left to explain a lock for.
    const auto explainsLocks = [] {
        UI_ChBag::me->BtnSetInMy();
        return Named("obj_fromSummons").IsActive();
    };
    CHECK(explainsLocks());
    for (const auto& [chKey, head] : UI_TeamEdit::me->chHeadDic) player.AddRole(chKey);
    CHECK_FALSE(explainsLocks());
}

TEST_CASE_FIXTURE(RolesWorld, "another player's role tells its transfer and its talents")
{
    Object& member =
        engine::Resources::GetTemplate("roles/member")->Copy(UIManager::uiManager->trendCanvas->object.Get());
    const auto shown = [&](const char* name) { return member.Find(name)->IsActive(); };
    member.Get<UI_ChildRankRole>()->SetOneRole(
        {{"tankLine", 1}, {"level", 12}, {"talent", {"5|4|10", "7=2|9|undefined", "-1"}}});
    CHECK(member.Find("tx_roleLv")->Get<engine::Text>()->text == "Lv.12");
    CHECK_FALSE(shown("im_tansfer"));
    CHECK(shown("talent2"));
    CHECK(member.Find("talent2")->Find("tx_level")->Get<engine::Text>()->text == "1");
    CHECK_FALSE(shown("talent3"));

    member.Get<UI_ChildRankRole>()->SetOneRole({{"tankLine", 1}, {"level", 30}, {"tansferID", "At2"}});
    CHECK(member.Find("tx_tansfer")->Get<engine::Text>()->text == "II");
    CHECK(shown("im_tansfer"));
    CHECK_FALSE(shown("talent1"));
}

TEST_CASE("transfers are found by their names")
{
    TankDataClass role;
    role.At1 = "0|15";
    role.At3 = "=2|12";
    role.Bt2 = "7";
    role.Bt3 = "0";
    struct {
        const char* type;
        int line;
    } cases[] = {{"At1", 15}, {"At2", 0}, {"At3", 12}, {"Bt2", 7}, {"Bt3", 0}};
    for (const auto& [type, line] : cases) CHECK(UI_Tansfer::GetTansferDataLine(type, role) == line);
}

TEST_CASE_FIXTURE(RolesWorld,
                  "a team that arrives adds the roles that it names, and an old save confirms no later change")
{
    TeamDataManager& teams = *TeamDataManager::me;
    teams.dic_TeamDataOtherMode.clear();
    ExpectTrouble("names no role");
    teams.ReplaceData_Place_MyTeam({{"season_team", {5, "5", nullptr, "five", "2"}}});
    CHECK(Team() == std::vector{5, 2});

    teams.Cloud_SaveNowTeam("season");
    teams.DataRplace_ChangeTeam(1, 5);
    Settle();
    CHECK(TeamDataManager::b_seasonTeamNeedUpdate);
    CHECK(teams.GetNowSeasonTeam() == std::vector<std::string>{"0=2", "0=1"});
}

TEST_CASE_FIXTURE(RolesWorld, "the roles on the map are a team of their own, sent a while after the last change")
{
    Object& role = Object::Create("role");
    role.SetActive(false);
    role.Add<TankAI>().chKey = 5;
    GameManager::gameManager->mapCubeList = GameManager::gameManager->object->GetAllBelow<MapCube>(true);
    for (const Ref<MapCube>& cube : GameManager::gameManager->mapCubeList)
        if (cube->object->GetName() == "P=2" || cube->object->GetName() == "x=3") cube->tankAI = role.Get<TankAI>();
    std::vector<std::string> entries = TeamDataManager::me->GetNowPlaceTeam();
    std::ranges::sort(entries);
    CHECK(entries == std::vector<std::string>{"102=5", "3=5"});
    TeamDataManager::me->SaveLocalMyTeamData();
    CHECK(player.inTeamList == std::vector{5});

    int saved = 0;
    const int listener = ListenToLog([&](LogKind, const std::string& text) { saved += text == "保存[阵容]成功"; });
    for (int change = 0; change < 2; ++change) {
        TeamDataManager::me->ServerSaveXunHuanTeam();
        Run(9);
    }
    CHECK(saved == 0);
    Run(2);
    CHECK(saved == 1);
    StopListeningToLog(listener);
}

TEST_CASE_FIXTURE(RolesWorld, "a role's panel returns to where it came from, and a finger on the role turns it")
{
    UI_TeamEdit::me->BtnOpenSet();
    OpenRole(1);
    UI_Talent::me->BtnOpenSet();
    CHECK(UI_Talent::me->_frmId == 2);
    CHECK(UI_TeamEdit::me->object->Anchored().x != 0);
    Run(0.5f);
    const auto turns = [](Vec2 from) {
        const Object& model = *Named("stand/place").Child(0);
        const Quat before = model.Rotation();
        Input::Feed(0, TouchPhase::began, from);
        Frames(2);
        Input::Feed(0, TouchPhase::moved, from + Vec2(8, 0));
        Frames(2);
        Input::Feed(0, TouchPhase::ended, from + Vec2(8, 0));
        Frames(2);
        return model.Rotation() != before;
    };
    CHECK(turns({-437, 60}));
    CHECK_FALSE(turns({0, 60}));
    CHECK_FALSE(turns({650, 100}));  // scenery
    OpenRole(5);
    Run(0.1f);
    CHECK(Named("stand/place").ChildCount() == 1);  // one at a time

    UI_RoleSet::me->BtnCloseSet();
    CHECK(UI_TeamEdit::me->object->Anchored().x == 0);
    CHECK_FALSE(UI_Talent::me->iAmOpen);
    UI_TeamEdit::me->BtnCloseSet();
    CHECK(UI_TeamEdit::me->selectChKey == -1);
    UI_TeamEdit::me->LevelUp();
}

TEST_CASE_FIXTURE(RolesWorld, "a role that joins pauses the game for two seconds at least; a showcase hides the lobby")
{
    Object& tip = *UIManager::uiManager->CallOnceUI("MP_TipAddNewRole");
    tip.Get<TipAddNewRole>()->ShowMe(1);
    for (bool b_paused : {true, false}) {
        Run(1.5f);
        tip.Need<Button>("btn_close").Press();
        CHECK(SaveManager::gamePause == b_paused);
    }

    GameManager::HoldBattle(*UIManager::uiManager);  // as a pick does that waits behind it
    tip.Need<Button>("btn_close").Press();
    CHECK(SaveManager::gamePause);
    GameManager::ReleaseAll();

    Named("roleShow").Get<UI_RoleShow>()->ShowBoxIdle();
    CHECK_FALSE(UIManager::uiManager->staticCanvas->IsEnabled());
    Run(1.2f);
    CHECK(Named("btn_checkOk").LocalScale().x == 1);
    Press("btn_checkOk");
    CHECK(UIManager::uiManager->staticCanvas->IsEnabled());
}

TEST_CASE_FIXTURE(RolesWorld, "a bubble says one thing at a time, and is gone half a second after its life")
{
    UI_RoleChat& bubble = *Named("uI_RoleChat").Get<UI_RoleChat>();
    bubble.CallTipsChat("first", {1, 2}, nullptr, 3);
    CHECK(bubble.object->Parent() == UIManager::uiManager->battleTopCanvas->object);
    Run(3.2f);
    bubble.CallTipsChat("second", {0, 0}, nullptr, 3);
    CHECK(bubble.GetBelow<engine::Text>(true)->text == "first");
    Run(0.5f);
    CHECK_FALSE(bubble.object->IsActiveSelf());
}

TEST_CASE_FIXTURE(RolesWorld, "a failed save of the team is not sent again over a newer one")
{
    TeamDataManager& teams = *TeamDataManager::me;
    BackendClient::FailNext(1, "offline");
    teams.Cloud_SaveNowTeam("season");
    teams.dic_TeamDataOtherMode["season"] = {Team().back()};
    const std::vector<int> newer = Team();
    teams.Cloud_SaveNowTeam("season");
    Settle();
    LogInAnew();
    CHECK(Team() == newer);
}

TEST_CASE_FIXTURE(AccountWorld, "the role screen sends whoever has not logged in to the login")
{
    const Ref<Object> screen = Object::Create("screen");
    screen->Add<UI_TeamEdit>();
    Settle();
    CHECK_FALSE(screen);
}
