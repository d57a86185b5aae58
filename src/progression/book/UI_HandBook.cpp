/*
 * Runs the collection book: it builds a head for each listed role, talent and monster, shows one
 * page at a time and turns awakened tiers into bonuses. The tiers stand in SaveManager, met
 * monsters in AccountNotes; heads are looked up by page and line and refreshed after a change.
 * Heads exist from the first opening on, but events arrive from creation on, so the refreshing
 * code copes without them. Red points build on each other: waiting tiers light a page's point, and
 * the page points decide the outer one.
 */
#include "progression/book/UI_HandBook.h"

#include <algorithm>

#include "account/player/AccountNotes.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/field/EnemyOpen.h"
#include "data/Enemies.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "progression/book/UI_HandBookHead.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/widgets/UI_Toggles.h"
#include "units/roles/AttributeId.h"

namespace MyGame {

using namespace engine;

Ref<UI_HandBook> UI_HandBook::me;

const Class<UI_HandBook> UI_HandBook::listed = Class<UI_HandBook>("UI_HandBook")
                                                   .Static("me", &UI_HandBook::me)
                                                   .Field("headRoleCach", &UI_HandBook::headRoleCach)
                                                   .Field("grid_role", &UI_HandBook::grid_role)
                                                   .Field("grid_talent", &UI_HandBook::grid_talent)
                                                   .Field("grid_monster", &UI_HandBook::grid_monster)
                                                   .Field("pages", &UI_HandBook::pages)
                                                   .Field("btn_role", &UI_HandBook::btn_role)
                                                   .Field("btn_talent", &UI_HandBook::btn_talent)
                                                   .Field("btn_monster", &UI_HandBook::btn_monster)
                                                   .Field("obj_attShow", &UI_HandBook::obj_attShow)
                                                   .Field("obj_noAtt", &UI_HandBook::obj_noAtt)
                                                   .Field("tx_atts", &UI_HandBook::tx_atts)
                                                   .Field("redPoint_Out", &UI_HandBook::redPoint_Out)
                                                   .Field("redPoint_pageRole", &UI_HandBook::redPoint_pageRole)
                                                   .Field("redPoint_pageTalent", &UI_HandBook::redPoint_pageTalent)
                                                   .Operation("BtnOpenSet", &UI_HandBook::BtnOpenSet)
                                                   .Operation("BtnCloseSet", &UI_HandBook::BtnCloseSet)
                                                   .Operation("BtnPageSet", &UI_HandBook::BtnPageSet);

namespace {

// What each awakened tier adds, as a share.
struct BookBonus {
    // The type is both the page and the key into the book of tiers; the attribute is the key in
    // dic_handBookAtt_Float.
    const char *type, *attribute, *term;
    float perTier;
};
// Monsters have no entry, so their page shows no bonus. Ten awakened tiers add 0.1 for roles, but
// 0.01 for talents.
constexpr BookBonus bonuses[] = {{"role", ForAll::damage, "L_att_damage", 0.01f},
                                 {"talent", ForAll::skillDamage, "L_att_skilldmg", 0.001f}};

}  // namespace

void UI_HandBook::OnCreated()
{
    me = *this;
    // This event only refreshes the head and the points; unlike ActiveOne it opens no tier.
    SaveManager::Action_BookTierReached.Bind(*this, [this](std::string type, int line) { ResetHead(type, line); });
    EnemyOpen::Action_EnemyMet.Bind(*this, [this](int line) { ActiveOne("monster", line, 0); });
    // Counted at creation, so the bonuses are there even if the book is never opened.
    ResetAttDataAndSlider_1();
}

// The table lines a page lists, in rising order; a type that is neither role nor talent means
// monsters. BuildPage and SortGrid both rely on it, so that SortGrid finds a head for every line
// it asks for.
static std::vector<int> LinesOfPage(const std::string& type)
{
    const SaveManager& player = *SaveManager::me;
    std::vector<int> lines;
    if (type == "role") {
        for (int line = 0; line < player.dataTankM.Count(); ++line)
            if (!player.dataTankM[line].iAmSummon) lines.push_back(line);
    } else if (type == "talent") {
        for (int line = 0; line < player.dataTalent.Count(); ++line) lines.push_back(line);
    } else {
        for (int line = 1; line < player.dataEnemyM.Count(); ++line)
            if (player.dataEnemyM[line].isInHandBook) lines.push_back(line);
    }
    return lines;
}

void UI_HandBook::OnStarted()
{
    // The page points must be settled first, because CheckOutRedPoint reads them.
    for (const BookBonus& bonus : bonuses) CheckShowPageRedPoint(bonus.type);
    CheckOutRedPoint();
    BtnPageSet("role");
    for (const int line : LinesOfPage("role")) headRoleCach->ExpectRole(line);
    StartRoutine(ReadHeadSpritesIE());
}

// ==== the panel

void UI_HandBook::BtnOpenSet()
{
    // ShowHeadsIE may still be going through headList, which is cleared and refilled below.
    StopRoutine(co_ieActve);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    const bool b_first = heads.empty();
    if (b_first) {
        BuildPage("role", *grid_role);
        BuildPage("talent", *grid_talent);
        BuildPage("monster", *grid_monster);
    }
    // Refilled page by page, so ShowHeadsIE reaches the roles first, then the talents, then the
    // monsters.
    headList.clear();
    for (const char* type : {"role", "talent", "monster"}) SortGrid(type);
    // Later openings have to bring back the heads that BtnCloseSet hid; new ones need no such
    // pass.
    if (!b_first) co_ieActve = StartRoutine(ShowHeadsIE(true));
    BtnPageSet("role");
}

void UI_HandBook::BtnCloseSet()
{
    BackendManager::me->GetServer_HandBookAwakeStatus();
    StopRoutine(co_ieActve);
    UIManager::uiManager->SetClosePannel(*object);
    // ShowAwakened may have put out the outer point while tiers still wait, so it is worked out
    // again on leaving.
    CheckOutRedPoint();
    co_ieActve = StartRoutine(ShowHeadsIE(false));
}

void UI_HandBook::BtnPageSet(std::string type)
{
    selectType = type;
    const struct {
        const char* type;
        Ref<Object> tab, grid;
    } all[] = {
        {"role", btn_role, grid_role}, {"talent", btn_talent, grid_talent}, {"monster", btn_monster, grid_monster}};
    for (const auto& page : all) {
        // The whole scroll list around the grid is switched, not just the grid.
        page.grid->GetInParents<ScrollList>()->object->SetActive(type == page.type);
        if (type == page.type) pages->BtnSwitchChange(page.tab);
    }
    SetTypeAttShow();
}

// One a frame: all at once would hold up the first opening.
Routine UI_HandBook::ReadHeadSpritesIE()
{
    for (int line : LinesOfPage("role")) {
        co_await NextFrame();
        headSprites.push_back(UIManager::GetRoleSprite_ChKey(line));
    }
    for (int line : LinesOfPage("monster")) {
        co_await NextFrame();
        headSprites.push_back(UIManager::GetMonsterSprite(SaveManager::me->dataEnemyM[line].icon));
    }
}

void UI_HandBook::BuildPage(const std::string& type, Object& grid)
{
    for (int line : LinesOfPage(type)) {
        UI_HandBookHead& head = AddRow<UI_HandBookHead>(*headRoleCach->object, grid);
        head.SetMe(type, line);
        heads[{type, line}] = head;
    }
}

// What the player has comes first, then the best.
void UI_HandBook::SortGrid(const std::string& type)
{
    std::vector<Ref<UI_HandBookHead>> page;
    for (int line : LinesOfPage(type)) page.push_back(heads.at({type, line}));
    // Pairs compare the open state first: an open head of quality 1 stands before a closed one of
    // quality 4. Equal heads keep the order of their lines.
    std::ranges::stable_sort(page, std::greater(),
                             [](const auto& head) { return std::pair(head->B_Open(), head->_quality); });
    for (const Ref<UI_HandBookHead>& head : page) {
        head->object->SetLast();
        headList.push_back(head->object);
    }
}

// Shows or hides one head a frame, so 60 heads take about 60 frames. Stop it before changing
// headList or starting the opposite run.
Routine UI_HandBook::ShowHeadsIE(bool b_shown)
{
    for (const Ref<Object>& head : headList) {
        head->SetActive(b_shown);
        co_await NextFrame();
    }
}

void UI_HandBook::SetTypeAttShow()
{
    const auto bonus = std::ranges::find(bonuses, selectType, &BookBonus::type);
    obj_attShow->SetActive(bonus != std::end(bonuses));
    obj_noAtt->SetActive(bonus == std::end(bonuses));
    if (bonus == std::end(bonuses)) return;

    // The stored value is a share: 7 awakened talent tiers give 0.007, written as 0.7%.
    const float percent = SaveManager::me->dic_handBookAtt_Float[bonus->attribute] * 100;
    tx_atts->text = LG::St(bonus->term) + " <size=55><#f6c620>+" + PrintNumber(Rounded(percent, 1)) + "%";
}

// ==== progress

constexpr const char* metMonsters = "HandBookActiveMonster";

static bool IsNoted(int _enemyLine)
{
    return std::ranges::count(AccountNotes::Load<std::vector<int>>(metMonsters), _enemyLine) > 0;
}

// Records progress and then refreshes the head. Roles and talents open tiers by _star, and a line
// without an entry gets an empty one first; monsters ignore _star.
void UI_HandBook::ActiveOne(const std::string& status, int _line, int _star)
{
    auto& book = SaveManager::me->dicHandBook_Type_Line_QIDOrStatus;
    if (status == "role") {
        Rules::OpenRoleTier(book[status][_line], _star);
    } else if (status == "talent") {
        Rules::OpenTalentTier(book[status][_line], _star);
    } else if (status == "monster") {
        // A monster is noted once; meeting it again neither saves nor refreshes.
        if (IsNoted(_line)) return;
        auto met = AccountNotes::Load<std::vector<int>>(metMonsters);
        met.push_back(_line);
        AccountNotes::Save(metMonsters, met);
    }
    ResetHead(status, _line);
}

// Whoever has come that far has met them all, on whatever device.
bool UI_HandBook::B_HaveMet(int _enemyLine) { return SaveManager::B_IsWon("1|40050") || IsNoted(_enemyLine); }

void UI_HandBook::ResetHead(const std::string& type, int line)
{
    // Before the first opening there is no head to refresh, but the red points still have to
    // follow. Monsters have none.
    if (const auto head = heads.find({type, line}); head != heads.end()) head->second->ResetMe();
    if (type == "role" || type == "talent") CanAwakeShowRedPoint(type, line);
}

void UI_HandBook::ResetHandBookHeads()
{
    for (const auto& [entry, head] : heads) head->ResetMe();
}

// ==== awakened tiers

void UI_HandBook::ShowAwakened(const std::string& type, int line)
{
    ResetHead(type, line);
    ResetAttDataAndSlider_1();
    SetTypeAttShow();
    Animator::Fire(*tx_atts->object, "Awake");
    CheckShowPageRedPoint(type);
    redPoint_Out->SetActive(false);  // the player has found the book; its pages tell what else waits
}

// Counts from scratch instead of adding, so repeated calls cannot count a tier twice. Both
// attributes get an entry, 0 when nothing is awakened.
void UI_HandBook::ResetAttDataAndSlider_1()
{
    SaveManager& player = *SaveManager::me;
    player.dic_handBookAtt_Float.clear();
    for (const BookBonus& bonus : bonuses) {
        int awakened = 0;
        // Tiers in any other state do not count: a role with two awakened tiers and one merely
        // reached adds 2.
        for (const auto& [line, tiers] : player.dicHandBook_Type_Line_QIDOrStatus[bonus.type])
            awakened += int(std::ranges::count(tiers, int(Rules::awakened)));
        player.dic_handBookAtt_Float[bonus.attribute] = float(awakened) * bonus.perTier;
    }
}

// ==== red points: there is a tier to awaken

bool UI_HandBook::CanAwakeShowRedPoint(const std::string& type, int line)
{
    const bool b_waits =
        UI_HandBookHead::TierToAwaken(SaveManager::me->dicHandBook_Type_Line_QIDOrStatus[type][line]) >= 0;
    if (b_waits) ShowOutRedPoint(type);
    return b_waits;
}

void UI_HandBook::ShowOutRedPoint(const std::string& type)
{
    redPoint_Out->SetActive(true);
    PageRedPoint(type).SetActive(true);
}

void UI_HandBook::CheckOutRedPoint()
{
    // Relies on the page points alone, so these must be up to date before the call.
    redPoint_Out->SetActive(redPoint_pageRole->IsActiveSelf() || redPoint_pageTalent->IsActiveSelf());
}

void UI_HandBook::CheckShowPageRedPoint(const std::string& type)
{
    // The search stops at the first waiting tier, which also lights the outer point. If none
    // waits, the page's point goes out and the outer one stays as it was.
    PageRedPoint(type).SetActive(
        std::ranges::any_of(SaveManager::me->dicHandBook_Type_Line_QIDOrStatus[type],
                            [&](const auto& entry) { return CanAwakeShowRedPoint(type, entry.first); }));
}

Object& UI_HandBook::PageRedPoint(const std::string& type) const
{
    // Anything but a role gets the talents' point, which is why ResetHead keeps monsters away from
    // here.
    return type == "role" ? *redPoint_pageRole : *redPoint_pageTalent;
}

}  // namespace MyGame
