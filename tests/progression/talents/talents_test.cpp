#include "economy/store/UI_Store.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScrollList.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_ShowGetTalent.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBookBag.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentBox.h"
#include "progression/talents/UI_TalentGacha.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentWash.h"
#include "rules/LoopLevels.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_PopShowItem.h"

using namespace engine;
using namespace MyGame;

// Talents 0 to 7 are of the lowest grade, 32 to 39 of the highest.
struct TalentsWorld : LobbyWorld {
    TalentsWorld()
    {
        Enter();
        Settle();
    }
    static SaveManager& Player() { return *SaveManager::me; }
    static void OpenRole(int chKey)
    {
        UI_TeamEdit::me->selectChKey = chKey;
        UI_RoleSet::me->BtnOpenSet();
    }
    // The role's slot is tapped, then the talent, then "Wear".
    static void Wear(int chKey, const char* slot, int talent)
    {
        OpenRole(chKey);
        Run(1);
        Named(std::string(slot) + "/slot").Get<Button>()->Press();
        Run(1);
        Press("talentBag/btn_pageQulaityDown");  // all of them, not only the recommended ones
        for (const Ref<UI_TalentBookItem>& book : Named("talentBag").GetAllBelow<UI_TalentBookItem>())
            if (book->_talentLine == talent && book->object->LocalScale().x > 0) book->button->Press();
        Press(UI_TalentWash::me->readyWashTalent ? "btn_goWash" : "talentWear/btn_close");
    }
    static std::array<int, 3> Worn(int chKey) { return Player().dic_ChKey_TalentIDs[chKey]; }
    static bool IsShown(const std::string& path) { return Named(path).IsActive(); }
    void NextLogin()
    {
        Settle();
        LogInAnew();
        Enter();
        Settle();
    }
    void Draw(const char* box)
    {
        UI_TalentGacha::me->BtnOpenSet();
        Frames(2);
        Press(box);
        Settle();
        Frames(2);
        UI_ShowGetTalent::Action_BtnCloseSet();
    }
};

TEST_CASE_FIXTURE(TalentsWorld, "a talent sits on one role at a time, also on the backend")
{
    Draw("box_freeQ1/btn_buy");
    Draw("box_one/btn_buy");
    const int talent = Player().dic_TalentLine_Level.begin()->first;
    Wear(0, "ID0", talent);
    CHECK(Worn(0) == std::array{talent, -1, -1});
    Wear(0, "ID1", talent);  // is not offered: the role has it on
    CHECK(Worn(0) == std::array{talent, -1, -1});
    Wear(1, "ID1", talent);
    CHECK(Worn(0) == std::array{-1, -1, -1});
    CHECK(Worn(1) == std::array{-1, talent, -1});
    UI_RoleSet::me->BtnCloseSet();
    NextLogin();
    CHECK(Worn(0) == std::array{-1, -1, -1});
    CHECK(Worn(1) == std::array{-1, talent, -1});

    Player().dic_levelOpen[Rules::LoopLevelID(30)] = 31;  // opens the short cut to the talent home
    OpenRole(1);
    Press("ID1/slot");
    Press("tooltip/btn_go2");
    Run(0.5f);
    CHECK(UIManager::uiManager->IsOpen(Named("talentHome")));
    Press("talentHome/btn_retrun");
    Run(0.5f);

    OpenRole(1);
    Player().dic_TalentLine_Level[talent] = 20;  // the highest
    Press("ID1/slot");
    CHECK_FALSE(IsShown("tooltip/btn_go2"));
    Press("tooltip/btn_go");  // takes it off
    CHECK(IsShown("ID1/obj_empty"));
    Press("ID1/slot");
    Run(0.5f);
    CHECK_FALSE(UIManager::b_descpriOpen);  // there is nothing to tell about
    Press("talentWear/btn_close");
    UI_RoleSet::me->BtnCloseSet();
    NextLogin();
    CHECK(Worn(1) == std::array{-1, -1, -1});
}

