/*
 * Drives the book, the technology track, the summons and the talent texts of the lobby, and checks
 * both what is shown and what the player's data holds afterwards. Each case gets a fresh
 * GrowthWorld that has entered the lobby and settled. It then writes stock, levels or roles
 * straight into the SaveManager, presses objects found by name, lets frames or seconds go by and
 * reads the result. Cases about things that must last go through NextLogin and look at the data
 * again. The waits belong to the checks: several of them hold only before or only after an
 * animation or an answer.
 */
#include "engine/audio/AudioSource.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollList.h"
#include "progression/book/UI_HandBook.h"
#include "progression/book/UI_HandBookHead.h"
#include "progression/roles/UI_ChBag.h"
#include "progression/summon/NormalModeGaChaChoice.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/summon/NormalModeGaChaShowCard.h"
#include "progression/summon/UI_NewRoleBox.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/technology/UI_Technology.h"
#include "progression/technology/UI_TechnologyChild.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_PopCom.h"

using namespace engine;
using namespace MyGame;

struct GrowthWorld : LobbyWorld {
    GrowthWorld()
    {
        Enter();
        Settle();
    }
    // Reads SaveManager::me on each call instead of keeping a reference, so it also fits after
    // NextLogin.
    static SaveManager& Player() { return *SaveManager::me; }
    // Gives a reference, so that cases can set a stock as well as read it.
    static int& Stock(int item) { return Player().dic_HaveItems[item]; }
    static bool IsShown(const std::string& path) { return Named(path).IsActive(); }
    void NextLogin()
    {
        // What is still under way has to end before the new login, or the case would compare with
        // a half-saved state.
        Settle();
        LogInAnew();
        Enter();
        Settle();
    }

    // The entry of a role in the book, freshly opened; or that of a talent.
    static UI_HandBookHead& Entry(int line, const char* page = "grid_role")
    {
        UI_HandBook::me->BtnOpenSet();
        Frames(15);
        for (const Ref<UI_HandBookHead>& head : UI_HandBook::me->object->Find(page)->GetAllBelow<UI_HandBookHead>(true))
            if (head->_line == line) return *head;
        // FAIL leaves the case by an exception, so the return behind it is not reached.
        FAIL("no entry");
        return *Ref<UI_HandBookHead>();
    }
    static bool Offers(const UI_HandBookHead& entry) { return entry.object->Find("canAwake")->IsActive(); }
    static void Awaken(const UI_HandBookHead& entry) { entry.object->Find("canAwake")->Get<Button>()->Press(); }
};

// ==== the book

TEST_CASE_FIXTURE(GrowthWorld, "the book offers the lowest tier that is reached, and says what the next one needs")
{
    constexpr int closed = Rules::closed, reached = Rules::reached, awakened = Rules::awakened;
    struct {
        Rules::BookTiers tiers;
        int offered;  // -1: none
        const char* needs;
    } cases[] = {
        {{reached, closed, closed, closed}, 0, ""},
        {{awakened, closed, closed, closed}, -1, "Breakthrough <br>Lv 30"},
        {{awakened, awakened, closed, closed}, -1, "Breakthrough <br>Lv 50"},
        {{awakened, awakened, closed, reached}, 2, ""},  // comes with the last one
        {{awakened, closed, closed, awakened}, 1, ""},
        {{awakened, awakened, awakened, awakened}, -1, ""},
    };
    // A later tier that is reached or awakened opens the earlier ones as well: {awakened,
    // awakened, closed, reached} offers tier 2, and {awakened, closed, closed, awakened} offers
    // tier 1. If nothing but closed tiers follows, none is offered and the text names the level
    // for the next one. With all four awakened there is neither an offer nor a text.
    for (const auto& c : cases) {
        CAPTURE(c.offered);
        CAPTURE(c.needs);
        Player().dicHandBook_Type_Line_QIDOrStatus["role"][0] = c.tiers;
        CHECK(UI_HandBookHead::TierToAwaken(c.tiers) == c.offered);
        UI_HandBookHead& entry = Entry(0);
        // All cases use the entry of role 0, so it has to be drawn again over what the case before
        // has left.
        entry.ResetMe();
        CHECK(Offers(entry) == (c.offered >= 0));
        const Ref<Object> progress = entry.object->Find("tx_progress");
        // A hidden text counts as empty, whatever words it still holds.
        CHECK((progress->IsActive() ? progress->Get<engine::Text>()->text : "") == c.needs);
    }

    // The order goes up and then down, so that the third star, lit for 3, must go out again for 2.
    for (const int stars : {1, 3, 2}) {  // are what a talent needs
        Rules::BookTiers tiers{};
        std::fill_n(tiers.begin(), stars, int(awakened));
        Player().dicHandBook_Type_Line_QIDOrStatus["talent"][0] = tiers;
        UI_HandBookHead& entry = Entry(0, "grid_talent");
        entry.ResetMe();
        const auto& marks = entry.object->Find("stars")->Children();
        CHECK(std::ranges::count_if(marks, &Object::IsActiveSelf) == stars);
    }
}

