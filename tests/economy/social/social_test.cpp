/*
 * Plays mails, news, leaderboard, gift codes and role comments by pressing the lobby's buttons and
 * reading named objects. SocialWorld works with a local backend that keeps accounts, so what one
 * player does is visible to the next after a change of login; CannedWorld prepares single answers
 * and records requests. A press may only start a request, hence Settle or Run before its effect is
 * checked. Logging in again and reopening the lobby shows what the backend has kept, apart from
 * what the page remembered.
 */
#include "economy/canned_backend.h"
#include "economy/social/UI_GMGiftPackage.h"
#include "economy/social/UI_PostManger.h"
#include "economy/social/UI_Rank.h"
#include "economy/social/UI_RankChild.h"
#include "engine/drawing/Texture.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_PopCom.h"

using namespace engine;
using namespace MyGame;

struct SocialWorld : LobbyWorld {
    // The backend receives its data as text when it is made, so other mails need another backend.
    // The given list replaces the whole one, the rest of the server data stays. The accounts lie
    // in the same folder as before and are found again.
    void Publish(const Json& mails)
    {
        Json server = *ReadJson(ServerDataText());
        server["mails"] = mails;
        LogOut();
        BackendClient::Connect(nullptr);
        // Only after the client has let go of it. Without this line the new backend would be built
        // over the same folder while the old one still existed, since the assignment destroys the
        // old one last.
        backend.reset();
        backend = std::make_unique<Backend::LocalBackend>(
            Backend::LocalBackend::Settings{folder / "accounts", server.dump(), 7});
        BackendClient::Connect(backend.get());
        LogIn();
        Open();
    }
    void Open()
    {
        Enter();
        Run(2);
    }
    static int Have(int item) { return SaveManager::me->dic_HaveItems[item]; }
    static bool IsShown(const std::string& path) { return Named(path).IsActive(); }
    static int Rows(const std::string& grid) { return Named(grid).ChildCount(); }
    static void PressRow(int row) { Named("titleGrid").Child(row)->Get<Button>()->Press(); }
};

TEST_CASE_FIXTURE(SocialWorld, "mails are for their group, bring gifts once and can be removed after that")
{
    const auto mail = [](const char* id, const std::string& title) {
        return Json{{"id", id}, {"published", "2030/01/05 09:00:00"}, {"content", {{"English", title + "|text"}}}};
    };
    // Three mails are published, but this player is not in the group "vip", so two rows are
    // expected.
    Json vip = mail("vip", "For others"), gift = mail("gift", "Gift");
    vip["group"] = "vip";
    // Pairs of item and amount, parted by bars: 1000 of item 1, the gold checked below, and 50 of
    // item 20.
    gift["get"] = "1=1000|20=50";
    std::string story;
    // 750 letters, enough to need more than twice the height of the visible part of the letter.
    for (int word = 0; word < 150; ++word) story += "more ";
    gift["content"]["English"] = "Gift|" + story;
    Publish({mail("old", "Old"), vip, gift});

    CHECK(IsShown("btn_mail/redPoint"));
    CHECK(Rows("titleGrid") == 2);
    Press("btn_mail");
    CHECK_FALSE(IsShown("btn_mail/redPoint"));
    Press("mail/btn_close");
    CHECK(IsShown("btn_mail/redPoint"));  // gifts that were only looked at still wait
    Press("btn_mail");

    PressRow(0);  // the latest of the new ones
    CHECK(Shown("letter/tx_title") == "Gift");
    Frames(2);
    CHECK(Named("letter/tx_des").Size().y > 2 * Named("letter/text").Size().y);  // to be scrolled, not shrunk
    Press("btn_removeMail");                                                     // not before its gifts are taken
    CHECK(Rows("titleGrid") == 2);
    // Taken just before the claim, so that the check does not depend on what a player starts with.
    const int gold = Have(Item::gold);
    Press("btn_take");
    Settle();
    CHECK(Have(Item::gold) == gold + 1000);
    CHECK_FALSE(IsShown("btn_take"));
    Press("btn_removeMail");

    Frames(1);
    // With the gift mail gone, row 0 is the old mail. It has no gifts, so the slots of the
    // previous letter must have disappeared.
    PressRow(0);  // is read by that
    CHECK_FALSE(IsShown("letter/slot_0"));
    Press("mail/btn_close");
    Settle();
    // The removal, the reading and the gold must all come back from the backend now.
    LogInAnew();
    Open();
    CHECK(Rows("titleGrid") == 1);
    CHECK_FALSE(IsShown("btn_mail/redPoint"));
    CHECK(Have(Item::gold) == gold + 1000);
}

