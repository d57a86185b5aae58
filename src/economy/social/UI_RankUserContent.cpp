#include "economy/social/UI_RankUserContent.h"

#include <algorithm>

#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_ChildRankRole.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_RankUserContent> UI_RankUserContent::me;

const Class<UI_RankUserContent> UI_RankUserContent::listed =
    Class<UI_RankUserContent>("UI_RankUserContent")
        .Static("me", &UI_RankUserContent::me)
        .Field("tx_userName", &UI_RankUserContent::tx_userName)
        .Field("im_lordHead", &UI_RankUserContent::im_lordHead)
        .Field("grid", &UI_RankUserContent::grid)
        .Field("uI_ChildRankRoles", &UI_RankUserContent::uI_ChildRankRoles)
        .Field("obj_idlePannel", &UI_RankUserContent::obj_idlePannel)
        .Operation("BtnCloseSet", &UI_RankUserContent::BtnCloseSet);

void UI_RankUserContent::CallTeam(const std::string& userName, int lordHead, const Json& roles)
{
    Open(userName);
    ShowRole(lordHead, roles);
}

void UI_RankUserContent::CallPlayer(const std::string& userName, const std::string& playerId, int board)
{
    Open(userName);
    const auto show = [this](const Json& team) {
        ShowRole(int(LenientInt(team, "lordHead")), team.value("teamData", Json::object()));
    };
    const std::pair known(board, playerId);
    if (fetchedTeams.contains(known)) return show(fetchedTeams[known]);

    ShowRole(0, Json::object());
    obj_idlePannel->SetActive(true);
    awaitedPlayer = playerId;
    const auto onAnswer = [me = Ref(*this), show, known](const Json& answer) {
        if (!me) return;
        const bool b_awaited = me->awaitedPlayer == known.second;  // else the player looks at somebody else by now
        if (b_awaited) me->obj_idlePannel->SetActive(false);
        if (answer.is_null()) return LogError("no team of player " + known.second);
        const Json& team = me->fetchedTeams[known] = BackendManager::jsonStringToHashtable(answer);
        if (b_awaited) show(team);
    };
    BackendManager::me->Ask("GetPlayerTeamData", {{"rc_playerid", playerId}, {"rc_getType", "rank"}}, onAnswer,
                            {"服务器出错获取[排行]失败！"});
}

void UI_RankUserContent::Open(const std::string& userName)
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    tx_userName->text = userName;
    obj_idlePannel->SetActive(false);
    awaitedPlayer.clear();
}

std::vector<Json> UI_RankUserContent::HighestFirst(const Json& roles)
{
    std::vector<Json> sorted(roles.begin(), roles.end());
    std::ranges::stable_sort(sorted, std::greater(), [](const Json& role) { return LenientInt(role, "level"); });
    return sorted;
}

void UI_RankUserContent::ShowRole(int lordHead, const Json& roles)
{
    im_lordHead->sprite = UIManager::GetLordHeadSprite(lordHead);
    const std::vector<Json> sorted = HighestFirst(roles);
    for (size_t card = 0; card < uI_ChildRankRoles.size(); ++card) {
        uI_ChildRankRoles[card]->object->SetActive(card < sorted.size());
        if (card < sorted.size()) uI_ChildRankRoles[card]->SetOneRole(sorted[card]);
    }
    UIManager::RestGrid(*grid);
}

void UI_RankUserContent::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

}  // namespace MyGame