TEST_CASE_FIXTURE(GrowthWorld, "awakened marks strengthen all roles, for good")
{
    CHECK(IsShown("redPoint_book"));
    // Each mark is worth 1%: three make the 0.03 below, and the six of this case make 0.06 after
    // the next login. Role 2, added later, is not awakened and adds nothing.
    for (int chKey : {0, 1, 20}) Awaken(Entry(chKey));
    CHECK(Shown("tx_atts") == "Damage <size=55><#f6c620>+3%");
    CHECK(Player().dic_handBookAtt_Float["damage"] == doctest::Approx(0.03));

    // Closing the book must leave this level alone, although the roles' strength has changed.
    Player().dic_ChKey_BattleLevel[0] = 4;  // of a battle that waits behind the lobby
    UI_HandBook::me->BtnCloseSet();
    CHECK(Player().Get_ChKey_InBattleLevel(0) == 4);
    CHECK(IsShown("redPoint_book"));  // more marks wait

    for (int chKey : {5, 14, 16}) Awaken(Entry(chKey));
    CHECK_FALSE(IsShown("redPoint_book"));
    // A new role brings a new mark to awaken, so the red point returns after it had gone out.
    Player().AddRole(2);
    CHECK(IsShown("redPoint_book"));
    UI_HandBook::me->BtnCloseSet();

    NextLogin();
    CHECK(Player().dic_handBookAtt_Float["damage"] == doctest::Approx(0.06));
    CHECK(Player().dic_handBookAtt_Float["skillDamage"] == 0);
}

TEST_CASE_FIXTURE(GrowthWorld, "monsters open once the player has met them")
{
    CHECK_FALSE(UI_HandBook::B_HaveMet(3));
    UI_HandBook::me->ActiveOne("monster", 3, 0);
    CHECK(UI_HandBook::B_HaveMet(3));
    CHECK_FALSE(UI_HandBook::B_HaveMet(4));
    // What was met is kept for each backendID, so another account sees nothing of it. The id is
    // static: it must be put back for the checks below and for later cases.
    const std::string own = std::exchange(BackendManager::backendID, "ANOTHERONE");  // on the same device
    CHECK_FALSE(UI_HandBook::B_HaveMet(3));
    BackendManager::backendID = own;
    // Monster 4 was never activated by itself; this entry among the player's levels is enough to
    // count as a meeting.
    Player().dic_levelOpen["1|40050"] = 31;
    CHECK(UI_HandBook::B_HaveMet(4));
}

