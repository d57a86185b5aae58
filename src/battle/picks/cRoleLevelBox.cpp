#include "battle/picks/cRoleLevelBox.h"

#include <algorithm>
#include <ranges>

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/hud/Dashboard.h"
#include "battle/picks/cSelectRandomUp.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<cRoleLevelBox> cRoleLevelBox::listed =
    engine::Class<cRoleLevelBox>("cRoleLevelBox")
        .Field("heads", &cRoleLevelBox::heads)
        .Field("cSelectRandomUp", &cRoleLevelBox::cSelectRandomUp);

void cRoleLevelBox::InitMe()
{
    lines.clear();
    for (const int line : std::views::reverse(TeamDataManager::me->dic_TeamDataOtherMode["season"]))
        if (!SaveManager::me->B_IsGroundTank(line) && lines.size() < heads.size()) lines.push_back(line);

    for (size_t i = 0; i < heads.size(); ++i) {
        heads[i]->SetActive(i < lines.size());
        if (i >= lines.size()) continue;

        const int line = lines[i];
        heads[i]->Find("roleIcon")->Get<engine::Image>()->sprite = UIManager::GetRoleSprite_ChKey(line);
        heads[i]->Find("roleQuality")->Get<engine::Image>()->sprite =
            UIManager::GetRoleQualityBG_Dashbord(SaveManager::me->GetTankQuality(line));
        auto& pressed = heads[i]->Get<engine::Button>()->pressed;
        pressed.Set(*this, [=, this] { BtnSelecMe(line); });
    }
    RefreshMe();
}

void cRoleLevelBox::RefreshMe()
{
    for (size_t i = 0; i < lines.size(); ++i) {
        heads[i]->Find("tx_nowLevel")->Get<engine::Text>()->text =
            "L." + std::to_string(SaveManager::me->Get_ChKey_InBattleLevel(lines[i]));
        heads[i]->Find("im_canUp")->SetActive(B_CanLevelUp(lines[i]));
    }
}

// The first lessons need their points.
bool cRoleLevelBox::B_CanLevelUp(int _chKey)
{
    return !EnemyOpen::b_isFirstGuide &&
           kCreatRandomRoleManager::me->B_CanPay(kCreatRandomRoleManager::levelUpNeedPoint) &&
           !MyGame::cSelectRandomUp::B_BattleLevelIsMax(_chKey);
}

void cRoleLevelBox::BtnSelecMe(int _chKey)
{
    if (!B_CanLevelUp(_chKey)) return;

    cSelectRandomUp->LevelBoxSelectOne(_chKey);
    kCreatRandomRoleManager::me->MinusCount(kCreatRandomRoleManager::levelUpNeedPoint);
}

void cRoleLevelBox::OnFrame()
{
    if (IdleModeManager::b_inBattle && engine::FrameCount() % 30 == 0) UpdateDamageRank();
}

// Whoever has done most comes first.
void cRoleLevelBox::UpdateDamageRank()
{
    std::vector<int> ranking = lines;
    Dashboard::Sort(ranking);
    for (const int line : ranking) {
        engine::Object& head = *heads[std::ranges::find(lines, line) - lines.begin()];
        head.SetLast();
        head.Find("tx_damage")->Get<engine::Text>()->text = Dashboard::ShareText(line);
        head.Find("slider_vaule")->Get<engine::Slider>()->SetValue(Dashboard::Share(line));
    }
}

}  // namespace MyGame
