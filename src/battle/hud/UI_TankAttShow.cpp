/*
 * Writes a role's attributes, talents and first skill into whichever labels a layout has. In
 * battle the numbers come from the live unit and turn green when raised; in the lobby they are
 * worked out from weapon, level and traits. Both ways set selectChKey before ShowRole, which
 * relies on it, then share the same writers for damage, interval and range, and finish with the
 * skill. SetAllSkillIcon picks that skill and SetSkillIcon fills in its text, icon and tooltip.
 */
#include "battle/hud/UI_TankAttShow.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "data/Talents.h"
#include "data/Weapons.h"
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
#include "units/roles/AttributeId.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::PrintNumber;
using engine::Ref;
using engine::Rounded;
using engine::Text;

// One text for all cards: it holds the description of the skill that was shown last, whichever
// card showed it.
std::string UI_TankAttShow::saveSkillDes;

// Every part is optional because layouts differ in what they show. New code here has to allow for
// a missing label, as Write does.
const engine::Class<UI_TankAttShow> UI_TankAttShow::listed =
    engine::Class<UI_TankAttShow>("UI_TankAttShow")
        .Static("saveSkillDes", &UI_TankAttShow::saveSkillDes)
        .Optional("box", &UI_TankAttShow::box)
        .Optional("btnChangeRole", &UI_TankAttShow::btnChangeRole)
        .Optional("tx_changePrice", &UI_TankAttShow::tx_changePrice)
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
        .Optional("att_hp", &UI_TankAttShow::att_hp)
        .Optional("att_defenWL", &UI_TankAttShow::att_defenWL)
        .Optional("att_defenYS", &UI_TankAttShow::att_defenYS)
        .Optional("att_rateTime", &UI_TankAttShow::att_rateTime)
        .Optional("att_crit", &UI_TankAttShow::att_crit)
        .Optional("att_critDamageP", &UI_TankAttShow::att_critDamageP)
        .Optional("att_range", &UI_TankAttShow::att_range)
        .Optional("att_upSkillDmg", &UI_TankAttShow::att_upSkillDmg)
        .Optional("att_upSkillZY", &UI_TankAttShow::att_upSkillZY)
        .Optional("att_downSkillTime", &UI_TankAttShow::att_downSkillTime)
        .Optional("b_att_damageWL", &UI_TankAttShow::b_att_damageWL)
        .Optional("b_att_damageYS", &UI_TankAttShow::b_att_damageYS)
        .Optional("b_att_rateTime", &UI_TankAttShow::b_att_rateTime)
        .Optional("b_att_range", &UI_TankAttShow::b_att_range)
        .Optional("c_att_damageWL", &UI_TankAttShow::c_att_damageWL)
        .Optional("c_att_damageYS", &UI_TankAttShow::c_att_damageYS)
        .Optional("c_att_rateTime", &UI_TankAttShow::c_att_rateTime)
        .Optional("c_att_range", &UI_TankAttShow::c_att_range);

static void Write(const Ref<Text>& label, const std::string& text)
{
    if (label) label->text = text;
}

// A share of 0.2567 becomes "25.7%".
static std::string Percent(float share) { return PrintNumber(Rounded(share * 100, 1)) + "%"; }

// To two decimals; 0.98 shows as 0.99.
static float Check999(float seconds)
{
    // Rounding comes first, so 0.996 is already 1 and stays 1, while 0.97 stays 0.97. The bound of
    // 0.975 lies between two steps of the rounding, so float error in 0.98 doesn't matter.
    const float shown = Rounded(seconds, 2);
    return shown > 0.975f && shown < 1 ? 0.99f : shown;
}

// ==== a role in battle