TEST_CASE_FIXTURE(SocialWorld, "mails that could not be fetched come when the player asks for them")
{
    ExpectTrouble("no line");
    // Far more failures than the lobby makes requests on entering. Passing 0 afterwards ends the
    // bad connection at once.
    BackendClient::FailNext(100, "no line");
    Enter();
    Settle();
    BackendClient::FailNext(0, "");
    CHECK(Rows("titleGrid") == 0);
    // The first press asks again for the mails; by the second their answer has arrived.
    Press("btn_mail");
    Settle();
    Press("btn_mail");
    CHECK(Rows("titleGrid") == 1);
}

TEST_CASE_FIXTURE(SocialWorld, "news bring their picture, which is downloaded once")
{
    Texture header;
    header.width = header.height = 1;
    header.pixels = {255, 0, 0, 255};
    const std::string file = (folder / "header.png").string(), before = "<UI_PostManger";
    // The stream is a temporary, so the file is closed and complete when the statement ends.
    std::ofstream(file, std::ios::binary) << EncodePng(header);
    // Adds an attribute right behind the tag's name in the scene's text. It has to happen before
    // Open, which builds the lobby from that text, and it relies on the tag being there.
    scene.insert(scene.find(before) + before.size(), " url_image=\"" + file + "\"");
    Open();

    // The file is deleted after the first look. The second round builds the page anew and can only
    // show the picture from what was kept of the first download.
    for (int time = 0; time < 2; ++time) {
        Press("btn_news");
        Settle();
        CHECK(IsShown("im_postTitle"));
        std::filesystem::remove(file);
        Press("MP_Post (Copy)/btn_close");
        Run(11);  // it is made anew after that
    }
}

TEST_CASE_FIXTURE(SocialWorld, "without a lobby the news stand on their manager's own object, and only the news")
{
    Open();
    Object& own = UIManager::uiManager->CallOnceUI("MP_Post")->Copy(&Named("managers"));
    UI_PostManger& post = own.Add<UI_PostManger>();
    // From here on the manager has to do without the lobby's singleton and use the object it
    // stands on.
    LobbyManager::me = nullptr;
    BackendManager::me->dic_postType_content["postContent"] = std::string(100, 'i');
    post.CallMe("other");
    CHECK_FALSE(UIManager::uiManager->IsOpen(own));
    post.CallMe("postContent");
    CHECK(UIManager::uiManager->IsOpen(own));
    CHECK(own.Find("tx_content")->Size().y == doctest::Approx(335));
    CHECK(own.Find("tx_content")->Get<engine::Text>()->PenBefore(0).y > -50);  // begins at the top of the page
}

