#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/UI_ShowGetTalent.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentBox.h"
#include "progression/talents/UI_TalentGacha.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentHomeHead.h"
#include "progression/talents/UI_TalentPoint.h"
#include "progression/talents/UI_TalentWash.h"
#include "ui/lobby_world.h"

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
        Press(slot);
        Press("talentWear/btn_pageQulaityDown");  // all of them, not only the recommended ones
        for (const Ref<UI_TalentBookItem>& book : Named("talentWear").GetAllBelow<UI_TalentBookItem>())
            if (book->_talentLine == talent) book->button->Press();
        Press("btn_goWash");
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
        UI_ShowGetTalent::me->BtnCloseSet();
    }
};

TEST_CASE_FIXTURE(TalentsWorld, "a talent sits on one role at a time, also on the backend")
{
    ExpectTrouble("UI_TalentWash.BtnGoWash");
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
}

TEST_CASE_FIXTURE(TalentsWorld, "the third slot opens at level 20")
{
    OpenRole(0);
    CHECK_FALSE(IsShown("ID0/obj_lock"));
    CHECK(IsShown("ID2/obj_lock"));
    CHECK(Shown("ID2/obj_lock/text") == "Level 20");
    Press("ID2");
    CHECK_FALSE(UI_TalentWash::me->b_Opening);
    Player().dic_ChKey_Level[0] = 20;
    UI_TeamEdit::me->UpdateUI(0);
    CHECK(IsShown("ID2/obj_empty"));
}

TEST_CASE_FIXTURE(TalentsWorld, "cards tell what each talent brought")
{
    struct {
        int talent, chips;  // before; -1: not owned
        std::string marks, bar;
    } cases[] = {
        {0, -1, "new", "0/4"},   {0, 0, "", "1/4"},        {0, 3, "star", "0/8"},
        {32, 14, "star", "MAX"}, {32, 15, "+1800", "MAX"}, {24, 30, "+300", "MAX"},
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
        UI_ShowGetTalent::me->CallShowMe(1);
        UI_ShowGetTalent::me->BtnOpenAll();
        Run(1);
        CHECK_FALSE(IsShown("talentReveal/btn_close"));  // waits for the talent
        UI_ShowGetTalent::me->ShowGetOver({c.talent});
        Run(2);
        CHECK(IsShown("talentReveal/btn_close"));
        CHECK(IsShown("card_2/im_newMark") == (c.marks == "new"));
        CHECK(IsShown("card_2/im_starUpMark") == (c.marks == "star"));
        CHECK(IsShown("card_2/im_item7Mark") == c.marks.starts_with('+'));
        if (c.marks.starts_with('+')) CHECK(Shown("card_2/tx_chipCount") == c.marks);
        CHECK(Shown("card_2/tx_value") == c.bar);
        UI_ShowGetTalent::me->BtnCloseSet();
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
        {4, 4000, 50, /**/ 5, 0, 0},
        {20, 999999, 9999, /**/ 20, 999999, 9999},
    };
    Player().dic_TalentLine_Level[0] = 1;
    for (const auto& c : cases) {
        CAPTURE(c.level);
        CAPTURE(c.gold);
        Player().dic_TalentLine_Level[0] = c.level;
        Player().dic_HaveItems[Item::gold] = c.gold;
        Player().dic_HaveItems[Item::talentExperience] = c.experience;
        UI_TalentHome::me->OpenMeFrmRoleSet(0);
        if (IsShown("btnTs_levelUp")) Press("btnTs_levelUp");
        CHECK(Player().dic_TalentLine_Level[0] == c.newLevel);
        CHECK(Player().dic_HaveItems[Item::gold] == c.goldLeft);
        CHECK(Player().dic_HaveItems[Item::talentExperience] == c.experienceLeft);
    }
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
    Draw("box_five/btn_buy");  // too dear
    CHECK(Player().dic_HaveItems[Item::talentTicket] == 2);
    CHECK(Shown("tx_baodiCountQ4") == "1/50");

    Player().dic_HaveItems[Item::talentTicket] = 5;  // the backend knows better
    Press("box_five/btn_buy");
    CHECK(UI_ShowGetTalent::me->iAmOpen);
    Settle();
    CHECK_FALSE(UI_ShowGetTalent::me->iAmOpen);
    CHECK(Player().dic_HaveItems[Item::talentTicket] == 5);

    Press("btn_setBaoDi");
    for (const Ref<UI_TalentBookItem>& head : Named("talentTarget").GetAllBelow<UI_TalentBookItem>(true))
        if (head->_talentLine == 35) head->button->Press();
    Press("btn_select");
    NextLogin();
    UI_TalentGacha::me->BtnOpenSet();
    CHECK(Shown("tx_baodiGetName") == "Haste");
    Press("btn_setBaoDi");
    Press("btn_clear");
    Settle();
    CHECK(UI_TalentGacha::_BaodiTalentLine() == -1);
}