// Green when it is better than the unit's own value: shorter for the interval, more for everything else.
static void SetBattleAttColor(const TankAI& unit, const std::string& attName, const Ref<Text>& text, float shown)
{
    constexpr engine::Colour color_normal{}, color_green{117 / 255.f, 217 / 255.f, 166 / 255.f};
    if (!text) return;

    // Without a stored value the shown one is compared with itself, which leaves the normal
    // colour.
    const float raw = ValueOr(unit.dicSaveRaw_attName_att, attName, shown);
    // The margin of 0.2% keeps rounding from looking like a bonus: against a raw value of 100, a
    // number has to be above 100.2 to turn green.
    const bool b_better = attName == "_ratetime" ? shown < raw * 0.998f : shown > raw * 1.002f;
    text->colour = b_better ? color_green : color_normal;
}

void UI_TankAttShow::SetShowTankAtt_Battle(const TankDataClass& tankData, const Ref<TankAI>& tankAI)
{
    if (!tankAI) return;
    const TankAI& unit = *tankAI;
    // Name, head and talents are written again only when another role is picked; the numbers below
    // are renewed on each call. The key must change before ShowRole, which looks up quality and
    // talents by it.
    if (unit.chKey != selectChKey) {
        selectChKey = unit.chKey;
        ShowRole(tankData);
    }
    const bool b_season = SaveManager::me->levelMode == LevelMode::Season;  // there all roles are level 1
    Write(att_level, std::to_string(b_season ? 1 : GameManager::GetChKeyLevel(selectChKey)));

    const float interval = GameManager::GetRateTime(unit);
    ShowInterval(Check999(interval));
    // The colour goes by three decimals and not by the text, where 0.98 reads 0.99 and a small
    // gain could vanish.
    SetBattleAttColor(unit, "_ratetime", att_rateTime, Rounded(interval, 3));  // as exact as its own value

    // Shares are added up, not multiplied with each other, and the flat bonus comes last. A base
    // of 100 with 0.2 of its own, 0.3 from here and 10 flat gives 100 * 1.5 + 10 = 160.
    const float forAll = unit._upDamageP + GameManager::_allTankDamageUp + GameManager::_frmAutoBattleAtkUp;
    // In battle a hit shows as at least 1, even for the kind of damage that the role doesn't deal.
    const auto whole = [](float damage) { return std::max(1, int(engine::RoundedWhole(damage))); };
    const int physical = whole(unit._damageWL * (1 + unit._upDamageWLP + forAll) + unit._damageWLAdd);
    const int elemental = whole(unit._damageYS * (1 + unit._upDamageYSP + forAll) + unit._damageYSAdd);
    ShowDamage(physical, elemental);
    SetBattleAttColor(unit, "_damageWL", att_damageWL, float(physical));
    SetBattleAttColor(unit, "_damageYS", att_damageYS, float(elemental));

    // The last share raises the sum of the other two: (0.2 + 0.05) * 1.1 = 0.275, shown as 27.5%.
    // Reductions can't take it below 0.
    const float crit = std::max(0.f, (unit._crit + unit._crit_Get) * (1 + unit._upCritP));
    Write(att_crit, Percent(crit));
    SetBattleAttColor(unit, "_crit", att_crit, crit);

    const float critDamage = std::max(0.f, unit._critDamageP + unit._critDamageP_Get + unit._critDamageP_wzyx);
    Write(att_critDamageP, Percent(critDamage));
    SetBattleAttColor(unit, "_critDamageP", att_critDamageP, critDamage);

    // The range is read from the collider itself, so the unit must have a sphere. The text is
    // rounded to one decimal, while the colour goes by the full radius.
    const float range = std::max(0.f, unit.Get<engine::SphereCollider>()->radius);
    ShowRange(Rounded(range, 1));
    SetBattleAttColor(unit, "_range", att_range, range);

    // The skill is written on each call too, since its text depends on the unit's present bonuses.
    SetAllSkillIcon(tankData, tankAI);
}

