#include "battle/picks/cRandomTalentSkill.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/picks/PickRedraw.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<TalentPickOffer> TalentPickOffer::listed =
    engine::Class<TalentPickOffer>("TalentPickOffer")
        .Field("im_role_body", &TalentPickOffer::im_role_body)
        .Field("im_roleShadow", &TalentPickOffer::im_roleShadow)
        .Field("im_skillIcon", &TalentPickOffer::im_skillIcon)
        .Field("tx_Title", &TalentPickOffer::tx_Title)
        .Field("tx_Des", &TalentPickOffer::tx_Des)
        .Field("Btn_Select", &TalentPickOffer::Btn_Select);

const engine::Class<cRandomTalentSkill> cRandomTalentSkill::listed =
    engine::Class<cRandomTalentSkill>("cRandomTalentSkill")
        .Field("heads", &cRandomTalentSkill::heads)
        .Field("btn_AD", &cRandomTalentSkill::btn_AD)
        .Operation("ADClick", &cRandomTalentSkill::ADClick);

void cRandomTalentSkill::ShowRandomSkill(int _chKey)
{
    _selectChKey = _chKey;
    std::vector<int> pool = UIManager::StringToIntList(SaveManager::me->dataTankM[_chKey].talent3Select1s);
    for (const int taken : kCreatRandomRoleManager::dic_chKey_getSkills[_chKey]) std::erase(pool, taken);
    if (pool.empty()) {
        engine::LogError("池子不够用");  // nothing is left to draw from
        ClearMe();
        return;
    }

    for (const engine::Ref<TalentPickOffer>& head : heads) {
        head->object->SetActive(!pool.empty());
        if (pool.empty()) continue;
        const auto drawn = pool.begin() + engine::RandomInt(0, int(pool.size()));
        ShowOffer(*head, *drawn);
        pool.erase(drawn);
    }
    btn_AD->Show();

    GameManager::gameManager->HoldForPick(*this);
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
    return UIManager::ReplaceF1(LG::St(term),
                                engine::PrintNumber(UIManager::FloatFixLast(talent._float * 100, 0)) + "%");
}

void cRandomTalentSkill::ShowOffer(TalentPickOffer& head, int _skillD)
{
    const TraitsDataClass& talent = SaveManager::me->dataTalent3Select1[_skillD];
    head.im_role_body->sprite = UIManager::GetRoleSprite3D_ChKey(_selectChKey);
    head.im_roleShadow->sprite = UIManager::GetRoleShadow_Sprite(SaveManager::me->GetTankQuality(_selectChKey));
    head.im_skillIcon->sprite = UIManager::GetTSkillSprite(_skillD);
    head.tx_Des->text = GetDes(talent, _selectChKey);
    head.tx_Title->text = LG::St(talent.name);
    head.Btn_Select->pressed.Set(*this, [=, this] { SelectOne(_skillD); });
    head.Btn_Select->Renew();
}

void cRandomTalentSkill::SelectOne(int _skillD)
{
    SaveManager::me->dic_ChKey_BattleSkill[_selectChKey].push_back(_skillD);
    kCreatRandomRoleManager::dic_chKey_getSkills[_selectChKey].push_back(_skillD);
    GameManager::gameManager->TankAttReset(_selectChKey);
    GameManager::gameManager->CallTankLevelUpEffect(_selectChKey);
    ClearMe();
}

// The battle may be over before the ad is.
void cRandomTalentSkill::ADClick()
{
    btn_AD->WatchAd([this] {
        if (object->IsActive()) ShowRandomSkill(_selectChKey);
    });
}

void cRandomTalentSkill::ClearADCount() { btn_AD->ClearADCount(); }

void cRandomTalentSkill::ClearMe()
{
    GameManager::ReleaseBattle(*this);
    object->SetActive(false);
}

}  // namespace MyGame
