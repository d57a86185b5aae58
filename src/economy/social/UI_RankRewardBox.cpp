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

void UI_RankRewardBox::ResetMe()
{
    const bool b_waiting = SaveManager::me->dic_saveTime_data.contains("rankRewards");
    btn_canGetRankRewardItems->SetActive(b_waiting);
    redPoint->SetActive(b_waiting);
}

void UI_RankRewardBox::GetRankRewardItems()
{
    if (UIManager::openWait) return;
    UIManager::openWait = true;
    const auto onAnswer = [me = Ref(*this)](const Json& answer) {
        UIManager::openWait = false;
        const Json reward = BackendManager::jsonStringToHashtable(answer);
        if (!reward.contains("item")) return;
        SaveManager::me->dic_saveTime_data.erase("rankRewards");
        Rewards::PopUp(Rewards::Receive(reward["item"]), LG::St("L_paihangjl"));
        if (me) me->ResetMe();
    };
    BackendManager::me->Ask("GetRankRewardsItems", {{"rc_get", "get"}}, onAnswer);
}

}  // namespace MyGame
