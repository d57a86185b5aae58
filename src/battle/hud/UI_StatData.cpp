/*
 * Lists the season's team by damage done, with each role's share taken from the static totals of
 * Dashboard. The button handler of GameManager makes the panel, has AwakeSetMe fill it and then
 * opens it. While it is open, OnFrame fills it again at intervals, so roles change rows as the
 * ranking changes.
 */
#include "battle/hud/UI_StatData.h"

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/hud/Dashboard.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<UI_StatDataChild> UI_StatDataChild::listed =
    engine::Class<UI_StatDataChild>("UI_StatDataChild")
        .Field("im_head", &UI_StatDataChild::im_head)
        .Field("tx_name", &UI_StatDataChild::tx_name)
        .Field("tx_level", &UI_StatDataChild::tx_level)
        .Field("tx_damage", &UI_StatDataChild::tx_damage)
        .Field("slider_Damage", &UI_StatDataChild::slider_Damage)
        .Field("tx_bear", &UI_StatDataChild::tx_bear)
        .Field("tx_heal", &UI_StatDataChild::tx_heal)
        .Field("slider_Bear", &UI_StatDataChild::slider_Bear)
        .Field("slider_Heal", &UI_StatDataChild::slider_Heal);

const engine::Class<UI_StatData> UI_StatData::listed =
    engine::Class<UI_StatData>("UI_StatData")
        .Field("uI_StatDataChildrens", &UI_StatData::uI_StatDataChildrens)
        .Operation("BtnCloseStatDataPannel", &UI_StatData::BtnCloseStatDataPannel);

void GameManager::BtnCallStatDataPannel()
{
    // The copy is made on the first call and kept, so later calls only fill and open it again.
    if (!statDataPannelSave) statDataPannelSave = statDataCach->Copy(&*MainCanvas(BattleCanvas::panels).object);
    // Filling comes before opening, so the panel doesn't appear with the numbers of its last
    // showing.
    statDataPannelSave->Get<UI_StatData>()->AwakeSetMe();
    UIManager::uiManager->SetChildOpenPannel(*statDataPannelSave);
    statDataPannelSave->SetLast();
}

void UI_StatData::AwakeSetMe()
{
    std::vector<int> team = TeamDataManager::SeasonTeam();
    // The cut to the number of rows comes before the sort, so it goes by the order of the team and
    // not by damage.
    if (team.size() > uI_StatDataChildrens.size()) team.resize(uI_StatDataChildrens.size());
    // Before the first hit all count as 0, and the stable sort leaves the team in its own order.
    Dashboard::Sort(team);
    for (size_t i = 0; i < uI_StatDataChildrens.size(); ++i) {
        const UI_StatDataChild& row = *uI_StatDataChildrens[i];
        row.object->SetActive(i < team.size());
        // A spare row is already hidden, and team has no entry for it to read.
        if (i >= team.size()) continue;

        row.im_head->sprite = UIManager::GetRoleSprite_ChKey(team[i]);
        row.tx_name->text = LG::St(SaveManager::me->dataTankM[team[i]].name);
        row.tx_level->text = LG::St("L_level") + std::to_string(SaveManager::me->Get_ChKey_InBattleLevel(team[i]));
        row.tx_damage->text = Dashboard::ShareText(team[i]);
        row.slider_Damage->SetValue(Dashboard::Share(team[i]));
    }
}

// Together with the heads below it.
void UI_StatData::OnFrame()
{
    // The frame test comes first, so the panel's state is asked for only on every 30th frame.
    if (engine::FrameCount() % 30 == 0 && UIManager::uiManager->IsOpen(*object)) AwakeSetMe();
}

void UI_StatData::BtnCloseStatDataPannel() { UIManager::uiManager->SetChildClosePannel(*object); }

}  // namespace MyGame