TEST_CASE_FIXTURE(GrowthWorld, "a tap on an entry of the book tells more about it")
{
    Player().AddTalent(9);
    UI_HandBook::me->ActiveOne("monster", 1, 0);
    UI_HandBook::me->BtnOpenSet();
    for (const auto& [page, opens] :
         {std::pair{"role", "tx_roleName"}, {"talent", "talentLook"}, {"monster", "MP_EnemyInfo (Copy)"}}) {
        UI_HandBook::me->BtnPageSet(page);
        Named(std::string("handBook/grid_") + page + "/picture").Get<Button>()->Press();
        Frames(5);
        CHECK(UIManager::uiManager->IsOpen(Named(opens)));
    }
    CHECK(Shown("talentLook/tx_title") == "Might II");
    const std::string atFirstLevel = Shown("talentLook/tx_des");
    Press("talentLook/btn_rightLevel");
    CHECK(Shown("talentLook/tx_des") != atFirstLevel);
}

// ==== technology

TEST_CASE_FIXTURE(GrowthWorld, "an activated node is paid for, lights up and is there after the next login")
{
    LobbyManager::me->CallTechSet();
    Frames(3);
    const int gold = Stock(Item::gold);
    // Tells whether activation was offered, not whether it worked: with a single breakthrough
    // stone node_2 gives true below, yet stays unlit. The description is closed each time, so that
    // the next call can't find the button of the node before.
    const auto activate = [](const std::string& node) {
        Named(node + "/ball").Get<Button>()->Press();
        const bool b_offered = IsShown("tooltip/btn_go");
        if (b_offered) Press("tooltip/btn_go");
        UIManager::uiManager->CloseDescription();
        return b_offered;
    };
    CHECK_FALSE(activate("node_1"));  // not yet

    const Object& lowest = Named("node_0/ball");
    lowest.Get<Button>()->Press();
    Frames(2);
    // The two centres must lie further apart than half the ball's height plus half a finger.
    const float below = CentreOnScreen(lowest).y - CentreOnScreen(Named("tooltip/btn_go")).y;
    CHECK(below > (lowest.Size().y + fingerSize) / 2);  // it would be deaf to the finger that is still there
    CHECK(activate("node_0"));
    CHECK(activate("node_1"));
    // A node that is active is not offered again, so it can't be paid for twice; the sum below is
    // 500 + 800 for two nodes.
    CHECK_FALSE(activate("node_1"));
    CHECK(IsShown("node_1/im_light"));
    CHECK(IsShown("node_2/im_next"));
    CHECK(Stock(Item::gold) == gold - 500 - 800);

    Stock(Item::breakthroughStone) = 1;
    CHECK(activate("node_2"));
    CHECK_FALSE(IsShown("node_2/im_light"));

    UI_Technology::me->BtnCloseSet();
    NextLogin();
    // The key is the row and the value the last active node in it: nodes 0 and 1 of row 0 give {0,
    // 1}. The refused node_2 has left no trace.
    CHECK(Player().dic_TechnologyActiveLine_child == std::map<int, int>{{0, 1}});
    CHECK(Player().GetTechFloat(TechAtt::attack) == 1);
    CHECK(Stock(Item::gold) == gold - 500 - 800);

    Player()._lordLevel = 1;
    Stock(Item::breakthroughStone) = 2;
    LobbyManager::me->CallTechSet();
    Frames(3);
    CHECK(activate("node_2"));
    CHECK_FALSE(UI_Technology::me->Row(1)->B_Lock(0));  // the third node opens the next row
}

TEST_CASE_FIXTURE(GrowthWorld,
                  "the track opens at the row that the player has reached, and shows the rows of a new level at once")
{
    Player().dic_TechnologyActiveLine_child = {{24, 2}};
    Player()._lordLevel = 24;
    LobbyManager::me->CallTechSet();
    UI_Technology& track = *UI_Technology::me;
    // Rows near the player's own are made first: down to 19 at once, which is 24 - 5, and down to
    // 9 after a while, which is 24 - 15. Rows further up the list wait until they are scrolled to.
    CHECK(track.Row(19));
    CHECK_FALSE(track.Row(18));
    Run(1.5f);
    CHECK(track.Row(9));
    CHECK_FALSE(track.Row(8));
    // The epsilon of doctest is relative, with a scale of 1 added: for an expected 0, a value of
    // 0.5 lets x differ by just under 1. The default would ask for far more than a scrolled list
    // can keep.
    CHECK(track.Row(24)->object->ToWorld({650, 0, 0}).x == doctest::Approx(0).epsilon(0.5));
    CHECK(track.Row(24)->B_Active(2));
    CHECK(track.Row(25)->B_Lock(0));  // the next one, but not at this level

    const int gold = Stock(Item::gold);
    track.selectTech->ActiveMe();  // no node is chosen yet
    CHECK(Stock(Item::gold) == gold);
    track.BtnCloseSet();
    Player()._lordLevel = 25;
    LobbyManager::me->CallTechSet();
    // No frame passes after the call, so the row must be open by the time it returns, not after a
    // redraw.
    CHECK_FALSE(track.Row(25)->B_Lock(0));
}

