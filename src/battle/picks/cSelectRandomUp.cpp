#include "battle/picks/cSelectRandomUp.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/picks/PickRedraw.h"
#include "battle/picks/cRandomTalentSkill.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/TeamDataManager.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

const engine::Class<LevelPickOffer> LevelPickOffer::listed =
    engine::Class<LevelPickOffer>("LevelPickOffer")
        .Field("im_quality", &LevelPickOffer::im_quality)
        .Field("im_role", &LevelPickOffer::im_role)
        .Field("im_roleShadow", &LevelPickOffer::im_roleShadow)
        .Field("im_role_body", &LevelPickOffer::im_role_body)
        .Field("tx_name", &LevelPickOffer::tx_name)
        .Field("tx_attack", &LevelPickOffer::tx_attack)
        .Field("tx_zhanliInt", &LevelPickOffer::tx_zhanliInt)
        .Field("tx_NowLevel", &LevelPickOffer::tx_NowLevel)
        .Field("tx_newLevel", &LevelPickOffer::tx_newLevel)
        .Field("im_sliderLight", &LevelPickOffer::im_sliderLight)
        .Field("im_sliderLightUp", &LevelPickOffer::im_sliderLightUp)
        .Field("im_activeSkill", &LevelPickOffer::im_activeSkill)
        .Field("Btn_Select", &LevelPickOffer::Btn_Select);

const engine::Class<cSelectRandomUp> cSelectRandomUp::listed =
    engine::Class<cSelectRandomUp>("cSelectRandomUp")
        .Field("heads", &cSelectRandomUp::heads)
        .Field("btn_AD", &cSelectRandomUp::btn_AD)
        .Field("cRandomTalentSkill", &cSelectRandomUp::cRandomTalentSkill)
        .Operation("ADClick", &cSelectRandomUp::ADClick);

void cSelectRandomUp::ShowRoleUpSelect()
{
    dic_chKey_getLevel.clear();
    const std::vector<int>& team = TeamDataManager::SeasonTeam();
    std::vector<int> candidates;
    for (const int line : team)
        if (!SaveManager::me->B_IsGroundTank(line) && !B_BattleLevelIsMax(line)) candidates.push_back(line);
    if (candidates.empty()) {
        engine::LogError(team.empty() ? "teamChKeys.Count <= 0" : "池子不够用");  // nothing is left to draw from
        ClearMe();
        return;
    }

    const std::vector<int> offers = EnemyOpen::b_isFirstGuide
                                        ? FirstStageGuide::me->OfferedRoles()  // whom the lessons have brought
                                        : GetWeightedRandomSelection(std::move(candidates), int(heads.size()));
    for (int i = 0; i < int(heads.size()); ++i) {
        heads[i]->object->SetActive(i < int(offers.size()));
        if (i >= int(offers.size())) continue;
        SetGetLevel(offers[i], *heads[i], i);
        ShowOffer(offers[i], *heads[i]);
    }
    btn_AD->object->SetActive(!EnemyOpen::b_isFirstGuide && offers.size() > 1);  // else it would draw the same
    btn_AD->Show();

    GameManager::gameManager->HoldForPick(*this);
    object->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*object);
}

std::vector<int> cSelectRandomUp::GetWeightedRandomSelection(std::vector<int> mathChKeys, int count)
{
    auto& offered = kCreatRandomRoleManager::selectionCount;
    auto& offeredAt = kCreatRandomRoleManager::positionHistory;

    std::vector<int> drawn;
    for (int place = 0; place < count && !mathChKeys.empty(); ++place) {
        const auto weight = [&](int line) { return 1.f / ((offeredAt[line][place] + 1) * (offered[line] + 1)); };
        float sum = 0;
        for (const int line : mathChKeys) sum += weight(line);

        float left = engine::RandomFloat(0, sum);
        const auto chosen = std::ranges::find_if(mathChKeys, [&](int line) { return (left -= weight(line)) <= 0; });
        if (chosen == mathChKeys.end()) continue;

        drawn.push_back(*chosen);
        ++offered[*chosen];
        ++offeredAt[*chosen][place];
        mathChKeys.erase(chosen);
    }
    return drawn;
}

