#include "progression/book/UI_HandBook.h"
#include "progression/book/UI_HandBookHead.h"
#include "progression/summon/NormalModeGaChaChoice.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/summon/NormalModeGaChaShowCard.h"
#include "progression/talents/TalentTexts.h"
#include "progression/technology/UI_Technology.h"
#include "progression/technology/UI_TechnologyChild.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby_world.h"

using namespace engine;
using namespace MyGame;

struct GrowthWorld : LobbyWorld {
    GrowthWorld()
    {
        Enter();
        Settle();
    }
    static SaveManager& Player() { return *SaveManager::me; }
    static int& Stock(int item) { return Player().dic_HaveItems[item]; }
    static bool IsShown(const std::string& path) { return Named(path).IsActive(); }
    void NextLogin()
    {
        Settle();
        LogInAnew();
        Enter();
        Settle();
    }

    // The entry of a role in the book, freshly opened.
    static UI_HandBookHead& Entry(int chKey)
    {
        UI_HandBook::me->BtnOpenSet();
        for (const Ref<UI_HandBookHead>& head : Named("grid_role").GetAllBelow<UI_HandBookHead>())
            if (head->_line == chKey) return *head;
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
        {{awakened, closed, closed, closed}, -1, "Breakthrough 30"},
        {{awakened, awakened, closed, closed}, -1, "Breakthrough 50"},
        {{awakened, awakened, closed, reached}, 2, ""},  // comes with the last one
        {{awakened, closed, closed, awakened}, 1, ""},
        {{awakened, awakened, awakened, awakened}, -1, ""},
    };
    for (const auto& c : cases) {
        CAPTURE(c.offered);
        CAPTURE(c.needs);
        Player().dicHandBook_Type_Line_QIDOrStatus["role"][0] = c.tiers;
        CHECK(UI_HandBookHead::TierToAwaken(c.tiers) == c.offered);
        UI_HandBookHead& entry = Entry(0);
        entry.ResetMe();
        CHECK(Offers(entry) == (c.offered >= 0));
        const Ref<Object> progress = entry.object->Find("tx_progress");
        CHECK((progress->IsActive() ? progress->Get<engine::Text>()->text : "") == c.needs);
    }
}

TEST_CASE_FIXTURE(GrowthWorld, "awakened marks strengthen all roles, for good")
{
    CHECK(IsShown("redPoint_book"));
    for (int chKey : {0, 1, 2}) Awaken(Entry(chKey));
    CHECK(Shown("tx_atts") == "Damage <size=55><#f6c620>+3%");
    CHECK(Player().dic_handBookAtt_Float["damage"] == doctest::Approx(0.03));

    Player().dic_ChKey_BattleLevel[0] = 4;  // of a battle that waits behind the lobby
    UI_HandBook::me->BtnCloseSet();
    CHECK(Player().Get_ChKey_InBattleLevel(0) == 4);

    for (int chKey : {5, 14, 16}) Awaken(Entry(chKey));
    CHECK_FALSE(IsShown("redPoint_book"));
    Player().AddRole(20);
    CHECK(IsShown("redPoint_book"));
    UI_HandBook::me->BtnCloseSet();

    NextLogin();
    CHECK(Player().dic_handBookAtt_Float["damage"] == doctest::Approx(0.06));
    CHECK(Player().dic_handBookAtt_Float["skillDamage"] == 0);
}

TEST_CASE_FIXTURE(GrowthWorld, "monsters open once the player has met them")
{
    CHECK_FALSE(UI_HandBook::B_HaveMet(3));
    UI_HandBook::me->ActiveOne("monster", 3);
    CHECK(UI_HandBook::B_HaveMet(3));
    CHECK_FALSE(UI_HandBook::B_HaveMet(4));
    Player().dic_levelOpen["1|40050"] = 31;
    CHECK(UI_HandBook::B_HaveMet(4));
}

// ==== technology

TEST_CASE_FIXTURE(GrowthWorld, "one node after another, as far as the player's level and stock go")
{
    struct {
        std::map<int, int> reached;
        int lordLevel, gold, stones;
        bool b_canGoOn;
    } cases[] = {
        {{}, 0, 500, 0, true},         {{}, 0, 499, 0, false},       {{{0, 1}}, 0, 0, 2, true},
        {{{0, 2}}, 0, 9999, 9, false}, {{{0, 2}}, 1, 9999, 0, true}, {{{29, 2}}, 29, 99999, 99, false},
    };
    for (const auto& c : cases) {
        CAPTURE(c.lordLevel);
        CAPTURE(c.gold);
        Player().dic_TechnologyActiveLine_child = c.reached;
        Player()._lordLevel = c.lordLevel;
        Stock(Item::gold) = c.gold;
        Stock(Item::breakthroughStone) = c.stones;
        CHECK(UI_TechnologyChild::B_CanGoOn() == c.b_canGoOn);
    }
}