TEST_CASE_FIXTURE(GrowthWorld, "rows of the track are made as the player scrolls to them")
{
    LobbyManager::me->CallTechSet();
    Run(2);
    const auto rows = [] { return UI_Technology::me->object->GetAllBelow<UI_TechnologyChild>(); };
    const auto seen = [&] {
        return std::ranges::count_if(rows(), [](const auto& row) { return IsOnScreen(*row->object); });
    };
    const size_t atFirst = rows().size();
    UI_Technology::me->object->GetBelow<ScrollList>()->SetPosition(1);
    Run(1);
    // More rows alone would not do: they could lie off the screen while the player looks at an
    // empty track.
    CHECK(rows().size() > atFirst);
    CHECK(seen() > 1);
}

// ==== summons

TEST_CASE_FIXTURE(GrowthWorld, "a swipe turns one page of the summon, and only sideways")
{
    NormalModeGaChaChoice& choice = *NormalModeGaChaRole::me->normalModeGaChaChoice;
    Press("btn_goSummon");
    Run(0.5f);
    // The steps are offsets from where the finger came down, not from each other, and the finger
    // leaves at the last one, so the way must not be empty. Gives the page that is selected
    // afterwards.
    const auto swipe = [&](std::vector<Vec2> way, Vec2 from = {0, 270}) {
        Input::Feed(0, TouchPhase::began, from);
        Frames(2);
        for (Vec2 step : way) {
            Input::Feed(0, TouchPhase::moved, from + step);
            Run(0.3f);
        }
        Input::Feed(0, TouchPhase::ended, from + way.back());
        Run(0.3f);
        return choice._selectPos;
    };
    // The first way is too short, the second goes more down than sideways. The third wanders back
    // and then 300 to the left, and still turns a single page.
    CHECK(swipe({{-20, 0}}) == 0);
    CHECK(swipe({{-112, -206}}) == 0);
    CHECK(swipe({{-60, 0}, {0, 0}, {-300, 0}}) == 1);
    CHECK(IsShown("btn_buy1_one"));
    CHECK_FALSE(IsShown("btn_buy0"));
    UIManager::uiManager->CallLongDesPop(0);
    CHECK(swipe({{-60, 0}}) == 1);  // the finger is on the help
    UIManager::uiManager->SetClosePannel(Named("popLong"));
    Run(1);
    CHECK(swipe({{-60, 0}}, CentreOnScreen(Named("btn_buy1_one"))) == 1);  // a thumb slips, and pays all the same
    CHECK(UIManager::uiManager->IsOpen(Named("summonReveal")));
    CHECK(swipe({{-60, 0}}) == 1);  // not while the card is turned over

    UIManager::uiManager->SetAllPannelClose();
    CHECK_FALSE(choice.b_iAmOpen);
    Press("btn_goSummon");
    Run(0.5f);
    choice.SetLastNewRole(11);  // its packs come next
    Press("summonChoice/btn_retrun");
    CHECK(choice.b_iAmOpen);  // until its animation has ended
    Run(0.3f);
    CHECK_FALSE(choice.b_iAmOpen);
    CHECK(IsShown("gridRolePack"));
    CHECK_FALSE(World::Find("musci_lobby")->Get<AudioSource>()->b_mute);
}