TEST_CASE_FIXTURE(SocialWorld, "a week on the leaderboard brings its reward once, and shows the teams of others")
{
    // Books a finished stage directly with the backend, for whoever is logged in, without playing
    // a battle.
    const auto clear = [](const char* layer) {
        BackendManager::me->AskOnce("SaveLevelXunHuan", {{"rc_saveLevel", layer}, {"rc_waveOver", "31"}});
        Settle();
    };
    clear("1|40000");
    clear("1|40001");
    LogOut();
    LogIn("other");
    clear("1|40000");
    // A Monday, hence a new week on the leaderboard. The first account has cleared two stages and
    // the other one, which makes the other second.
    SetTime("2030/01/14 08:00:00");
    LogInAnew();
    LogOut();
    LogIn("other");
    Open();

    CHECK(IsShown("btn_rank/redPoint"));
    Press("btn_rank");
    Settle();
    CHECK(Rows("rank/grid") == 2);
    CHECK(Shown("tx_myRank") == "2");
    const int rewards = Rows("rank/gridReward");
    const Object& second = *Named("rank/grid").Child(1);
    // Ranks count from 0: 2 is the third place and shows no number, 3 is the fourth and shows "4".
    for (const auto& [rank, number] : {std::pair{2, ""}, {3, "4"}}) {  // the first three have medals
        second.Get<UI_RankChild>()->SetMe({{"Profile", Json::object()}}, 0, rank);
        CHECK(second.Find("tx_rank")->Get<engine::Text>()->text == number);
    }
    const int diamonds = Have(Item::diamonds);
    Press("btn_canGetRankRewardItems");
    Settle();
    CHECK(Have(Item::diamonds) == diamonds + 450);
    CHECK_FALSE(IsShown("btn_rank/redPoint"));
    CHECK_FALSE(SaveManager::me->dic_saveTime_data.contains("rankRewards"));  // a new lobby would offer them again

    Named("rank/grid").Child(0)->Find("btn_look")->Get<Button>()->Press();
    Settle();
    CHECK(IsShown("member_0"));

    // Whoever wins a stage goes on to the next, which nobody has won. The lobby's arrow leads back to his own team.
    clear("1|40001");
    LogInAnew();
    Open();
    // The third stage has no winner yet, so the note about an empty board appears. One step to the
    // left, both accounts have won the second stage, which gives two rows.
    for (const auto& [stage, rows] : {std::pair{"stage 3", 0}, {"stage 2", 2}}) {
        if (rows > 0) Press("im_btnLeft");
        Press("btn_rank");
        Settle();
        Press("tab_2");
        CHECK(Shown("clearsTip").find(stage) != std::string::npos);
        CHECK(Rows("rank/grid") == rows);
        CHECK(IsShown("rank/im_No") == (rows == 0));
    }
    Press("rank/grid/btn_look");
    CHECK(UIManager::uiManager->IsOpen(Named("otherTeam")));
    // Opening the board again must forget the tab and its empty note and show the same rewards as
    // at first.
    Press("btn_rank");
    CHECK_FALSE(IsShown("tab_2/im_on"));
    CHECK_FALSE(IsShown("rank/im_No"));
    CHECK(Rows("rank/gridReward") == rewards);
    // Neither number may leave rows of an earlier board standing.
    for (int board : {4, 99}) {
        UI_Rank::me->GetData(board);
        CHECK(Rows("rank/grid") == 0);
    }
}

TEST_CASE_FIXTURE(SocialWorld, "a code is redeemed once, and no command brings roles that were never won")
{
    Open();
    const auto redeem = [](const char* code) {
        Named("code").Get<InputField>()->SetText(code);
        Press("btn_redeem");
        Settle();
    };
    redeem("giftwave");
    CHECK(Named("prompt (Copy)").GetBelow<engine::Text>()->text == "Invalid code");
    const int gold = Have(Item::gold);
    // One letter short, another case, one letter too many, and spaces around: together they may
    // bring the 2000 gold only once.
    for (const char* code : {"@giftwav", "@Giftwave", "@giftwavy", " @giftwave "}) redeem(code);
    CHECK(Have(Item::gold) == gold + 2000);
    // Otherwise the next lookup of a prompt could find an earlier notice.
    Run(5);  // the notices go
    redeem("@giftwave");
    CHECK(Have(Item::gold) == gold + 2000);
    CHECK(Named("prompt (Copy)").GetBelow<engine::Text>()->text == LG::St("L_libaoisgeted"));

    // A reference, so the checks below see each change of the team without fetching it again.
    const std::vector<int>& team = TeamDataManager::me->dic_TeamDataOtherMode["season"];
    // Role 3 was never won and is dropped, while 5 and 0 keep their order.
    redeem("team=5|3|0");
    CHECK(team == std::vector{5, 0});
    for (const char* idle : {"team", "team=", "team=99"}) redeem(idle);
    CHECK(team == std::vector{5, 0});

    Named("code").Get<UI_GMGiftPackage>()->SuccessPop();
    CHECK(UI_PopCom::me->b_iAmOpen);
}

TEST_CASE_FIXTURE(SocialWorld, "a board, a code and the comments can be asked for again after a lost connection")
{
    ExpectTrouble("offline");
    Open();
    const int gold = Have(Item::gold);
    UI_TeamEdit::me->selectChKey = 0;
    BackendManager::me->b_rankNeedUpData = true;  // as after a battle
    // The same three requests first fail and then succeed. The mark for a new ranking must survive
    // the failure, or the second press would not fetch the board, and the gold may change only in
    // the second round. Waiting signs have to vanish in both.
    for (const bool b_lost : {true, false}) {
        BackendClient::FailNext(b_lost ? 100 : 0, "offline");
        Named("code").Get<InputField>()->SetText("@giftwave");
        for (const char* button : {"btn_rank", "btn_redeem", "btn_comments"}) Press(button);
        Settle();
        CHECK_FALSE(UIManager::openWait);
        for (const char* spinner : {"rank/im_load", "comments/im_load"}) CHECK_FALSE(IsShown(spinner));
        CHECK(BackendManager::me->b_rankNeedUpData == b_lost);
        CHECK((Have(Item::gold) == gold) == b_lost);
    }
}