TEST_CASE_FIXTURE(TalentsWorld, "the third slot opens at level 20")
{
    OpenRole(0);
    CHECK_FALSE(IsShown("ID0/obj_lock"));
    CHECK(IsShown("ID2/obj_lock"));
    CHECK(Shown("ID2/tx_unlockLevel") == "Level 20");
    Press("ID2/slot");
    CHECK_FALSE(UI_TalentWash::me->b_Opening);
    Player().dic_ChKey_Level[0] = 20;
    UI_TeamEdit::me->UpdateUI(0);
    CHECK(IsShown("ID2/obj_empty"));

    // The trait of level 40 raises the talent in the first slot by a whole step, also before the role has ever fought.
    Player().dic_ChKey_TalentIDs[0] = {0, -1, -1};
    UI_TeamEdit::me->UpdateUI(0);
    CHECK(Shown("ID0/tx_level") == "1");
    Player().dic_ChKey_Level[0] = 40;
    UI_TeamEdit::me->UpdateUI(0);
    CHECK(Shown("ID0/tx_level") == "6");
}

TEST_CASE_FIXTURE(TalentsWorld, "cards tell what each talent brought")
{
    struct {
        int talent, chips;  // before; -1: not owned
        std::string marks, bar;
    } cases[] = {
        {0, -1, "new", "0/4"},   {0, 0, "", "1/4"},        {0, 3, "star", "0/8"},
        {32, 14, "star", "Max"}, {32, 15, "+1800", "Max"}, {24, 30, "+300", "Max"},
    };
    for (const auto& c : cases) {
        CAPTURE(c.talent);
        CAPTURE(c.chips);
        Player().dic_TalentLine_Level.clear();
        Player().dic_TalentLine_Chip.clear();
        if (c.chips >= 0) {
            Player().dic_TalentLine_Level[c.talent] = 1;
            Player().dic_TalentLine_Chip[c.talent] = c.chips;
        }
        BackendManager::me->talentBoxIsGetOver = false;
        UI_ShowGetTalent::Action_CallShowMe(1);
        CHECK(Shown("card_2/tx_name") == "");
        UI_ShowGetTalent::Action_BtnOpenAll();
        Run(1);
        CHECK_FALSE(IsShown("talentReveal/btn_close"));  // waits for the talent
        CHECK(UIManager::openWait);
        BackendManager::me->talentBoxIsGetOver = true;
        UI_ShowGetTalent::Action_ShowGetOver({c.talent}, false);
        Run(2);
        CHECK(IsShown("talentReveal/btn_close"));
        CHECK(IsShown("card_2/im_newMark") == (c.marks == "new"));
        CHECK(IsShown("card_2/im_starUpMark") == (c.marks == "star"));
        CHECK(IsShown("card_2/im_item7Mark") == c.marks.starts_with('+'));
        if (c.marks.starts_with('+')) CHECK(Shown("card_2/tx_chipCount") == c.marks);
        CHECK(Shown("card_2/tx_value") == c.bar);
        UI_ShowGetTalent::Action_BtnCloseSet();
        CHECK(UIManager::uiManager->camera_lobby3D->IsEnabled());
    }
}