void UI_TankAttShow::KeepClearOf(engine::Vec2 role)
{
    engine::Rect rect = box->GetRect();
    // A role to the right of 0 sends the box to the left edge, any other to the right one. Both
    // anchors get the same x, so the box moves without being stretched.
    const bool b_left = role.x > 0;
    rect.anchorMin.x = rect.anchorMax.x = b_left ? 0 : 1;
    // The offset always points inward from the chosen edge: 200 on the left, -200 on the right.
    // Taking the absolute value first lets the box change sides any number of times.
    rect.anchored.x = std::abs(rect.anchored.x) * (b_left ? 1 : -1);
    box->SetRect(rect);
}

// ==== a role in the lobby

static float GetRateTimeLobby(float ratetime, int weaponType)
{
    // Types 1 and 3 count half the interval, so 1.2 becomes 0.6; this happens before the attack
    // speed bonuses are applied.
    return weaponType == 1 || weaponType == 3 ? ratetime * 0.5f : ratetime;
}

void UI_TankAttShow::SetShowTankAtt_Lobby(int _tankLine)
{
    const SaveManager& save = *SaveManager::me;
    const TankDataClass& row = save.dataTankM[_tankLine];
    selectChKey = _tankLine;
    ShowRole(row);
    Write(att_level, std::to_string(save.Get_ChKey_Level(_tankLine)));

    const SaveManager::Growth level = save.AWGetLevelUpAtt(row, save.Get_ChKey_Level(_tankLine));
    const SaveManager::Attributes weapon = save.GetNewWeaAttDic(row.weaponLine);
    const std::map<int, float> traits = save.AWGetTraitsDic(_tankLine);
    // at() throws on a missing key, so the trait table has to hold an entry for every attribute
    // asked for below, even if it is 0.
    const auto trait = [&](int attribute) { return traits.at(attribute); };

    const float interval = GetRateTimeLobby(weapon.at("ratetime"), save.dataWeaponM[row.weaponLine].typeID);
    ShowInterval(
        Check999(SaveManager::RateTimeFormula(interval, weapon.at("ratetimeP") + trait(AttributeId::attackSpeed))));

    // Weapon and level growth are added before the trait share is applied: (80 + 20) * 1.1 = 110.
    // The floor is 0 here, not 1 as in battle.
    const auto whole = [&](float damage) {
        return std::max(0, int(engine::RoundedWhole(damage * (1 + trait(AttributeId::damage)))));
    };
    ShowDamage(whole(weapon.at("damageWL") + level.damageWL), whole(weapon.at("damageYS") + level.damageYS));
    ShowNextDamage(row, weapon, trait(AttributeId::damage));
    // The share works on the whole value handed in, so the hit points that everybody has are
    // raised by traits as well.
    const auto raised = [](float value, float share) { return PrintNumber(Rounded(value * (1 + share), 0)); };
    Write(att_hp, raised(weapon.at("hp") + Rules::everybodysHitPoints, trait(AttributeId::hitPoints)));
    Write(att_defenWL, raised(weapon.at("defenWL"), trait(AttributeId::defence)));
    Write(att_defenYS, raised(weapon.at("defenYS"), trait(AttributeId::defence)));
    Write(att_crit, Percent(weapon.at("critP") + trait(AttributeId::crit)));
    // The cast cuts off the fraction instead of rounding: 0.25 from the weapon and 0.125 from
    // traits make 1.875, shown as 187%.
    Write(att_critDamageP,
          PrintNumber(int((weapon.at("critDamageP") + 1.5f + trait(AttributeId::critDamage)) * 100)) + "%");
    // The two range shares are added before they multiply: 4 * (1 + 0.1 + 0.15) = 5.
    ShowRange(Rounded(weapon.at("range") * (1 + weapon.at("rangeP") + trait(AttributeId::range)), 2));
    Write(att_upSkillDmg, Percent(trait(AttributeId::traitSkillDamage)));
    Write(att_upSkillZY, Percent(0));  // no trait raises it
    Write(att_downSkillTime, Percent(trait(AttributeId::traitSkillsSooner)));
    // There is no unit in the lobby, so the skill is described without battle bonuses and battle
    // colours.
    SetAllSkillIcon(row, nullptr);
}

