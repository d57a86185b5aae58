#include "progression/book/UI_HandBook.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/field/EnemyOpen.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Numbers.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "progression/book/UI_HandBookHead.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/widgets/UI_Toggles.h"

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
                                                   .Field("obj_attShow", &UI_HandBook::obj_attShow)
                                                   .Field("tx_atts", &UI_HandBook::tx_atts)
                                                   .Field("redPoint_Out", &UI_HandBook::redPoint_Out)
                                                   .Field("redPoint_pageRole", &UI_HandBook::redPoint_pageRole)
                                                   .Field("redPoint_pageTalent", &UI_HandBook::redPoint_pageTalent)
                                                   .Operation("BtnOpenSet", &UI_HandBook::BtnOpenSet)
                                                   .Operation("BtnCloseSet", &UI_HandBook::BtnCloseSet)
                                                   .Operation("BtnPageSet", &UI_HandBook::BtnPageSet);

// What each awakened tier adds, as a share.
struct BookBonus {
    const char *type, *attribute, *term;
    float perTier;
};
constexpr BookBonus bonuses[] = {{"role", "damage", "L_att_damage", 0.01f},
                                 {"talent", "skillDamage", "L_att_skilldmg", 0.001f}};

void UI_HandBook::OnCreated()
{
    me = *this;
    SaveManager::Action_BookTierReached.Bind(*this, [this](std::string type, int line) { ActiveOne(type, line); });
    EnemyOpen::Action_EnemyMet.Bind(*this, [this](int line) { ActiveOne("monster", line); });
    ResetAttDataAndSlider_1();
}

void UI_HandBook::OnStarted() { ShowRedPoints(); }

// ==== the panel

void UI_HandBook::BtnOpenSet()
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    BtnPageSet("role");
}

void UI_HandBook::BtnCloseSet()
{
    BackendManager::me->GetServer_HandBookAwakeStatus();
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_HandBook::BtnPageSet(std::string type)
{
    selectType = type;
    if (!heads.contains(type)) BuildPage(type);
    SortGrid(type);
    for (const char* page : {"role", "talent", "monster"}) {
        const bool b_shown = type == page;
        Grid(page).GetInParents<ScrollList>()->object->SetActive(b_shown);
        if (b_shown) pages->BtnSwitchChange(pages->object->FindChild(std::string("btn_") + page));
    }
    SetTypeAttShow();
}

Object& UI_HandBook::Grid(const std::string& type) const
{
    return *(type == "role" ? grid_role : type == "talent" ? grid_talent : grid_monster);
}

static std::vector<int> LinesOf(const std::string& type)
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

void UI_HandBook::BuildPage(const std::string& type)
{
    for (int line : LinesOf(type)) {
        UI_HandBookHead& head = *headRoleCach->object->Copy(&Grid(type)).Get<UI_HandBookHead>();
        head.object->SetActive(true);
        head.SetMe(type, line);
        heads[type][line] = head;
    }
}

// What the player has comes first, then the best.
void UI_HandBook::SortGrid(const std::string& type)
{
    std::vector<Ref<UI_HandBookHead>> sorted;
    for (const auto& [line, head] : heads[type]) sorted.push_back(head);
    std::ranges::stable_sort(sorted, std::greater(), [](const Ref<UI_HandBookHead>& head) {
        return std::pair(head->B_Open(), head->_quality);
    });
    for (const Ref<UI_HandBookHead>& head : sorted) head->object->SetLast();
}

void UI_HandBook::SetTypeAttShow()
{
    const auto bonus = std::ranges::find(bonuses, selectType, &BookBonus::type);
    obj_attShow->SetActive(bonus != std::end(bonuses));
    if (bonus == std::end(bonuses)) return;

    const float percent = SaveManager::me->dic_handBookAtt_Float[bonus->attribute] * 100;
    tx_atts->text = LG::St(bonus->term) + " <size=55><#f6c620>+" + PrintNumber(Rounded(percent, 1)) + "%";
}

// ==== monsters

constexpr const char* metMonsters = "HandBookActiveMonster";

static bool IsNoted(int _enemyLine)
{
    return std::ranges::count(SaveFile::Load<std::vector<int>>(metMonsters), _enemyLine) > 0;
}

// Whoever has come that far has met them all, on whatever device.
bool UI_HandBook::B_HaveMet(int _enemyLine)
{
    return SaveManager::me->dic_levelOpen.contains("1|40050") || IsNoted(_enemyLine);
}

// ==== tiers

void UI_HandBook::ActiveOne(const std::string& status, int _line)
{
    if (status == "monster") {
        if (IsNoted(_line)) return;
        std::vector<int> met = SaveFile::Load<std::vector<int>>(metMonsters);
        met.push_back(_line);
        SaveFile::Save(metMonsters, met);
    }
    if (const auto page = heads.find(status); page != heads.end())
        if (const auto head = page->second.find(_line); head != page->second.end()) head->second->ResetMe();
    ShowRedPoints();
}

void UI_HandBook::BtnAwakeQuality(UI_HandBookHead& head)
{
    SaveManager& player = *SaveManager::me;
    Rules::BookTiers& tiers = player.dicHandBook_Type_Line_QIDOrStatus[head.status][head._line];
    const int tier = UI_HandBookHead::TierToAwaken(tiers);
    if (tier < 0) return;

    Rules::AwakenTier(tiers, tier);
    BackendManager::me->readyDic_handBookType_LineOrqID[head.status].push_back(std::to_string(head._line) + "|" +
                                                                               std::to_string(tier));
    ResetAttDataAndSlider_1();
    head.ResetMe();
    ShowRedPoints();
    SetTypeAttShow();
    Animator::Fire(*tx_atts->object, "Awake");
    AudioControl::me->GoGUIAudioFormChild(GuiSound::awaken);
}

void UI_HandBook::ResetAttDataAndSlider_1()
{
    SaveManager& player = *SaveManager::me;
    player.dic_handBookAtt_Float.clear();
    for (const BookBonus& bonus : bonuses) {
        int awakened = 0;
        for (const auto& [line, tiers] : player.dicHandBook_Type_Line_QIDOrStatus[bonus.type])
            awakened += int(std::ranges::count(tiers, int(Rules::awakened)));
        player.dic_handBookAtt_Float[bonus.attribute] = float(awakened) * bonus.perTier;
    }
}

void UI_HandBook::ShowRedPoints()
{
    const auto waits = [](const char* type) {
        return std::ranges::any_of(SaveManager::me->dicHandBook_Type_Line_QIDOrStatus[type],
                                   [](const auto& entry) { return UI_HandBookHead::TierToAwaken(entry.second) >= 0; });
    };
    const bool b_role = waits("role"), b_talent = waits("talent");
    redPoint_pageRole->SetActive(b_role);
    redPoint_pageTalent->SetActive(b_talent);
    redPoint_Out->SetActive(b_role || b_talent);
}

}  // namespace MyGame
