/*
 * Fills one row of a leaderboard from one entry of Json. SetMe tells the two shapes of entry apart
 * by "Profile" and hands over to ShowStanding or ShowClear. Both put a handler on btn_look that
 * opens the player's team through the callbacks of UI_RankUserContent. As each call adds a
 * handler, UI_Rank calls SetMe once for each new row.
 */
#include "economy/social/UI_RankChild.h"

#include "economy/social/UI_RankUserContent.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_RankChild> UI_RankChild::listed = Class<UI_RankChild>("UI_RankChild")
                                                     .Field("tx_point", &UI_RankChild::tx_point)
                                                     .Field("tx_allDamage", &UI_RankChild::tx_allDamage)
                                                     .Field("tx_rank", &UI_RankChild::tx_rank)
                                                     .Field("tx_userName", &UI_RankChild::tx_userName)
                                                     .Field("im_rankType", &UI_RankChild::im_rankType)
                                                     .Field("im_rank123", &UI_RankChild::im_rank123)
                                                     .Field("im_heads", &UI_RankChild::im_heads)
                                                     .Field("btn_look", &UI_RankChild::btn_look);

void UI_RankChild::SetMe(const Json& thisUserData, int board, int rank)
{
    im_rankType->sprite = UIManager::GetRankTypeSprite(board);
    if (thisUserData.contains("Profile"))
        ShowStanding(thisUserData, board, rank);
    else
        ShowClear(thisUserData, board);
}

void UI_RankChild::ShowStanding(const Json& entry, int board, int rank)
{
    const Json& profile = Member(entry, "Profile");
    const std::string userName = profile.value("DisplayName", "??");
    tx_userName->text = userName;
    tx_point->text = LenientText(entry, "StatValue");
    // Ranks 0 to 2 get a medal in place of the number; rank 3 is the first with a number and reads
    // "4".
    if (rank < 3) im_rank123->sprite = UIManager::GetRankQiZhiSprite(rank);
    im_rank123->object->SetActive(rank < 3);
    tx_rank->text = rank < 3 ? "" : std::to_string(rank + 1);
    // Name and profile are copied, as the entry may be gone when the button is pressed. The name
    // goes first because the second call draws it. The portrait is 0 here; the real one comes with
    // the fetched team.
    btn_look->pressed.Add(*this, [userName, profile, board] {
        UI_RankUserContent::Ac_SetLoardName(0, userName);
        UI_RankUserContent::Ac_CallMe(profile, true, board);
    });
}

// The entry holds the whole team, so false is passed on and nothing has to be fetched.
void UI_RankChild::ShowClear(const Json& entry, int board)
{
    const std::string userName = entry.value("userName", "??");
    const Json roleHas = Member(entry, "role");
    tx_userName->text = userName;
    tx_point->text = LenientText(entry, "teamLevel");
    tx_allDamage->text = LenientText(entry, "allDamage");
    SetHeadImage(roleHas);
    btn_look->pressed.Add(*this, [userName, lordHead = int(LenientInt(entry, "lordHead")), roleHas, board] {
        UI_RankUserContent::Ac_SetLoardName(lordHead, userName);
        UI_RankUserContent::Ac_CallMe(roleHas, false, board);
    });
}

void UI_RankChild::SetHeadImage(const Json& roleHas)
{
    const std::vector<Json> roles = UI_RankUserContent::HighestFirst(roleHas);
    // With 2 roles and 5 heads, the last three heads are switched off. If there are more roles
    // than heads, the lowest ones are left out.
    for (size_t place = 0; place < im_heads.size(); ++place) {
        im_heads[place]->object->SetActive(place < roles.size());
        if (place < roles.size())
            im_heads[place]->sprite = UIManager::GetRoleSprite_ChKey(int(LenientInt(roles[place], "tankLine")));
    }
}

}  // namespace MyGame