// Nothing is shown when the next step is a breakthrough, or when there is none.
void UI_TankAttShow::ShowNextDamage(const TankDataClass& tankData, const engine::OrderedMap<std::string, float>& weapon,
                                    float traitShare)
{
    const SaveManager& save = *SaveManager::me;
    const int level = save.Get_ChKey_Level(selectChKey);
    if (level >= Rules::MAX_CHARACTER_LEVEL || Rules::NeedsBreakthrough(level, save.Get_ChKey_TuPoLevel(selectChKey)))
        return Write(att_nextDamage, "");

    // traitShare holds what the traits give now, so only steps that open at exactly the next level
    // without a breakthrough are added. At level 20 with 0.1, a damage step of 0.05 for level 21
    // makes it 0.15.
    for (const Rules::TraitStep& step : Rules::TraitSteps(tankData))
        if (!step.b_needTupo && step._needLevel == level + 1 &&
            save.traitsData[step._dataLine]._skillD == AttributeId::damage)
            traitShare += save.traitsData[step._dataLine]._float;
    const SaveManager::Growth growth = save.AWGetLevelUpAtt(tankData, level + 1);
    const bool b_elemental = tankData.zhu == ZhuDamage::YuanSu;
    // Only the role's main kind of damage is foretold. With 80 from the weapon, 20 from growth and
    // a share of 0.15 it shows 115.
    const float damage =
        b_elemental ? weapon.at("damageYS") + growth.damageYS : weapon.at("damageWL") + growth.damageWL;
    Write(att_nextDamage, UIManager::ToThousand(engine::RoundedWhole(damage * (1 + traitShare))));
}

// ==== what both have

void UI_TankAttShow::ShowRole(const TankDataClass& tankData)
{
    // The quality goes by selectChKey and not by tankData, so the two must mean the same role.
    const int quality = SaveManager::me->GetTankQuality(selectChKey);
    if (headIcon) headIcon->sprite = UIManager::GetRoleSmallSprite(tankData.headCath);
    if (headQuality) headQuality->sprite = UIManager::GetRoleQualityMarkSprite(quality);
    Write(att_roleNameText, LG::St(tankData.name));
    Write(att_qualityName, UIManager::QualityName(selectChKey));
    if (att_qualityName) att_qualityName->colour = UIManager::GetQualityTextColor32(quality);
    ShowTalentHead();
    TypeAttAtkHideShow(tankData);
}

void UI_TankAttShow::ShowTalentHead()
{
    // Negative entries are left out and the rest close up: -1, 7, 4 fills the first two heads with
    // 7 and 4.
    std::vector<int> talents;
    if (const auto worn = SaveManager::me->dic_ChKey_TalentIDs.find(selectChKey);
        worn != SaveManager::me->dic_ChKey_TalentIDs.end())
        std::ranges::copy_if(worn->second, std::back_inserter(talents), [](int line) { return line >= 0; });

    for (size_t i = 0; i < talent_heads.size(); ++i) {
        // The condition turns into scale 1 or 0, which hides the spare heads without switching
        // them off.
        talent_heads[i]->SetLocalScale(engine::Vec3(i < talents.size()));
        if (i < talents.size())
            talent_heads[i]->Need<engine::Image>("icon").sprite = SaveManager::me->dataTalent[talents[i]].icon;
    }
}

void UI_TankAttShow::ShowDamage(int physical, int elemental)
{
    // The same number goes to as many as three places in a layout; Write passes over those that
    // are missing.
    for (const Ref<Text>& text : {att_damageWL, b_att_damageWL, c_att_damageWL})
        Write(text, UIManager::ToThousand(physical));
    for (const Ref<Text>& text : {att_damageYS, b_att_damageYS, c_att_damageYS})
        Write(text, UIManager::ToThousand(elemental));
}

void UI_TankAttShow::ShowInterval(float seconds)
{
    for (const Ref<Text>& text : {att_rateTime, b_att_rateTime, c_att_rateTime}) Write(text, PrintNumber(seconds));
}

