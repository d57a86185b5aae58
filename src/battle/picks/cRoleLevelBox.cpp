#include "battle/picks/cRoleLevelBox.h"

#include <ranges>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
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

const engine::Class<RoleLevelHead> RoleLevelHead::listed = engine::Class<RoleLevelHead>("RoleLevelHead")
                                                               .Field("roleIcon", &RoleLevelHead::roleIcon)
                                                               .Field("roleQuality", &RoleLevelHead::roleQuality)
                                                               .Field("tx_nowLevel", &RoleLevelHead::tx_nowLevel)
                                                               .Field("tx_damage", &RoleLevelHead::tx_damage)
                                                               .Field("slider_vaule", &RoleLevelHead::slider_vaule)
                                                               .Field("im_canUp", &RoleLevelHead::im_canUp);

const engine::Class<cRoleLevelBox> cRoleLevelBox::listed =
    engine::Class<cRoleLevelBox>("cRoleLevelBox")
        .Field("heads", &cRoleLevelBox::heads)
        .Field("cSelectRandomUp", &cRoleLevelBox::cSelectRandomUp);

std::vector<int> cRoleLevelBox::RolesOfTeam() const
{
    std::vector<int> lines;
    for (const int line : std::views::reverse(TeamDataManager::SeasonTeam()))
        if (!SaveManager::me->B_IsGroundTank(line) && lines.size() < heads.size()) lines.push_back(line);
    return lines;
}

void cRoleLevelBox::InitMe()
{
    dic_head_chKey = RolesOfTeam();
    dic_tankLine_headTransform.clear();
    for (int i = 0; i < int(heads.size()); ++i) {
        heads[i]->object->SetActive(i < int(dic_head_chKey.size()));
        if (i < int(dic_head_chKey.size())) SetHead(i, dic_head_chKey[i]);
    }
    UpdateDamageRank();
}

void cRoleLevelBox::SetHead(int i, int _chKey)
{
    RoleLevelHead& head = *heads[i];
    dic_tankLine_headTransform[_chKey] = head;
    head.roleIcon->sprite = UIManager::GetRoleSprite_ChKey(_chKey);
    head.roleQuality->sprite = UIManager::GetRoleQualityBG_Dashbord(SaveManager::me->GetTankQuality(_chKey));
    head.Get<engine::Button>()->pressed.Set(*this, [=, this] { BtnSelecMe(_chKey); });
    SetNowLevel(i, _chKey);
}

void cRoleLevelBox::RefreshMe()
{
    if (dic_head_chKey != RolesOfTeam()) return InitMe();  // changed in the lobby
    for (int i = 0; i < int(dic_head_chKey.size()); ++i) SetNowLevel(i, dic_head_chKey[i]);
}

void cRoleLevelBox::SetNowLevel(int i, int _chKey)
{
    heads[i]->tx_nowLevel->text = "L." + std::to_string(SaveManager::me->Get_ChKey_InBattleLevel(_chKey));
    heads[i]->im_canUp->SetActive(B_CanLevelUp(_chKey));
}

// The first lessons need their points, and an empty field needs roles.
bool cRoleLevelBox::B_CanLevelUp(int _chKey)
{
    return !EnemyOpen::b_isFirstGuide && !GameManager::list_inBattleTanks.empty() &&
           kCreatRandomRoleManager::me->B_CanUpOneLevelRole() && !MyGame::cSelectRandomUp::B_BattleLevelIsMax(_chKey);
}

void cRoleLevelBox::BtnSelecMe(int _chKey)
{
    toStay = 3;
    if (!B_CanLevelUp(_chKey)) return;

    cSelectRandomUp->LevelBoxSelectOne(_chKey);
    kCreatRandomRoleManager::me->MinusCount_LevelBox();
}

void cRoleLevelBox::OnFrame()
{
    if (!SaveManager::gamePause) toStay -= engine::RealFrameTime();
    if (!IdleModeManager::b_inBattle || engine::FrameCount() % 30 != 0) return;
    RefreshMe();
    UpdateDamageRank();
}

// Whoever has done most comes first, but no head leaves a finger that goes on tapping it.
void cRoleLevelBox::UpdateDamageRank()
{
    std::vector<int> ranking = dic_head_chKey;
    Dashboard::Sort(ranking);
    for (const int line : ranking) {
        RoleLevelHead& head = *dic_tankLine_headTransform[line];
        if (toStay <= 0) head.object->SetLast();
        head.tx_damage->text = Dashboard::ShareText(line);
        head.slider_vaule->SetValue(Dashboard::Share(line));
    }
}

}  // namespace MyGame
