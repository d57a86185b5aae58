#include "battle/picks/cRandomTalentSkill.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/picks/cSelectRandomUp.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::Image;
using engine::Text;

const engine::Class<cRandomTalentSkill> cRandomTalentSkill::listed =
    engine::Class<cRandomTalentSkill>("cRandomTalentSkill")
        .Field("heads", &cRandomTalentSkill::heads)
        .Field("btn_AD", &cRandomTalentSkill::btn_AD)
        .Field("tx_ADCount", &cRandomTalentSkill::tx_ADCount);

void cRandomTalentSkill::ShowRandomSkill(int _chKey)
{
    std::vector<int> pool = UIManager::StringToIntList(SaveManager::me->dataTankM[_chKey].talent3Select1s);
    for (const int taken : kCreatRandomRoleManager::dic_chKey_getSkills[_chKey]) std::erase(pool, taken);
    if (pool.empty()) {
        engine::LogError("池子不够用");
        ClearMe();
        return;
    }

    for (const engine::Ref<engine::Object>& head : heads) {
        head->SetActive(!pool.empty());
        if (pool.empty()) continue;
        const auto drawn = pool.begin() + engine::RandomInt(0, int(pool.size()));
        ShowOffer(*head, _chKey, *drawn);
        pool.erase(drawn);
    }
    ShowRedrawButton(*this, *btn_AD, *tx_ADCount, ADCount, [=, this] { ShowRandomSkill(_chKey); });

    GameManager::HoldBattle(*this);
    object->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*object);
}

// A description may be one for all roles, or a list of "role line=term".
static std::string GetDes(const TraitsDataClass& talent, int _chKey)
{
    std::string term = talent.description;
    if (term.find('|') != std::string::npos) {
        const std::vector<std::string> terms = UIManager::StringToStringList(term);
        const std::string wanted = std::to_string(_chKey) + "=";
        const auto own =
            std::ranges::find_if(terms, [&](const std::string& entry) { return entry.starts_with(wanted); });
        term = own == terms.end() ? terms.front() : own->substr(wanted.size());
    }
    return UIManager::ReplaceF1(LG::St(term), std::to_string(std::lround(talent._float * 100)) + "%");
}

void cRandomTalentSkill::ShowOffer(engine::Object& head, int _chKey, int _skillD)
{
    const TraitsDataClass& talent = SaveManager::me->dataTalent3Select1[_skillD];
    const auto image = [&](const char* name) { return head.Find(name)->Get<Image>(); };
    image("im_role_body")->sprite = UIManager::GetRoleSprite3D_ChKey(_chKey);
    image("im_roleShadow")->sprite = UIManager::GetRoleShadow_Sprite(SaveManager::me->GetTankQuality(_chKey));
    image("im_skillIcon")->sprite = UIManager::GetTSkillSprite(_skillD);
    head.Find("tx_Des")->Get<Text>()->text = GetDes(talent, _chKey);
    head.Find("tx_Title")->Get<Text>()->text = LG::St(talent.name);

    auto& pressed = head.Find("Btn_Select")->Get<engine::Button>()->pressed;
    pressed.Set(*this, [=, this] { SelectOne(_chKey, _skillD); });
}

void cRandomTalentSkill::SelectOne(int _chKey, int _skillD)
{
    SaveManager::me->dic_ChKey_BattleSkill[_chKey].push_back(_skillD);
    kCreatRandomRoleManager::dic_chKey_getSkills[_chKey].push_back(_skillD);
    GameManager::gameManager->TankAttReset(_chKey);
    GameManager::gameManager->CallTankLevelUpEffect(_chKey);
    ClearMe();
}

void cRandomTalentSkill::ClearMe()
{
    GameManager::ReleaseBattle(*this);
    object->SetActive(false);
}

}  // namespace MyGame