TEST_CASE_FIXTURE(GrowthWorld, "the summon tells how long its featured roles stay, and keeps them until the next login")
{
    // Six hours before midnight are left at 18:00 on the 13th. Five hours after midnight the time
    // is over, and is told as 0min, not as a negative one.
    const std::pair<const char*, const char*> times[] = {{"2030/01/13 18:00:00", "0d 6h "},
                                                         {"2030/01/14 05:00:00", "0min"}};
    for (const auto& [now, left] : times) {
        SetTime(now);
        Press("btn_goSummon");
        CHECK(Shown("summonChoice/page_1/tx_time") == left);
        UIManager::uiManager->SetAllPannelClose();
    }

    const std::string featured = NormalModeGaChaRole::upPoolRoleA_LG;
    // Would give other roles if the pool were chosen again on opening; the name must stay the one
    // noted before.
    Player().hasSpecialHoliday.GachaUpPool = {{"2029/12/31 00:00:00", {0, 1}}};  // over before this login
    Press("btn_goSummon");
    CHECK(NormalModeGaChaRole::upPoolRoleA_LG == featured);
}

TEST_CASE_FIXTURE(GrowthWorld, "a gift's role is introduced, and says what became of a copy")
{
    for (const char* mark : {"A new role!", "Once more! Chips +3", "Once more! Gold +10000"}) {
        UI_ChBag::Action_CreatRoleAndShow(11);
        CHECK(Shown("newRole/im_newMark") == mark);
        // The first round adds the role and gives no chips, so nothing more is done. The second
        // gives chips, and then the role is raised to 50, so that the third copy turns into gold.
        if (Player().Get_ChKey_StarChips(11) == 0) continue;
        Player().Set_ChKey_Level(11, 50);
        Player().Set_ChKey_TuPoLevel(11, 50);
    }
}

TEST_CASE_FIXTURE(GrowthWorld, "cards open one after another; a skip introduces each new role in the grid")
{
    NormalModeGaChaRole& hall = *NormalModeGaChaRole::me;
    NormalModeGaChaShowCard& reveal = *hall.normalModeGaChaShowCard;
    // Role 2 is fully grown, so its copy, the third card, gives gold and shows "Max" for the
    // chips.
    Player().dic_ChKey_Level[2] = Player().dic_ChKey_TuPoLevel[2] = 50;
    reveal.Show_Idle(true);
    // The second value marks a role as new. Two cards have it, and so two introductions follow the
    // skip.
    hall.list_gachaChKeys = {{1, false}, {11, true}, {2, false}, {4, true}};
    reveal.Show_Card_More();
    Run(0.25f);
    CHECK(IsShown("Card/tx_getCount"));
    // Without this button the press below has no target, so the case ends here instead of going
    // on.
    REQUIRE(IsShown("summonReveal/Btn_Select"));
    Press("summonReveal/Btn_Select");
    Run(2.4f);  // half a second between the cards, one for a high grade, one until the box
    CHECK(Shown("summonReveal/tx_cardCount") == "2");
    CHECK(IsShown("ef_Q4_showOver"));
    // The waits add up to 2.5 seconds: after 2.4 the box must still be closed, after 0.3 more it
    // must be open.
    CHECK_FALSE(reveal.newRoleBox->b_iAmOpen);
    Run(0.3f);
    CHECK(reveal.newRoleBox->b_iAmOpen);
    Press("newRole/BG");

    Press("summonReveal/btn_skip");
    for (const char* name : {"Captain", "Flame"}) {
        Run(1);
        CHECK(reveal.newRoleBox->b_iAmOpen);
        CHECK(Shown("newRole/tx_name") == name);
        Press("newRole/BG");
    }
    Run(0.2f);
    CHECK(IsShown("btn_moreOverBack"));
    CHECK(Shown("summoned_2/tx_gold") == "2000");
    CHECK(Shown("summoned_2/tx_chips") == "Max");

    // The next ten begin with their first card again.
    reveal.Show_Idle(true);
    hall.list_gachaChKeys = {{1, false}, {2, false}};
    reveal.Show_Card_More();
    Run(0.25f);
    CHECK_FALSE(IsShown("btn_moreOverBack"));
    Press("summonReveal/btn_skip");
    Run(3);
    CHECK(IsShown("btn_moreOverBack"));

    // With no cards there is nothing to turn over, so the way back must be there at once, without
    // any wait, or the player would be stuck.
    reveal.Show_Idle(true);
    hall.list_gachaChKeys.clear();
    reveal.Show_Card_More();
    CHECK(IsShown("btn_moreOverBack"));
    Press("btn_moreOverBack");
    CHECK_FALSE(IsOpen(reveal));
}