void cSelectRandomUp::ShowOffer(int _chKey, LevelPickOffer& head)
{
    const int quality = SaveManager::me->GetTankQuality(_chKey);
    head.im_quality->sprite = UIManager::GetRoleQuality_A_Sprite(quality);
    head.im_role->sprite = UIManager::GetRoleSpriteCard_ChKey(_chKey);
    head.im_role_body->sprite = UIManager::GetRoleSprite3D_ChKey(_chKey);
    head.im_roleShadow->sprite = UIManager::GetRoleShadow_Sprite(quality);
    head.tx_name->text = LG::St(SaveManager::me->dataTankM[_chKey].name);
    head.tx_attack->text = UIManager::ReturnAtkModeText(_chKey);
    head.tx_zhanliInt->text = std::to_string(_GetZhanDouLi(_chKey));
    head.Btn_Select->pressed.Set(*this, [=, this] { SelectOne(_chKey); });
    head.Btn_Select->Renew();
}

void cSelectRandomUp::SetGetLevel(int _chKey, LevelPickOffer& head, int i)
{
    dic_chKey_getLevel[_chKey] = GetAddLevel(i);
    const int level = SaveManager::me->Get_ChKey_InBattleLevel(_chKey);
    const int newLevel = std::min(level + GetAddLevel(i), kCreatRandomRoleManager::_baseMaxRoleLevel);
    head.tx_NowLevel->text = std::to_string(level);
    head.tx_newLevel->text = std::to_string(newLevel);
    head.im_activeSkill->SetActive(B_CanCallRandomSkill(newLevel, level));
    SetSliderShow(level, newLevel, head);
}

void cSelectRandomUp::SetSliderShow(int _oldLevel, int _newLevel, LevelPickOffer& head)
{
    head.im_sliderLight->amount = (_oldLevel % 10) * 0.1f;
    head.im_sliderLightUp->amount = IsNextEvenRange(_oldLevel, _newLevel) ? 1 : (_newLevel % 10) * 0.1f;
}

void cSelectRandomUp::SelectOne(int _chKey)
{
    const int levels = ValueOr(dic_chKey_getLevel, _chKey, 0);
    if (levels == 0) return;
    ClearMe();
    AddLevel(_chKey, levels);
    kCreatRandomRoleManager::AC_RefreshLevelBox();
}

// The battle may be over before the ad is.
void cSelectRandomUp::ADClick()
{
    btn_AD->WatchAd([this] {
        if (B_IsOpen()) ShowRoleUpSelect();
    });
}

void cSelectRandomUp::ClearADCount() { btn_AD->ClearADCount(); }

void cSelectRandomUp::FollowTeam()
{
    const auto b_left = [](const auto& offer) { return !TeamDataManager::me->B_InTeam(offer.first); };
    if (std::ranges::any_of(dic_chKey_getLevel, b_left)) ShowRoleUpSelect();
}

void cSelectRandomUp::LevelBoxSelectOne(int _chKey) { AddLevel(_chKey, 1); }

void cSelectRandomUp::AddLevel(int _chKey, int _addLevel)
{
    const int oldLevel = SaveManager::me->Get_ChKey_InBattleLevel(_chKey);
    const int newLevel = std::min(oldLevel + _addLevel, kCreatRandomRoleManager::_baseMaxRoleLevel);
    SaveManager::me->dic_ChKey_BattleLevel[_chKey] = newLevel;
    GameManager::gameManager->TankAttReset(_chKey);
    GameManager::gameManager->CallTankLevelUpEffect(_chKey);
    if (B_CanCallRandomSkill(newLevel, oldLevel)) cRandomTalentSkill->ShowRandomSkill(_chKey);
}

void cSelectRandomUp::ClearMe()
{
    dic_chKey_getLevel.clear();
    GameManager::ReleaseBattle(*this);
    UIManager::uiManager->SetChildClosePannel(*object);
}

bool cSelectRandomUp::B_BattleLevelIsMax(int _chKey)
{
    return SaveManager::me->Get_ChKey_InBattleLevel(_chKey) >= kCreatRandomRoleManager::_baseMaxRoleLevel;
}

// Of the fallen, too: they stand up when the battle goes on.
int cSelectRandomUp::_GetZhanDouLi(int _chKey)
{
    int stars = 0;
    for (const engine::Ref<MapCube>& slot : MapCubeParent::me->AllSlots())
        if (slot->tankAI && slot->tankAI->chKey == _chKey) stars += slot->tankAI->_battleStar + 1;
    return stars * (3 * SaveManager::me->GetTankQuality(_chKey) + 3) * 100;
}

}  // namespace MyGame
