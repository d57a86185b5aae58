/*
 * Shows another player's team on a panel that the rows reach only through two static callbacks,
 * bound in OnCreated. The first stores portrait and name, the second opens the panel with a team
 * that is given, remembered or fetched. Fetched teams are kept by board and player, and awaited
 * names the one player whose answer may still be drawn.
 */
#include "economy/social/UI_RankUserContent.h"

#include <algorithm>

#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_ChildRankRole.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Callback<int, std::string> UI_RankUserContent::Ac_SetLoardName;
Callback<Json, bool, int> UI_RankUserContent::Ac_CallMe;

const Class<UI_RankUserContent> UI_RankUserContent::listed =
    Class<UI_RankUserContent>("UI_RankUserContent")
        .Field("tx_userName", &UI_RankUserContent::tx_userName)
        .Field("im_lordHead", &UI_RankUserContent::im_lordHead)
        .Field("box", &UI_RankUserContent::box)
        .Field("grid", &UI_RankUserContent::grid)
        .Field("uI_ChildRankRoles", &UI_RankUserContent::uI_ChildRankRoles)
        .Field("obj_idlePannel", &UI_RankUserContent::obj_idlePannel)
        .Operation("BtnCloseSet", &UI_RankUserContent::BtnCloseSet);

void UI_RankUserContent::OnCreated()
{
    Ac_SetLoardName.Bind(*this, &UI_RankUserContent::SetLordNameAndID);
    Ac_CallMe.Bind(*this, &UI_RankUserContent::CallMe);
}

void UI_RankUserContent::SetLordNameAndID(int lordID, std::string name)
{
    _lordID = lordID;
    userName = std::move(name);
}

void UI_RankUserContent::CallMe(Json has, bool frmBackendData, int typeID)
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    tx_userName->text = userName;
    obj_idlePannel->SetActive(false);
    // An answer still on its way for an earlier player now no longer matches, so it can't draw
    // over this one.
    awaited = {};
    if (!frmBackendData) return ShowRole(_lordID, has);

    const Player player(typeID, LenientText(has, "PlayerId"));
    // The board is part of the key: a player looked at on boards 1 and 3 is fetched once for each.
    if (fetchedTeams.contains(player)) return ShowFetched(fetchedTeams[player]);

    ShowRole(0, Json::object());  // not the team of the player before
    obj_idlePannel->SetActive(true);
    awaited = player;
    const auto onAnswer = [this, player](const Json& answer) { Cloud_ToGetThisUserData_OverSet(answer, player); };
    BackendManager::me->Ask("GetPlayerTeamData", {{"rc_playerid", player.second}, {"rc_getType", "rank"}},
                            BackendManager::me->WhileThisLasts(*this, onAnswer),
                            {"服务器出错获取[排行]失败！"});  // the team was not fetched
}

void UI_RankUserContent::Cloud_ToGetThisUserData_OverSet(const Json& answer, const Player& player)
{
    const bool b_awaited = awaited == player;  // else somebody else is looked at by now
    if (b_awaited) obj_idlePannel->SetActive(false);
    // Nothing is remembered after a null answer, so the next look asks again. The empty team drawn
    // by CallMe stays on view.
    if (answer.is_null()) return Log(" object re = null");

    const Json team = BackendManager::jsonStringToHashtable(answer);
    const int board = player.first;
    // A team is remembered even if somebody else is looked at by now. One from board 8 isn't, and
    // is fetched at each look.
    if (board == 1 || (board >= 3 && board <= 7)) fetchedTeams[player] = team;
    if (b_awaited) ShowFetched(team);
}

void UI_RankUserContent::ShowFetched(const Json& team)
{
    ShowRole(int(LenientInt(team, "lordHead")), team.value("teamData", Json::object()));
}

std::vector<Json> UI_RankUserContent::HighestFirst(const Json& roleHas)
{
    std::vector<Json> sorted(roleHas.begin(), roleHas.end());
    // Roles of equal level keep their order in the Json, so the same team is laid out the same way
    // each time.
    std::ranges::stable_sort(sorted, std::greater(), [](const Json& role) { return LenientInt(role, "level"); });
    return sorted;
}

constexpr int slotRows = 2;

void UI_RankUserContent::ShowRole(int lordHead, const Json& roleHas)
{
    im_lordHead->sprite = UIManager::GetLordHeadSprite(lordHead);
    const std::vector<Json> sorted = HighestFirst(roleHas);
    for (size_t card = 0; card < uI_ChildRankRoles.size(); ++card) {
        uI_ChildRankRoles[card]->object->SetActive(card < sorted.size());
        if (card < sorted.size()) uI_ChildRankRoles[card]->SetOneRole(sorted[card]);
    }
    // An empty team keeps both rows, so the panel has its full height during a fetch. Otherwise
    // the member with the most rows in use decides, which is why the cards are filled first.
    int rows = sorted.empty() ? slotRows : 0;
    for (const Ref<UI_ChildRankRole>& member : uI_ChildRankRoles)
        if (member->object->IsActiveSelf()) rows = std::max(rows, member->UsedSlotRows());
    ShowSlotRows(rows);
    UIManager::RestGrid(*grid->object);
}

// Rows in which nobody has a talent are left out.
void UI_RankUserContent::ShowSlotRows(int rows)
{
    constexpr float rowHeight = 92, boxHeight = 600, cellHeight = 468;
    // One row gives 92 less: a box of 508 and cells of 376. The sizes start from constants, not
    // from the present size, so repeated calls don't shrink the panel further.
    const float less = float(slotRows - rows) * rowHeight;
    box->SetSize({box->Size().x, boxHeight - less});
    grid->cell.y = cellHeight - less;
    for (const Ref<UI_ChildRankRole>& member : uI_ChildRankRoles) member->ShowSlotRows(rows);
}

void UI_RankUserContent::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

}  // namespace MyGame