TEST_CASE_FIXTURE(GrowthWorld, "a summon that the backend refuses ends in a new login")
{
    NormalModeGaChaRole& hall = *NormalModeGaChaRole::me;
    ExpectTrouble("_selectType = 7");
    ExpectTrouble("no roles in the answer");
    hall.normalModeGaChaChoice->BuyGacha(7);  // is no kind
    CHECK_FALSE(IsOpen(*hall.normalModeGaChaShowCard));
    // Unlike the unknown kind above, this one opens the reveal before the answer is there. The
    // empty answer then has to close it again and bring up the popup.
    hall.Cloud_GachaRole(-1);
    CHECK(IsOpen(*hall.normalModeGaChaShowCard));
    Settle();
    CHECK_FALSE(IsOpen(*hall.normalModeGaChaShowCard));
    CHECK(UIManager::uiManager->IsOpen(*UI_PopCom::me->object));
}

TEST_CASE_FIXTURE(GrowthWorld, "a summon costs tickets or diamonds, or nothing happens")
{
    NormalModeGaChaChoice& choice = *NormalModeGaChaRole::me->normalModeGaChaChoice;
    struct {
        int kind, tickets, diamonds;
        // Kind 1 takes one ticket and kind 2 ten; kind 3 takes 150 diamonds and kind 4 takes 1400
        // for ten summons. One ticket or diamond too few changes nothing, and kind 4 leaves the 50
        // tickets alone.
        int ticketsLeft, diamondsLeft, summons;
    } cases[] = {
        {1, 1, 0, /**/ 0, 0, 1},     {2, 9, 0, /**/ 9, 0, 0},   {2, 10, 0, /**/ 0, 0, 10},
        {3, 0, 149, /**/ 0, 149, 0}, {3, 0, 150, /**/ 0, 0, 1}, {4, 50, 1400, /**/ 50, 50, 10},
    };
    for (const auto& c : cases) {
        CAPTURE(c.kind);
        CAPTURE(c.tickets);
        Stock(Item::roleTicket) = c.tickets;
        Stock(Item::diamonds) = c.diamonds;
        const int before = Player().list_GachaPointDetail[2];
        choice.BtnOpenSet();
        choice.BtnMovePageTo(c.kind <= 2 ? 0 : 2);  // tickets also count for the second page
        choice.BuyGacha(c.kind);
        Settle();
        CHECK(Stock(Item::roleTicket) == c.ticketsLeft);
        CHECK(Stock(Item::diamonds) == c.diamondsLeft);
        CHECK(Player().list_GachaPointDetail[2] == before + c.summons);
        NormalModeGaChaRole::me->normalModeGaChaShowCard->CloseMe();
    }
    // Kinds 1 and 2 made 1 + 10 summons, kinds 3 and 4 as many, and the last number is the sum of
    // both. Of these 22, the first level took 10, which leaves 12 of 20.
    CHECK(Player().list_GachaPointDetail == std::vector{11, 11, 22});
    CHECK(Shown("tx_pjLevel") == "Level 2");
    CHECK(Shown("slider_text_pjLevel") == "12/20");

    // A copy, since a reference would follow the login and compare the list with itself.
    const std::vector<int> roles = Player().haveChList;
    NextLogin();
    CHECK(Player().haveChList == roles);
    CHECK(Player().list_GachaPointDetail == std::vector{11, 11, 22});
}