TEST_CASE_FIXTURE(TalentsWorld, "every fifth level also costs talent experience")
{
    struct {
        int level, gold, experience;             // before
        int newLevel, goldLeft, experienceLeft;  // after a press
    } cases[] = {
        {3, 3000, 0, /**/ 4, 0, 0},
        {3, 2999, 0, /**/ 3, 2999, 0},
        {4, 4000, 49, /**/ 4, 4000, 49},
        {4, 9000, 50, /**/ 5, 5000, 0},
        {20, 999999, 9999, /**/ 20, 999999, 9999},
    };
    Player().AddTalent(0);
    int raised = 0;
    for (const auto& c : cases) {
        CAPTURE(c.level);
        CAPTURE(c.gold);
        Player().dic_TalentLine_Level[0] = c.level;
        Player().dic_HaveItems[Item::gold] = c.gold;
        Player().dic_HaveItems[Item::talentExperience] = c.experience;
        UI_TalentHome::me->OpenMeFrmRoleSet(0, true);
        CHECK(Shown("tx_canUpCount") == (c.newLevel > c.level ? "1" : "0"));
        CHECK(IsShown("mark_highest") != IsShown("btnTs_levelUp"));
        if (IsShown("btnTs_levelUp")) Press("btnTs_levelUp");
        CHECK(Player().dic_TalentLine_Level[0] == c.newLevel);
        CHECK(Player().dic_HaveItems[Item::gold] == c.goldLeft);
        CHECK(Player().dic_HaveItems[Item::talentExperience] == c.experienceLeft);
        raised += c.newLevel - c.level;
        CHECK(Player().dic_taskWeekLine_overCount[3] == raised);  // "Study" counts them
    }
}

TEST_CASE_FIXTURE(TalentsWorld, "who taps on for levels pays for no breakthrough")
{
    Player().AddTalent(0);
    Player().dic_HaveItems[Item::gold] = Player().dic_HaveItems[Item::talentExperience] = 99999;
    UI_TalentHome::me->BtnOpenSet();
    UI_TalentHome::me->OpenMeFrmRoleSet(0, true);
    Run(2);
    const auto levelAfter = [](int taps) {
        for (; taps > 0; --taps) {
            for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
                Input::Feed(0, phase, CentreOnScreen(Named("btnTs_levelUp")));
                Run(0.1f);
            }
        }
        return Player().dic_TalentLine_Level[0];
    };
    CHECK(levelAfter(6) == 4);
    Run(2);
    CHECK(levelAfter(2) == 6);  // who has paid for it goes on at once
}

TEST_CASE_FIXTURE(TalentsWorld, "a free box four times a day, each a quarter of an hour after the other")
{
    const auto talents = [] {
        int count = 0;
        for (const auto& [line, level] : Player().dic_TalentLine_Level) count += 1 + Player()._HaveTalentChip(line);
        return count;
    };
    const char* times[] = {"2030/01/07 08:00:00", "2030/01/07 08:16:10", "2030/01/07 08:32:20", "2030/01/07 08:48:30"};
    for (int opened = 0; opened < 4; ++opened) {
        SetTime(times[opened]);
        CHECK(UI_TalentBox::B_FreeIsReady());
        Draw("box_freeQ1/btn_buy");
        CHECK(talents() == opened + 1);
        CHECK_FALSE(UI_TalentBox::B_FreeIsReady());
    }
    CHECK(Shown("box_freeQ1/tx_detail") == "That was all for today");
}

TEST_CASE_FIXTURE(TalentsWorld, "tickets open boxes and bring the chosen talent nearer")
{
    ExpectTrouble("返回为null");
    Draw("box_one/btn_buy");
    CHECK(Player().dic_HaveItems[Item::talentTicket] == 2);
    CHECK(Shown("tx_baodiCountQ4") == "1/50");
    Draw("box_five/btn_buy");  // too dear
    CHECK(Player().dic_HaveItems[Item::talentTicket] == 2);

    Player().dic_HaveItems[Item::talentTicket] = 5;  // the backend knows better
    Press("box_five/btn_buy");
    CHECK(UI_ShowGetTalent::iAmOpen);
    Settle();
    CHECK_FALSE(UI_ShowGetTalent::iAmOpen);
    CHECK(Player().dic_HaveItems[Item::talentTicket] == 5);

    const auto tapFusillade = [] {
        Press("btn_setBaoDi");
        Run(1);
        for (const Ref<UI_TalentBookItem>& head : Named("talentTarget").GetAllBelow<UI_TalentBookItem>(true))
            if (head->_talentLine == 35) {
                CHECK(head->face->im_star.back()->object->IsActiveSelf() == UI_TalentHome::B_TalentStarIsMax(35));
                head->button->Press();
            }
    };
    tapFusillade();
    Press("btn_select");
    NextLogin();
    UI_TalentGacha::me->BtnOpenSet();
    CHECK(Shown("tx_baodiGetName") == "Fusillade");
    CHECK_FALSE(IsShown("obj_noTarget"));
    tapFusillade();
    Press("talentTarget/btn_close");
    for (int copy = 0; copy < 16; ++copy) Player().AddTalent(35);
    CHECK(UI_TalentHome::B_TalentStarIsMax(35));
    tapFusillade();
    Press("btn_clear");
    Settle();
    Press("btn_setBaoDi");
    Press("btn_select");  // before anything is chosen
    Settle();
    CHECK(UI_TalentGacha::_baodiTalentLine == -1);
}

