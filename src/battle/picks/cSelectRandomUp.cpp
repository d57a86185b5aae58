#include "battle/picks/cSelectRandomUp.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/picks/cRandomTalentSkill.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "economy/services/ADManager.h"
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

using engine::Image;
using engine::Text;

const engine::Class<cSelectRandomUp> cSelectRandomUp::listed =
    engine::Class<cSelectRandomUp>("cSelectRandomUp")
        .Field("heads", &cSelectRandomUp::heads)
        .Field("btn_AD", &cSelectRandomUp::btn_AD)
        .Field("tx_ADCount", &cSelectRandomUp::tx_ADCount)
        .Field("cRandomTalentSkill", &cSelectRandomUp::cRandomTalentSkill);

void cSelectRandomUp::ShowRoleUpSelect()
{
    std::vector<int> candidates;
    for (const int line : TeamDataManager::me->dic_TeamDataOtherMode["season"])
        if (!SaveManager::me->B_IsGroundTank(line) && !B_BattleLevelIsMax(line)) candidates.push_back(line);
    if (candidates.empty()) {
        engine::LogError("池子不够用");
        ClearMe();
        return;
    }

    const std::vector<int> offers = EnemyOpen::b_isFirstGuide
                                        ? std::vector{16, 20, 14}  // whom the lessons have brought
                                        : GetWeightedRandomSelection(std::move(candidates), int(heads.size()));
    for (int i = 0; i < int(heads.size()); ++i) {
        heads[i]->SetActive(i < int(offers.size()));
        if (i < int(offers.size())) ShowOffer(*heads[i], offers[i], i + 2);
    }
    ShowRedrawButton(*this, *btn_AD, *tx_ADCount, ADCount, [this] { ShowRoleUpSelect(); });

    GameManager::HoldBattle(*this);
    object->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*object);
}

std::vector<int> cSelectRandomUp::GetWeightedRandomSelection(std::vector<int> lines, int count)
{
    auto& offered = kCreatRandomRoleManager::selectionCount;
    auto& offeredAt = kCreatRandomRoleManager::positionHistory;

    std::vector<int> drawn;
    for (int place = 0; place < count && !lines.empty(); ++place) {
        const auto weight = [&](int line) { return 1.f / ((offeredAt[line][place] + 1) * (offered[line] + 1)); };
        float sum = 0;
        for (const int line : lines) sum += weight(line);

        float left = engine::RandomFloat(0, sum);
        const auto chosen = std::ranges::find_if(lines, [&](int line) { return (left -= weight(line)) <= 0; });
        if (chosen == lines.end()) continue;

        drawn.push_back(*chosen);
        ++offered[*chosen];
        ++offeredAt[*chosen][place];
        lines.erase(chosen);
    }
    return drawn;
}

void cSelectRandomUp::ShowOffer(engine::Object& head, int _chKey, int _addLevel)
{
    const auto image = [&](const char* name) { return head.Find(name)->Get<Image>(); };
    const int quality = SaveManager::me->GetTankQuality(_chKey);
    image("im_quality")->sprite = UIManager::GetRoleCardBG(quality);
    image("im_role_body")->sprite = UIManager::GetRoleSprite3D_ChKey(_chKey);
    image("im_roleShadow")->sprite = UIManager::GetRoleShadow_Sprite(quality);
    const auto write = [&](const char* name, const std::string& text) { head.Find(name)->Get<Text>()->text = text; };
    write("tx_name", LG::St(SaveManager::me->dataTankM[_chKey].name));
    write("tx_attack", UIManager::ReturnAtkModeText(_chKey));
    write("tx_zhanliInt", UIManager::ToThousand(_GetZhanDouLi(_chKey)));

    // The bar shows the way through ten levels.
    const int level = SaveManager::me->Get_ChKey_InBattleLevel(_chKey);
    const int newLevel = std::min(level + _addLevel, kCreatRandomRoleManager::_baseMaxRoleLevel);
    write("tx_NowLevel", std::to_string(level));
    write("tx_newLevel", std::to_string(newLevel));
    image("im_sliderLight")->amount = (level % 10) * 0.1f;
    image("im_sliderLightUp")->amount = newLevel / 10 > level / 10 ? 1 : (newLevel % 10) * 0.1f;
    head.Find("im_activeSkill")->SetActive(B_CanCallRandomSkill(newLevel, level));

    auto& pressed = head.Find("Btn_Select")->Get<engine::Button>()->pressed;
    pressed.Set(*this, [=, this] { SelectOne(_chKey, _addLevel); });
}

void cSelectRandomUp::SelectOne(int _chKey, int _addLevel)
{
    ClearMe();
    AddLevel(_chKey, _addLevel);
    kCreatRandomRoleManager::AC_RefreshLevelBox();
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
    GameManager::ReleaseBattle(*this);
    UIManager::uiManager->SetChildClosePannel(*object);
}

bool cSelectRandomUp::B_CanCallRandomSkill(int _newLevel, int _oldLevel) { return _newLevel / 10 > _oldLevel / 10; }

bool cSelectRandomUp::B_BattleLevelIsMax(int _chKey)
{
    return SaveManager::me->Get_ChKey_InBattleLevel(_chKey) >= kCreatRandomRoleManager::_baseMaxRoleLevel;
}

int cSelectRandomUp::_GetZhanDouLi(int _chKey)
{
    int stars = 0;
    for (const engine::Ref<TankAI>& tank : GameManager::list_inBattleTanks)
        if (tank->chKey == _chKey) stars += tank->_battleStar + 1;
    return stars * (3 * SaveManager::me->GetTankQuality(_chKey) + 3) * 100;
}

// ==== drawing again

void ShowRedrawButton(engine::Component& panel, engine::Button& button, engine::Text& tx_count, int& count,
                      std::function<void()> drawAgain)
{
    constexpr int most = 3;
    tx_count.text = std::to_string(count) + "/" + std::to_string(most);
    UIManager::SetImageGray(*button.object->Get<Image>(), count >= most);
    button.pressed.Clear();
    if (count >= most) return;

    button.pressed.Add(panel, [&panel, &count, drawAgain] {
        ADManager::me->ShowRewardedVideo_Action(panel, [&count, drawAgain] {
            ++count;
            SaveManager::me->AddTaskMainAndSave(TaskType::ADCount);
            drawAgain();
        });
    });
}

}  // namespace MyGame