TEST_CASE_FIXTURE(GrowthWorld, "every fifth summon in a row waits a little")
{
    NormalModeGaChaRole& hall = *NormalModeGaChaRole::me;
    hall.normalModeGaChaChoice->BtnOpenSet();
    // Hands out one ticket and counts what half a second brings, so 0 means that the summon is
    // waiting, not that it was refused.
    const auto summons = [&] {
        const int before = Player().list_GachaPointDetail[2];
        Stock(Item::roleTicket) = 1;
        hall.normalModeGaChaChoice->BuyGacha(1);
        Run(0.5);
        return Player().list_GachaPointDetail[2] - before;
    };
    for (int i = 0; i < 4; ++i) CHECK(summons() == 1);
    CHECK(summons() == 0);
    Run(1);
    CHECK(UIManager::openWait);
    Run(3);
    CHECK_FALSE(UIManager::openWait);
    // The fifth one was only late: it has been made by now, without another press.
    CHECK(Player().list_GachaPointDetail[2] == 5);

    hall.normalModeGaChaChoice->BtnCloseSet(true);
    Run(14);
    for (int i = 0; i < 4; ++i) CHECK(summons() == 1);
}

// ==== talents in words

TEST_CASE_FIXTURE(GrowthWorld, "the main effect of a talent is grey where it does nothing")
{
    const int suited = 0, unsuited = 1;  // talent 0 is recommended for the first of these roles
    // -1 stands for an empty slot. Worn by nobody, the effect is grey; worn by the unsuited role,
    // it is called inactive as well. The unsuited role takes the talent off before the suited one
    // puts it on, so that only a suited wearer is left to bring the colour.
    const auto des = [](int level, int star) {
        return UI_TalentHome::GetTalentDes(Player().dataTalent[0], 0, level, star);
    };
    const std::string title = "Vigor<br><#B5D1FF><size=85%>+1% Hit points <br>";
    CHECK(des(1, 1) == title + "<#8A9D96>[Effect] Hit points +6%");

    Player().dic_ChKey_TalentIDs[unsuited] = {-1, 0, -1};
    CHECK(des(1, 1) == title + "<#8A9D96>[Inactive] Hit points +6%");
    Player().dic_ChKey_TalentIDs[unsuited] = {-1, -1, -1};
    Player().dic_ChKey_TalentIDs[suited] = {0, -1, -1};
    CHECK(des(10, 3) == "Vigor<br><#B5D1FF><size=85%>+3.9% Hit points <br>[Effect] Hit points <#FFEC4A>+18%<#B5D1FF>");
}

TEST_CASE_FIXTURE(GrowthWorld, "the talent home marks the present step and tells the next level")
{
    // At level 7 the second of the five steps, 9%, is the green one.
    UI_TalentHome::me->_selectLevel = 7;
    CHECK(UI_TalentHome::me->GetTalentDes_Compared(0, 1) ==
          " Hit points + <color=#929292>6%/</color><color=#3ad25d>9%</color><color=#929292>/</color>"
          "<color=#929292>12%/</color><color=#929292>15%/</color><color=#929292>18%</color> ");
    // The expected hit points follow star + (level - 1) / 10: star 1 gives 1 + 1.8 = 2.8 at level
    // 19 and 2.9 at level 20, star 5 gives 5 + 1.8 = 6.8. At level 20 no next value is told.
    CHECK(UI_TalentHome::GetTalentDes_Compared_ATT3(0, 1, 19) ==
          " Hit points +<color=#FFFFFF>2.8% </color><color=#3ad25d>→ 2.9%</color>");
    CHECK(UI_TalentHome::GetTalentDes_Compared_ATT3(0, 1, 20) == " Hit points +<color=#FFFFFF>2.9%</color>");
    CHECK(UI_TalentHome::GetTargetStarTalentDes(0, 5, 19) ==
          " Hit points +<color=#FFFFFF>6.8% <br><br>[Effect] Hit points + <color=#FFFFFF>27% </color><color=#3ad25d>→ "
          "27%</color> ");
}