TEST_CASE_FIXTURE(TalentsWorld, "the bag's pages sort the books, and leave out what the role wears")
{
    const auto page = [] {
        std::vector<int> lines;
        for (const Ref<UI_TalentBookItem>& book : Named("talentBag").GetAllBelow<UI_TalentBookItem>())
            if (book->object->LocalScale().x > 0) lines.push_back(book->_talentLine);
        return lines;
    };
    for (int talent : {2, 0}) Player().AddTalent(talent);
    Player().dic_ChKey_TalentIDs[0] = {0, -1, -1};  // the only one that is recommended for it
    OpenRole(0);
    Press("ID1/slot");
    Run(1);
    CHECK(page() == std::vector{2});
    UIManager::uiManager->SetAllPannelClose();

    for (int talent : {9, 35}) Player().AddTalent(talent);  // 0 and 35 are recommended for role 0
    Player().dic_ChKey_TalentIDs[0] = {9, -1, -1};
    OpenRole(0);
    Press("ID1/slot");
    Run(1);
    CHECK(page() == std::vector{35, 0});
    CHECK_FALSE(IsShown("mark_impty"));
    const std::pair<int, std::vector<int>> pages[] = {{0, {35}}, {3, {}}, {99, {0, 2, 35}}, {98, {35, 0, 2}}};
    for (const auto& [id, lines] : pages) {
        UI_Talent::me->SelectChoicePannelPage(id);
        CHECK(page() == lines);
    }

    Press("btn_wanted");
    CHECK(IsShown("talentWanted/talent_4"));
    UI_Talent::me->talentBookDic[0]->button->Press();
    CHECK(Shown("talentWear/tx_des").find("<#3ad25d>") != std::string::npos);
    UIManager::uiManager->SetAllPannelClose();
    CHECK_FALSE(UI_TalentWash::me->readyWashTalent);

    Player().dic_TalentLine_Level[2] = 7;
    UI_TalentBookBag::me->OpenMeAndActiveAllBooks();  // without the equip panel
    Run(1);
    CHECK(IsOpen(*UI_TalentBookBag::me));
    CHECK(UI_Talent::me->talentBookDic[2]->face->tx_level->text == "7");
}

