/*
 * Offers the reward for a rank and collects it from the backend. Button and red point appear while
 * the saved data has "rankRewards"; a press asks for the items, hands them to Rewards and erases
 * that entry.
 */
#include "economy/social/UI_RankRewardBox.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_RankRewardBox> UI_RankRewardBox::listed =
    Class<UI_RankRewardBox>("UI_RankRewardBox")
        .Field("btn_canGetRankRewardItems", &UI_RankRewardBox::btn_canGetRankRewardItems)
        .Field("redPoint", &UI_RankRewardBox::redPoint)
        .Operation("GetRankRewardItems", &UI_RankRewardBox::GetRankRewardItems);

Routine UI_RankRewardBox::AwkSet()
{
    // Empty data is taken as not loaded yet; a look too early would miss a waiting reward.
    co_await Until([] { return !SaveManager::me->dic_saveTime_data.empty(); });
    co_await Seconds(1);
    Show(SaveManager::me->dic_saveTime_data.contains("rankRewards"));
}

void UI_RankRewardBox::Show(bool b_waiting)
{
    btn_canGetRankRewardItems->SetActive(b_waiting);
    redPoint->SetActive(b_waiting);
}

void UI_RankRewardBox::GetRankRewardItems()
{
    if (UIManager::openWait) return;
    // This step holds no reference to the box, while hide tests its own first, as the box may be
    // gone when the answer comes.
    const auto book = [](const Json& answer) {
        const Json reward = BackendManager::jsonStringToHashtable(answer);
        if (!reward.contains("item")) return;
        Rewards::PopUp(Rewards::Receive(reward["item"]), LG::St("L_paihangjl"));
        SaveManager::me->dic_saveTime_data.erase("rankRewards");
    };
    const auto hide = [me = Ref(*this)] {
        if (me) me->Show(false);
    };
    BackendManager::me->AskWaiting(*this, "GetRankRewardsItems", {{"rc_get", "get"}},
                                   {book, [hide](const Json&) { hide(); }, hide});
}

}  // namespace MyGame
