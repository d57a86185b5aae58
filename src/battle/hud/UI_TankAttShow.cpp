#include "battle/hud/UI_TankAttShow.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/Roles.h"
#include "rules/Traits.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::PrintNumber;
using engine::Ref;
using engine::Rounded;
using engine::Text;

const engine::Class<UI_TankAttShow> UI_TankAttShow::listed =
    engine::Class<UI_TankAttShow>("UI_TankAttShow")
        .Optional("btnChangeRole", &UI_TankAttShow::btnChangeRole)
        .Optional("headIcon", &UI_TankAttShow::headIcon)
        .Optional("headQuality", &UI_TankAttShow::headQuality)
        .Optional("talent_heads", &UI_TankAttShow::talent_heads)
        .Optional("IconSkill1", &UI_TankAttShow::IconSkill1)
        .Optional("tx_inBattleSkillDes", &UI_TankAttShow::tx_inBattleSkillDes)
        .Optional("att_roleNameText", &UI_TankAttShow::att_roleNameText)
        .Optional("att_qualityName", &UI_TankAttShow::att_qualityName)
        .Optional("att_level", &UI_TankAttShow::att_level)
        .Optional("att_damageWL", &UI_TankAttShow::att_damageWL)
        .Optional("att_damageYS", &UI_TankAttShow::att_damageYS)
        .Optional("att_nextDamage", &UI_TankAttShow::att_nextDamage)
        .Optional("att_rateTime", &UI_TankAttShow::att_rateTime)
        .Optional("att_crit", &UI_TankAttShow::att_crit)
        .Optional("att_critDamageP", &UI_TankAttShow::att_critDamageP)
        .Optional("att_range", &UI_TankAttShow::att_range)
        .Optional("att_upSkillDmg", &UI_TankAttShow::att_upSkillDmg)
        .Optional("att_downSkillTime", &UI_TankAttShow::att_downSkillTime);

static void Write(const Ref<Text>& label, const std::string& text)
{
    if (label) label->text = text;
}

static std::string Percent(float share) { return PrintNumber(Rounded(share * 100, 1)) + "%"; }

// 0.98 shows as 0.99.
static float Interval(float seconds)
{
    const float shown = Rounded(seconds, 2);
    return shown > 0.975f && shown < 1 ? 0.99f : shown;
}

// ==== a role in battle

void UI_TankAttShow::SetShowTankAtt_Battle(const TankDataClass& tankData, const Ref<TankAI>& tankAI)
{
    if (!tankAI) return;
    const TankAI& unit = *tankAI;
    if (unit.chKey != selectChKey) {
        selectChKey = unit.chKey;
        dicRawData_attName_att = unit.dicSaveRaw_attName_att;
        ShowRole(tankData);
    }

    const float interval = Interval(GameManager::GetRateTime(unit));
    Write(att_rateTime, PrintNumber(interval));
    SetBattleAttColor(att_rateTime, "_ratetime", interval);

    const float forAll = unit._upDamageP + GameManager::_allTankDamageUp + GameManager::_frmAutoBattleAtkUp;
    const float physical = unit._damageWL * (1 + unit._upDamageWLP + forAll) + unit._damageWLAdd;
    const float elemental = unit._damageYS * (1 + unit._upDamageYSP + forAll) + unit._damageYSAdd;
    ShowDamage(tankData, std::max(1.f, physical), std::max(1.f, elemental));
    SetBattleAttColor(att_damageWL, "_damageWL", physical);
    SetBattleAttColor(att_damageYS, "_damageYS", elemental);

    const float crit = std::max(0.f, (unit._crit + unit._crit_Get) * (1 + unit._upCritP));
    Write(att_crit, Percent(crit));
    SetBattleAttColor(att_crit, "_crit", crit);

    const float critDamage = std::max(0.f, unit._critDamageP + unit._critDamageP_Get + unit._critDamageP_wzyx);
    Write(att_critDamageP, Percent(critDamage));
    SetBattleAttColor(att_critDamageP, "_critDamageP", critDamage);

    const float range = std::max(0.f, unit.Get<engine::SphereCollider>()->radius);
    Write(att_range, PrintNumber(Rounded(range, 1)));
    SetBattleAttColor(att_range, "_range", range);

    ShowSkill(tankAI);
}