TEST_CASE_FIXTURE(TalentsWorld, "five copies of a new talent add up, and what was granted before is only shown")
{
    BackendManager::me->talentBoxIsGetOver = true;
    UI_ShowGetTalent::Action_CallShowMe(5);
    UI_ShowGetTalent::Action_ShowGetOver({0, 0, 0, 0, 0}, false);
    Press("talentReveal/btn_openAll");
    Run(3);
    CHECK(IsShown("card_0/im_newMark"));
    CHECK(Shown("card_3/tx_value") == "3/4");
    CHECK(IsShown("card_4/im_starUpMark"));
    Named("card_4").GetBelow<UI_TalentBookItem>()->button->Press();
    CHECK(Shown("talentLook/tx_des").starts_with("+1% Hit points"));
    Press("talentLook/btn_close");
    Press("talentReveal/btn_close");

    for (const std::vector<int>& lines : {std::vector{0, 1, 2}, {0, 1}, {0, 1, 2, 3, 4, 5, 6}}) {
        UI_PopShowItem::me->Show({});
        UI_PopShowItem::me->talentGededList = lines;
        UI_PopShowItem::me->BtnCloseSet();
        Run(3.5f);
        CHECK(IsShown("talentReveal/card_1") == (lines.size() == 3));
        REQUIRE(IsShown("talentReveal/btn_close"));
        Press("talentReveal/btn_close");
        CHECK(UIManager::uiManager->IsOpen(*UIManager::uiManager->main));
    }
    CHECK(Player().dic_TalentLine_Level.size() == 1);
    CHECK(Player()._HaveTalentChip(0) == 4);
}

TEST_CASE_FIXTURE(TalentsWorld, "a box on the store's page leads back to the store")
{
    Named("box_one").Get<UI_TalentBox>()->b_isInStoreTalentGacha = true;
    UI_Store::me->CallMeSet();
    Press("box_one/btn_buy");
    CHECK_FALSE(UI_Store::b_Opening);
    Settle();
    UI_ShowGetTalent::Action_BtnCloseSet();
    CHECK(UI_Store::b_Opening);
}

TEST_CASE_FIXTURE(TalentsWorld, "the talent home waits for the last levels, and gives the new ones to the role's slots")
{
    Draw("box_one/btn_buy");
    UI_TalentGacha::me->BtnCloseSet();
    const int talent = Player().dic_TalentLine_Level.begin()->first;
    Player().dic_HaveItems[Item::gold] = 100000;
    Wear(0, "ID0", talent);
    UI_TalentHome::me->OpenMeFrmRoleSet(talent, true);
    CHECK(Shown("tx_canUpCount") == "1");
    Press("btnTs_levelUp");

    Press("talentHome/btn_look");
    for (int star = 0; star < 6; ++star) Press("talentLook/btn_right");
    CHECK(Shown("talentLook/tx_star") == "4");
    for (int level = 2; level < 21; ++level) Press("talentLook/btn_rightLevel");
    CHECK(Shown("talentLook/tx_level") == "20");
    CHECK(Shown("talentLook/tx_des").find("→") == std::string::npos);
    Press("talentLook/btn_close");

    Press("btn_returnInRoleSet");
    UI_TalentHome::me->ReturnToMe();
    CHECK(UIManager::openWait);
    Run(1);
    CHECK_FALSE(UIManager::openWait);
    CHECK(Shown("ID0/tx_level") == "2");

    CHECK(IsShown("talentHome/im_equipRole"));
    Player().AddTalent(talent + 1);
    Object& roles = Named("talentHome/heads");
    roles.SetAnchored({-100, 0});
    UI_TalentHome::me->OpenMeFrmRoleSet(talent + 1, true);
    CHECK(roles.Anchored().x == 0);
    CHECK_FALSE(IsShown("talentHome/im_equipRole"));
}

TEST_CASE_FIXTURE(TalentsWorld, "another page begins at its start, though the list was thrown")
{
    UI_TalentHome::me->BtnOpenSet();
    Run(1);
    ScrollList& list = *Named("talentHome/list_talent").Get<ScrollList>();
    const Vec2 place = CentreOnScreen(*list.object);
    Input::Feed(0, TouchPhase::began, place);
    for (int i = 0; i < 5; ++i) {
        Frames(1);
        Input::Feed(0, TouchPhase::moved, place + Vec2(0, 50 * i));
    }
    Input::Feed(0, TouchPhase::ended, place + Vec2(0, 200));
    Frames(3);
    CHECK(list.IsThrown());
    Press("talentHome/btn_pageQulaityUP");
    Run(1);
    CHECK(list.Position() == 0);
}
