/*
 * Keeps a running sum of damage for each role key in a static map and paints a ranking from it.
 * Hits enter through SaveStatData_Damage; Share, ShareText and Sort read the map without a board,
 * so other panels can use them too. On the board, opening, paging and the frame tick all end in
 * RereshDashbordData, which takes a fresh ranking from GetThreeDic and hands it to ShowValue. The
 * map outlives a board, so OnCreated empties it.
 */
#include "battle/hud/Dashboard.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

engine::Ref<Dashboard> Dashboard::me;
std::map<int, int64_t> Dashboard::dicStatData_chKey_Damage;
int Dashboard::_maxUserSkillData0Damage = 0;

const engine::Class<DashboardRank> DashboardRank::listed = engine::Class<DashboardRank>("DashboardRank")
                                                               .Field("im_head", &DashboardRank::im_head)
                                                               .Field("tx_name", &DashboardRank::tx_name)
                                                               .Field("tx_vaule", &DashboardRank::tx_vaule)
                                                               .Field("slider_vaule", &DashboardRank::slider_vaule);

const engine::Class<Dashboard> Dashboard::listed =
    engine::Class<Dashboard>("Dashboard")
        .Static("me", &Dashboard::me)
        .Static("dicStatData_chKey_Damage", &Dashboard::dicStatData_chKey_Damage)
        .Static("_maxUserSkillData0Damage", &Dashboard::_maxUserSkillData0Damage)
        .Field("ranks", &Dashboard::ranks)
        .Field("sp_noRole", &Dashboard::sp_noRole)
        .Field("nobodyYet", &Dashboard::nobodyYet)
        .Field("_typeID", &Dashboard::_typeID)
        .Operation("BtnONDashBoard", &Dashboard::BtnONDashBoard)
        .Operation("BtnOFFDashBoard", &Dashboard::BtnOFFDashBoard)
        .Operation("BtnPage_Previous", &Dashboard::BtnPage_Previous)
        .Operation("BtnPage_Next", &Dashboard::BtnPage_Next);

void Dashboard::OnCreated()
{
    me = *this;
    ClearData();
}

// ==== the totals

// What still hits on a field that is being cleared belongs to no battle.
void Dashboard::SaveStatData_Damage(int chKey, int _damage)
{
    // The index operator starts a role at 0 on its first hit, so no role has to be entered
    // beforehand.
    if (chKey != -1 && !IdleModeManager::b_clearEnmyDoing) dicStatData_chKey_Damage[chKey] += _damage;
}

void Dashboard::ClearData() { dicStatData_chKey_Damage.clear(); }

float Dashboard::Share(int chKey)
{
    int64_t sum = 0;
    // The sum takes in every entry, also those that GetThreeDic leaves out, so the shares on show
    // need not add up to 100%.
    for (const auto& [role, damage] : dicStatData_chKey_Damage) sum += damage;
    // With 300 for one role and 100 for another, the first gets 0.75. An empty map gives 0 instead
    // of a division by zero, and a key without an entry counts as 0.
    return sum > 0 ? float(double(ValueOr(dicStatData_chKey_Damage, chKey, 0)) / double(sum)) : 0;
}

std::string Dashboard::ShareText(int chKey)
{
    return engine::PrintNumber(UIManager::FloatFixLast(Share(chKey) * 100, 1)) + "%";
}

void Dashboard::Sort(std::vector<int>& chKeys)
{
    // The sort is stable, so roles with equal damage keep the order they came in. Those without an
    // entry count as 0 and go behind all who have done damage.
    std::ranges::stable_sort(chKeys, std::greater(),
                             [](int chKey) { return ValueOr(dicStatData_chKey_Damage, chKey, 0); });
}

int Dashboard::_GetFirstDmgRole()
{
    const std::vector<int> ranking = GetThreeDic();
    return ranking.empty() ? -1 : ranking.front();
}

std::vector<int> Dashboard::GetThreeDic()
{
    std::vector<int> ranking;
    // The map runs by rising key, so a tie is won by the lower key after the stable sort.
    for (const auto& [chKey, damage] : dicStatData_chKey_Damage)
        if (chKey >= 0 && damage >= 1) ranking.push_back(chKey);
    Sort(ranking);
    return ranking;
}

// ==== the board

void Dashboard::BtnONDashBoard()
{
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
    b_isOpen = true;
    RereshDashbordData(_typeID);
}

void Dashboard::BtnOFFDashBoard()
{
    UIManager::uiManager->ClearBlur();
    UIManager::uiManager->SetClosePannel(*object);
    b_isOpen = false;
}

void Dashboard::BtnPage_Previous()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::page);
    // With two pages, back and forth are the same step: 1 goes to 0, and 0 goes to 1.
    RereshDashbordData(_typeID == 1 ? 0 : 1);
}

void Dashboard::OnFrame()
{
    // Summing and sorting every 30th frame is enough for the eye; at 60 frames a second that is
    // twice a second.
    if (b_isOpen && IdleModeManager::b_inBattle && engine::FrameCount() % 30 == 0) RereshDashbordData(_typeID);
}

void Dashboard::RereshDashbordData(int page)
{
    _typeID = page;
    ShowValue(GetThreeDic());
}

void Dashboard::ShowValue(const std::vector<int>& ranking)
{
    nobodyYet->SetActive(ranking.empty());
    for (size_t i = 0; i < ranks.size(); ++i) {
        const DashboardRank& rank = *ranks[i];
        // Ranks without a role get -1, which carries through the lines below: the row is hidden,
        // the table isn't indexed, and the share is 0 because -1 is never stored. With two roles
        // ranked, this starts at the third row.
        const int chKey = i < ranking.size() ? ranking[i] : -1;
        rank.object->SetActive(chKey >= 0);
        rank.tx_name->text = chKey >= 0 ? LG::St(SaveManager::me->dataTankM[chKey].name) : "";
        rank.im_head->sprite = chKey >= 0 ? UIManager::GetRoleSprite_ChKey(chKey) : sp_noRole;
        rank.tx_vaule->text = ShareText(chKey);
        rank.slider_vaule->SetValue(Share(chKey));
    }
}

}  // namespace MyGame