// Shorter is better for the interval, more for everything else.
void UI_TankAttShow::SetBattleAttColor(const Ref<Text>& text, const std::string& attName, float shown) const
{
    constexpr engine::Colour color_green{117 / 255.f, 217 / 255.f, 166 / 255.f};
    const auto raw = dicRawData_attName_att.find(attName);
    if (!text || raw == dicRawData_attName_att.end()) return;

    const bool b_better = attName == "_ratetime" ? shown < raw->second * 0.998f : shown > raw->second * 1.002f;
    text->colour = b_better ? color_green : engine::Colour{};
}

// ==== a role in the lobby

void UI_TankAttShow::SetShowTankAtt_Lobby(int _tankLine)
{
    const SaveManager& save = *SaveManager::me;
    const TankDataClass& row = save.dataTankM[_tankLine];
    selectChKey = _tankLine;
    ShowRole(row);

    const SaveManager::Growth level = save.AWGetLevelUpAtt(row, save.Get_ChKey_Level(_tankLine));
    const SaveManager::Attributes weapon = save.GetNewWeaAttDic(row.weaponLine);
    const std::map<int, float> traits = save.AWGetTraitsDic(_tankLine);
    const auto trait = [&](int attribute) { return traits.at(attribute); };

    const int weaponType = save.dataWeaponM[row.weaponLine].typeID;
    const float base = weapon.at("ratetime") * (weaponType == 1 || weaponType == 3 ? 0.5f : 1);
    Write(att_rateTime, PrintNumber(Interval(SaveManager::RateTimeFormula(base, weapon.at("ratetimeP") + trait(3)))));

    ShowDamage(row, std::max(0.f, (weapon.at("damageWL") + level.damageWL) * (1 + trait(1))),
               std::max(0.f, (weapon.at("damageYS") + level.damageYS) * (1 + trait(1))));
    ShowNextDamage(row, weapon, trait(1));
    Write(att_crit, Percent(weapon.at("critP") + trait(5)));
    Write(att_critDamageP, PrintNumber(int((weapon.at("critDamageP") + 1.5f + trait(6)) * 100)) + "%");
    Write(att_range, PrintNumber(Rounded(weapon.at("range") * (1 + weapon.at("rangeP") + trait(4)), 2)));
    Write(att_upSkillDmg, Percent(trait(8)));
    Write(att_downSkillTime, Percent(trait(24)));
    ShowSkill(nullptr);
}

// Nothing is shown when the next step is a breakthrough, or when there is none.
void UI_TankAttShow::ShowNextDamage(const TankDataClass& tankData, const engine::OrderedMap<std::string, float>& weapon,
                                    float traitShare)
{
    const SaveManager& save = *SaveManager::me;
    const int level = save.Get_ChKey_Level(selectChKey);
    if (level >= Rules::topRoleLevel || Rules::NeedsBreakthrough(level, save.Get_ChKey_TuPoLevel(selectChKey)))
        return Write(att_nextDamage, "");

    constexpr int damageTrait = 1;
    for (const Rules::TraitStep& step : Rules::TraitSteps(tankData))
        if (!step.b_breakthrough && step.level == level + 1 && save.dataTraits[step.trait]._skillD == damageTrait)
            traitShare += save.dataTraits[step.trait]._float;
    const SaveManager::Growth growth = save.AWGetLevelUpAtt(tankData, level + 1);
    const bool b_elemental = tankData.zhu == ZhuDamage::YuanSu;
    const float damage =
        b_elemental ? weapon.at("damageYS") + growth.damageYS : weapon.at("damageWL") + growth.damageWL;
    Write(att_nextDamage, UIManager::ToThousand(engine::RoundedWhole(damage * (1 + traitShare))));
}

// ==== what both have