void UI_TankAttShow::ShowRange(float range)
{
    for (const Ref<Text>& text : {att_range, b_att_range, c_att_range}) Write(text, PrintNumber(range));
}

// Only the role's main kind of damage shows; and the cards give the range only of roles that shoot from the bench.
void UI_TankAttShow::TypeAttAtkHideShow(const TankDataClass& tankData)
{
    const auto showRows = [](std::initializer_list<Ref<Text>> texts, bool b_shown) {
        // The label's parent is switched, so that the whole row goes with it. Each label therefore
        // needs a parent of its own.
        for (const Ref<Text>& text : texts)
            if (text) text->object->Parent()->SetActive(b_shown);
    };
    const bool b_elemental = tankData.zhu == ZhuDamage::YuanSu;
    // ShowDamage fills both kinds regardless; this alone decides which of them is seen.
    showRows({att_damageWL, b_att_damageWL, c_att_damageWL}, !b_elemental);
    showRows({att_damageYS, b_att_damageYS, c_att_damageYS}, b_elemental);
    showRows({b_att_range, c_att_range}, tankData.place == Place::Table);
}

// ==== the skill

// The first one, as the role's breakthroughs have changed it.
void UI_TankAttShow::SetAllSkillIcon(const TankDataClass& tankData, const Ref<TankAI>& tankAI)
{
    const SaveManager& save = *SaveManager::me;
    const std::string transfer = save.GetTransferStr(selectChKey);
    const std::vector<std::string> transferred = save.GetTansferList(selectChKey, transfer);
    // It has transferred, but the table has no row for that.
    if (transferred.empty() && !transfer.empty()) engine::LogError("角色已经转职，但是转职表没有数据");

    // A role that hasn't transferred gets its own first skill, put into the text form that
    // FindSkill takes; otherwise the first entry of the transfer list counts.
    const auto& [table, line] =
        save.FindSkill(transferred.empty() ? "=" + std::to_string(tankData.trigger1_ID) : transferred.front());
    // A line of 0 or less means that no skill was found. Then the icon and text are cleared below,
    // so that nothing stays from the role shown before.
    if (line > 0) return SetSkillIcon(IconSkill1, table, line, tankAI);

    if (IconSkill1) IconSkill1->object->SetActive(false);
    Write(tx_inBattleSkillDes, "");
}

void UI_TankAttShow::SetSkillIcon(const Ref<engine::Image>& skillIcon, const TableRef<SkillTriggerDataClass>& table,
                                  int _triggerID, const Ref<TankAI>& tankAI)
{
    const SkillTriggerDataClass& skill = table[_triggerID];
    UIManager::SkillBonus bonus{.tankAI = tankAI};
    if (tankAI) {
        bonus._upDmg = tankAI->_upSkillDmgPDZBF + tankAI->_upSkillDmgP;
        bonus._upZY = tankAI->_upSkillZY;
    }
    std::string des = UIManager::GetFixedSkillDes(LG::St(skill.description), skill, bonus);
    // The text is saved before the colours go in, so the saved copy lacks the battle colouring
    // that the label and the tooltip get. In battle it also loses its title.
    saveSkillDes = tankAI ? UIManager::GetDescriptionWithoutTitle(des) : des;
    if (tankAI) des = UIManager::GetDescriptionToBattleColor(des);
    Write(tx_inBattleSkillDes, des);
    if (!skillIcon) return;

    skillIcon->object->SetActive(true);
    // Without a sprite for the skill, the icon keeps the one it has.
    if (const SpriteRef sprite = UIManager::GetTansferSprite(skill.icon)) skillIcon->sprite = sprite;
    if (const Ref<UI_Description> tooltip = skillIcon->Get<UI_Description>()) {
        tooltip->des = des;
        tooltip->type = DescriptionType::skill;
        // The tooltip takes the sprite from the icon, so this has to come after the icon is set.
        tooltip->icon = skillIcon->sprite;
    }
}

}  // namespace MyGame