TEST_CASE_FIXTURE(GrowthWorld, "an activated node is paid for, lights up and counts in the next battle")
{
    LobbyManager::me->CallTechSet();
    Frames(3);
    const int gold = Stock(Item::gold);
    const auto activate = [](const std::string& node) {
        Named(node + "/ball").Get<Button>()->Press();
        const bool b_offered = IsShown("tooltip/btn_go");
        if (b_offered) Press("tooltip/btn_go");
        UIManager::uiManager->CloseDescription();
        return b_offered;
    };
    CHECK_FALSE(activate("node_1"));  // not yet
    CHECK(activate("node_0"));
    CHECK(activate("node_1"));
    CHECK_FALSE(activate("node_1"));
    CHECK(IsShown("node_1/im_light"));
    CHECK(IsShown("node_2/im_next"));
    CHECK(Stock(Item::gold) == gold - 500 - 800);

    Stock(Item::breakthroughStone) = 1;
    CHECK(activate("node_2"));
    CHECK_FALSE(IsShown("node_2/im_light"));

    UI_Technology::me->BtnCloseSet();
    NextLogin();
    CHECK(Player().dic_TechnologyActiveLine_child == std::map<int, int>{{0, 1}});
    CHECK(Player().GetTechFloat(TechAtt::attack) == 1);
    CHECK(Stock(Item::gold) == gold - 500 - 800);
}

// ==== summons

TEST_CASE_FIXTURE(GrowthWorld, "a summon costs tickets or diamonds, or nothing happens")
{
    NormalModeGaChaChoice& choice = *NormalModeGaChaRole::me->normalModeGaChaChoice;
    struct {
        int kind, tickets, diamonds;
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
        choice.BuyGacha(c.kind);
        Settle();
        CHECK(Stock(Item::roleTicket) == c.ticketsLeft);
        CHECK(Stock(Item::diamonds) == c.diamondsLeft);
        CHECK(Player().list_GachaPointDetail[2] == before + c.summons);
        NormalModeGaChaRole::me->normalModeGaChaShowCard->CloseMe();
    }
    CHECK(Player().list_GachaPointDetail == std::vector{11, 11, 22});
    CHECK(Shown("tx_pjLevel") == "Level 2");
    CHECK(Shown("slider_text_pjLevel") == "12/20");

    const std::vector<int> roles = Player().haveChList;
    NextLogin();
    CHECK(Player().haveChList == roles);
    CHECK(Player().list_GachaPointDetail == std::vector{11, 11, 22});
}

TEST_CASE_FIXTURE(GrowthWorld, "every fifth summon in a row waits a little")
{
    NormalModeGaChaRole& hall = *NormalModeGaChaRole::me;
    hall.normalModeGaChaChoice->BtnOpenSet();
    const auto summons = [&] {
        const int before = Player().list_GachaPointDetail[2];
        hall.Cloud_GachaRole(1);
        Run(0.5);
        return Player().list_GachaPointDetail[2] - before;
    };
    for (int i = 0; i < 4; ++i) CHECK(summons() == 1);
    CHECK(summons() == 0);
    Run(1);
    CHECK(UIManager::openWait);
    Run(3);
    CHECK_FALSE(UIManager::openWait);
    CHECK(Player().list_GachaPointDetail[2] == 5);

    hall.normalModeGaChaChoice->BtnCloseSet();
    Run(14);
    for (int i = 0; i < 4; ++i) CHECK(summons() == 1);
}

// ==== talents in words

TEST_CASE_FIXTURE(GrowthWorld, "the main effect of a talent is grey where it does nothing")
{
    const int suited = 0, unsuited = 1;  // talent 0 is recommended for the first of these roles
    const std::string title = "Vigor<br><#B5D1FF><size=85%>+1% hit points<br>";
    const std::string grey = "<#8A9D96>[Effect] Hit points +6%";
    CHECK(GetTalentDes(0, 1, 1) == title + grey);
    CHECK(GetTalentDes(0, 1, 1, unsuited) == title + grey);
    CHECK(GetTalentDes(0, 1, 1, suited) == title + "[Effect] Hit points <#FFEC4A>+6%<#B5D1FF>");

    Player().dic_ChKey_TalentIDs[unsuited] = {-1, 0, -1};
    CHECK(GetTalentDes(0, 1, 1) == title + "<#8A9D96>[Inactive] Hit points +6%");
    Player().dic_ChKey_TalentIDs[unsuited] = {-1, -1, -1};
    Player().dic_ChKey_TalentIDs[suited] = {0, -1, -1};
    CHECK(GetTalentDes(0, 10, 3) ==
          "Vigor<br><#B5D1FF><size=85%>+3.9% hit points<br>[Effect] Hit points <#FFEC4A>+18%<#B5D1FF>");
}

TEST_CASE_FIXTURE(GrowthWorld, "the talent home marks the present step and tells the next level")
{
    CHECK(GetTalentDes_Compared(0, 1, 7) ==
          "Hit points +<color=#929292>6%</color><color=#929292>/</color><color=#3ad25d>9%</color>"
          "<color=#929292>/</color><color=#929292>12%</color><color=#929292>/</color><color=#929292>15%</color>"
          "<color=#929292>/</color><color=#929292>18%</color>");
    CHECK(GetTalentDes_Compared_ATT3(0, 1, 19) ==
          "hit points <color=#FFFFFF>+2.8%</color> <color=#3ad25d>→ 2.9%</color>");
    CHECK(GetTalentDes_Compared_ATT3(0, 1, 20) == "hit points <color=#FFFFFF>+2.9%</color>");
    CHECK(GetTargetStarTalentDes(0, 5, 20) == "+6.9% hit points<br><br>[Effect] Hit points +30%");
}