void UI_TankAttShow::ShowRole(const TankDataClass& tankData)
{
    const int quality = SaveManager::me->GetTankQuality(selectChKey);
    if (headIcon) headIcon->sprite = UIManager::GetRoleSmallSprite(tankData.headCath);
    if (headQuality) headQuality->sprite = UIManager::GetRoleQualityMarkSprite(quality);
    Write(att_roleNameText, LG::St(tankData.name));
    Write(att_qualityName, UIManager::QualityName(selectChKey));
    if (att_qualityName) att_qualityName->colour = UIManager::GetQualityTextColor32(quality);
    Write(att_level, std::to_string(SaveManager::me->Get_ChKey_Level(selectChKey)));
    ShowTalentHead();
}

void UI_TankAttShow::ShowTalentHead()
{
    std::vector<int> talents;
    if (const auto worn = SaveManager::me->dic_ChKey_TalentIDs.find(selectChKey);
        worn != SaveManager::me->dic_ChKey_TalentIDs.end())
        std::ranges::copy_if(worn->second, std::back_inserter(talents), [](int line) { return line >= 0; });

    for (size_t i = 0; i < talent_heads.size(); ++i) {
        talent_heads[i]->SetLocalScale(engine::Vec3(i < talents.size()));
        if (i < talents.size())
            talent_heads[i]->Child(1)->Get<engine::Image>()->sprite = SaveManager::me->dataTalent[talents[i]].icon;
    }
}

void UI_TankAttShow::ShowDamage(const TankDataClass& tankData, float physical, float elemental)
{
    const auto show = [](const Ref<Text>& text, float damage, bool b_shown) {
        if (!text) return;
        text->text = UIManager::ToThousand(engine::RoundedWhole(damage));
        text->object->Parent()->SetActive(b_shown);
    };
    const bool b_elemental = tankData.zhu == ZhuDamage::YuanSu;
    show(att_damageWL, physical, !b_elemental);
    show(att_damageYS, elemental, b_elemental);
}

// ==== the skill

const SkillTriggerDataClass* UI_TankAttShow::FirstSkill(int chKey)
{
    const SaveManager& save = *SaveManager::me;
    const std::string transfer = save.GetTransferStr(chKey);
    const std::vector<std::string> transferred = save.GetTansferList(chKey, transfer);
    if (transferred.empty()) {
        if (!transfer.empty()) engine::LogError("角色已经转职，但是转职表没有数据");
        const int line = save.dataTankM[chKey].trigger1_ID;
        return line > 0 ? &save.dataSkillTriggerM[line] : nullptr;
    }

    // "=12" is a line of the role skills, "12" one of the transfers.
    std::string skill = transferred.front();
    std::erase(skill, ' ');
    const bool b_roleSkill = skill.starts_with('=');
    int line = 0;
    engine::ReadNumber(std::string_view(skill).substr(b_roleSkill), line);
    if (line <= 0) return nullptr;
    return b_roleSkill ? &save.dataSkillTriggerM[line] : &save.dataSkillTriggerTansfer[line];
}

void UI_TankAttShow::ShowSkill(const Ref<TankAI>& tankAI)
{
    const SkillTriggerDataClass* skill = FirstSkill(selectChKey);
    if (IconSkill1) IconSkill1->object->SetActive(skill);
    if (!skill) return Write(tx_inBattleSkillDes, "");

    UIManager::SkillBonus bonus{.tankAI = tankAI};
    if (tankAI) {
        bonus._upDmg = tankAI->_upSkillDmgPDZBF + tankAI->_upSkillDmgP;
        bonus._upZY = tankAI->_upSkillZY;
    }
    std::string des = UIManager::GetFixedSkillDes(LG::St(skill->description), *skill, bonus);
    if (tankAI) des = UIManager::GetDescriptionToBattleColor(des);
    Write(tx_inBattleSkillDes, des);
    if (!IconSkill1) return;

    if (const SpriteRef picture = UIManager::GetTansferSprite(skill->icon)) IconSkill1->sprite = picture;
    if (const Ref<UI_Description> tooltip = IconSkill1->Get<UI_Description>()) {
        tooltip->des = des;
        tooltip->type = DescriptionType::skill;
    }
}

}  // namespace MyGame