TEST_CASE_FIXTURE(SocialWorld, "players who know a role write about it, and others vote once")
{
    Open();
    const auto write = [](const char* text) {
        Named("input_content").Get<InputField>()->SetText(text);
        Press("btn_Go");
        Settle();
    };
    const auto open = [] {
        UI_TeamEdit::me->selectChKey = 0;
        Press("btn_comments");
        Settle();
    };
    open();
    // Refused while the cover over the input is active. Once that is gone, "Four" is still too
    // short, so only the third text reaches the other player.
    write("Too early to tell");
    Named("im_FreezInput").SetActive(false);
    write("Four");
    write("Holds well");
    Press("comments/btn_close");

    LogOut();
    LogIn("other");
    Open();
    open();
    REQUIRE(Rows("comments/grid") == 1);
    CHECK(Shown("comments/tx_content") == "Holds well");
    // The first vote counts and the second is ignored, even though it goes the other way.
    for (const char* vote : {"btn_up", "btn_down"}) Press(vote);
    CHECK(Shown("comments/tx_up") == "1");
    CHECK(Shown("comments/tx_down") == "0");
    Press("comments/btn_close");
    Named("input_content").Get<InputField>()->SetText("Holds");  // begun, and left for another role
    UI_TeamEdit::me->selectChKey = 1;
    Press("btn_comments");
    CHECK(Named("input_content").Get<InputField>()->GetText() == "");
    CHECK(Rows("comments/grid") == 0);
    CHECK(IsShown("comments/im_No"));
    open();
    CHECK_FALSE(IsShown("comments/im_No"));
    CHECK(Shown("comments/tx_up") == "1");
    // A fresh login must not give the same account another vote; a third account then raises the
    // count to 2.
    LogOut();
    LogIn("other");
    Open();
    open();
    Press("btn_up");
    CHECK(Shown("comments/tx_up") == "1");

    LogOut();
    LogIn("third");
    Open();
    open();
    Press("btn_up");
    CHECK(Shown("comments/tx_up") == "2");
}

TEST_CASE_FIXTURE(CannedWorld, "votes leave when the game ends with the board open, and only once")
{
    // Wide letters without a space, the hardest text to fit into the row's height.
    const std::string longest(200, 'w');
    const Json comment = {{"content", longest}, {"up", 0}, {"down", 0}, {"thisTalent", {"5|0|3"}}};
    server->next["GetScoreData"] = {{"0", {{"writer", comment}}}};
    server->next["SaveScoreFeedBack"] = true;
    Enter();
    UI_TeamEdit::me->selectChKey = 0;
    Press("btn_comments");
    Settle();
    CHECK(Shown("comments/grid/tx_point") == "3");  // the level of the writer's talent
    const Object& content = Named("comments/grid/tx_content");
    CHECK(content.Get<engine::Text>()->PreferredHeight() <= content.Size().y);
    Press("comments/grid/btn_down");
    // Stands for the end of the game: the vote is sent although the board was never closed. It
    // names the role, the writer and the vote.
    BackendManager::me->SendWhatWaits();
    Settle();
    CHECK(server->latest["SaveScoreFeedBack"]["rc_Arr"] == "['0|writer|1']");

    // Forgetting the recorded requests makes a second sending on closing visible.
    server->latest.clear();
    Press("comments/btn_close");
    Settle();
    CHECK_FALSE(server->latest.contains("SaveScoreFeedBack"));
}

TEST_CASE_FIXTURE(CannedWorld, "a mail whose claim is not answered keeps its gifts")
{
    Enter();
    Settle();
    Press("btn_mail");
    Named("titleGrid").Child(0)->Get<Button>()->Press();
    // The first claim gets a null answer, so the button has to stay for another try. The second is
    // answered and the button goes.
    server->next["MailItemTake"] = nullptr;
    for (bool b_stillThere : {true, false}) {
        Press("btn_take");
        Settle();
        CHECK(Named("btn_take").IsActive() == b_stillThere);
    }
}
