// What weapons, levels, stars, traits, transfers and technology do for a role in battle.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Skills.h"
#include "data/Talents.h"
#include "data/Weapons.h"
#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "progression/roles/TeamDataManager.h"
#include "rules/Cells.h"
#include "rules/Roles.h"
#include "rules/Traits.h"
#include "units/roles/AttributeId.h"

namespace MyGame {

// ---- weapons

const std::vector<std::string> SaveManager::list_weaAttName = {
    "damageWL",    "damageYS",     "hitRate",     "range",    "rangeP",       "ratetime",    "ratetimeP",
    "hp",          "defenWL",      "defenYS",     "critP",    "critDamageP",  "dodgeP",      "blockP",
    "hitRateP",    "level",        "penetWLP",    "penetYSP", "dianciConver", "dianciAddTo", "dianciUp",
    "dianciPenet", "renengConver", "renengAddTo", "renengUp", "renengPenet"};

// That list has "level" in its middle, the enumeration at its end.
const char* SaveManager::NameOf(WeaponAttribute attribute)
{
    // Must be handled first: as the last enumerator, 25, it would be shifted to index 26 below,
    // one past the end of the list.
    if (attribute == WeaponAttribute::level) return "level";
    // The comparison adds 1 for all that follow hitRateP, to step over "level" at index 15. So
    // hitRateP stays at 14, while penetWLP, 15 in the enumeration, reads index 16. A new attribute
    // has to go into both at matching places.
    return list_weaAttName[size_t(attribute) + (attribute > WeaponAttribute::hitRateP)].c_str();
}

void SaveManager::FillWeaponGrowth()
{
    // Each row pairs one map with its shares. A level adds 2% damage and 1% hit points and defence
    // but nothing critical; the third refit adds 40%, 20% and 40%.
    const struct {
        Attributes& gains;
        float damage, defence, critical;
    } steps[] = {{dic_atName_weaLvGet, 0.02f, 0.01f, 0},
                 {dic_atName_weaGaiZGet_1, 0.1f, 0.05f, 0.1f},
                 {dic_atName_weaGaiZGet_2, 0.2f, 0.1f, 0.2f},
                 {dic_atName_weaGaiZGet_3, 0.4f, 0.2f, 0.4f}};
    for (const auto& [gains, damage, defence, critical] : steps) {
        // Gives every attribute an entry, so that a lookup finds 0 where a step adds nothing. The
        // shares below overwrite some of these zeros and so have to come after.
        for (const std::string& name : list_weaAttName)
            if (name != "level") gains[name] = 0;
        gains["damageWL"] = gains["damageYS"] = damage;
        gains["hp"] = gains["defenWL"] = gains["defenYS"] = defence;
        gains["critP"] = gains["critDamageP"] = critical;
    }
}

void SaveManager::SaveWeaponData(const std::string& weaKey, const engine::Json& weaponHas)
{
    // A known key changes neither the attributes nor the bag, so a weapon told twice is listed
    // once.
    if (dic_WeaKey_Att.contains(weaKey))
        return engine::LogError("SaveWeaponData: the weapon " + weaKey + " is known already");
    dic_WeaKey_Att[weaKey] = BackendManager::GetDataToSetWeaAtt(weaponHas);
    list_BagHaveWeapons.push_back(weaKey);
}

// The first weapon gets attributes and a wearer but, unlike one from SaveWeaponData, no place in
// list_BagHaveWeapons.
void SaveManager::SavedHeroStoreWeaponData(int chKey)
{
    if (dic_chKey_WeaKey.contains(chKey)) return;
    const TankDataClass& role = dataTankM[chKey];
    // The reference points into dic_chKey_WeaKey and stays valid below, as only the other map
    // grows there.
    const std::string& weapon = dic_chKey_WeaKey[chKey] = Rules::DefaultWeapon(role);
    // Attributes already stored under this key are kept; fresh ones from the table would wipe out
    // what the weapon has gained.
    if (!dic_WeaKey_Att.contains(weapon)) dic_WeaKey_Att[weapon] = GetNewWeaAttDic(role.weaponLine);
}

SaveManager::Attributes SaveManager::GetNewWeaAttDic(int _weaLine, int _soulLevel) const
{
    using Weapon = WeaponDataClass;
    // Ties an attribute name to the column of the weapon table that holds its starting value.
    struct Cell {
        const char* name;
        std::string Weapon::*text;
    };
    // Any soul level above 0 switches the two damage columns; its height makes no difference here,
    // and the other columns stay the same.
    const bool b_soul = _soulLevel > 0;
    const Cell cells[] = {
        {"damageWL", b_soul ? &Weapon::damageWL_Soul : &Weapon::damageWL},
        {"damageYS", b_soul ? &Weapon::damageYS_Soul : &Weapon::damageYS},
        {"hitRate", &Weapon::hitRate},
        {"range", &Weapon::range},
        {"ratetime", &Weapon::ratetime},
        {"hp", &Weapon::hp},
        {"defenWL", &Weapon::defenWL},
        {"defenYS", &Weapon::defenYS},
        {"critP", &Weapon::critP},
        {"critDamageP", &Weapon::critDamageP},
        {"dodgeP", &Weapon::dodgeP},
        {"blockP", &Weapon::blockP},
        {"hitRateP", &Weapon::hitRateP},
        {"penetWLP", &Weapon::penetWLP},
        {"penetYSP", &Weapon::penetYSP},
    };

    Attributes attributes;
    // Creating all entries first fixes their order to that of the enumeration, which the reads
    // below no longer change. The cast works because list and enumeration have equally many
    // members. Attributes without a column, such as rangeP or dianciUp, stay 0.
    for (size_t attribute = 0; attribute < list_weaAttName.size(); ++attribute)
        attributes[NameOf(WeaponAttribute(attribute))] = 0;
    attributes["level"] = 1;
    const Weapon& weapon = dataWeaponM[_weaLine];
    for (const Cell& cell : cells) engine::ReadNumber(weapon.*cell.text, attributes[cell.name]);
    return attributes;
}

float SaveManager::RateTimeFormula(float _rateTime, float _upRateTimeP)
{
    constexpr float shortest = 0.1f;
    // The bonus raises the attacks per second instead of cutting the time. With 2 seconds and a
    // bonus of 0.25 this is 1.25 / 2 = 0.625 attacks per second, so 1.6 seconds between two of
    // them, not 1.5. A time of 0 or less counts as 0.1, which avoids dividing by zero.
    const float attacksPerSecond = (1 + _upRateTimeP) / (_rateTime > 0 ? _rateTime : shortest);
    return attacksPerSecond > 0 ? 1 / attacksPerSecond : shortest;
}

// ---- levels and stars

static SaveManager::Growth OfMainDamage(const TankDataClass& role, float gain)
{
    // A role of both kinds gets the full gain on each side, not half of it.
    switch (role.zhu) {
        case ZhuDamage::WuLi:
            return {.damageWL = gain};
        case ZhuDamage::All:
            return {gain, gain};
        default:
            return {.damageYS = gain};
    }
}

// The cell lists the gain of one level for levels below 10, 20, 30, 40 and all further ones.
float SaveManager::GetRoleLevelUpFloat(int level, const std::string& growingValue)
{
    const std::vector<float> gains = Rules::Decimals(growingValue);
    // The loop below may read up to the fifth gain, so a shorter list ends here with 0. Further
    // values are ignored.
    if (gains.size() < 5) {
        engine::LogError(gains.empty() ? "该角色的成长幅度未填写!!!"
                                       : "该角色的成长幅度未填写5个值");  // no growth, or not five
        return 0;
    }
    float sum = 0;
    // With gains of 1, 2, 3, 4 and 5, level 12 gives nine levels at 1 and three at 2, 15 in all.
    // Level 1 already earns one gain, level 0 none, and from level 40 on the fifth gain applies.
    for (int reached = 1; reached <= level; ++reached) sum += gains[std::min(reached / 10, 4)];
    return sum;
}

SaveManager::Growth SaveManager::AWGetLevelUpAtt(const TankDataClass& tankData, int _level) const
{
    // A level above the maximum is not capped: it counts as level 1.
    return OfMainDamage(tankData,
                        GetRoleLevelUpFloat(_level > Rules::MAX_CHARACTER_LEVEL ? 1 : _level, tankData.growing_Dmg_Lv));
}

SaveManager::Growth SaveManager::AWGetLevelUpAtt_InBattle(const TankDataClass& tankData, int _level_inBattle) const
{
    // In battle the limit comes from a table row instead of the constant, with the same fall back
    // to level 1.
    const bool b_tooHigh = float(_level_inBattle) > dataMyM[MyLine::levelCap]._count;
    return OfMainDamage(tankData, GetRoleLevelUpFloat(b_tooHigh ? 1 : _level_inBattle, tankData.growing_Dmg_Lv));
}

SaveManager::Growth SaveManager::AWGetStarUpAttInBattle(const TankDataClass& tankData, int _inBattleStar) const
{
    constexpr int topStar = 998;  // the mark of a role that cannot rise any more
    // Stars in battle count from 0, the gains from star 1: 0 becomes 1 and 8 becomes 9. From 9 on
    // it falls back to 1, so the mark for the top has to be tested first to reach star 9.
    const int star = _inBattleStar == topStar ? 9 : _inBattleStar + 1 < 10 ? _inBattleStar + 1 : 1;
    return OfMainDamage(tankData, GetRoleStarUpFloat(star, tankData.starUpInBT_Dmg));
}

float SaveManager::GetRoleStarUpFloat(int _star, const std::string& growing_Star)
{
    const std::vector<float> gains = Rules::Decimals(growing_Star);
    // Takes the one value of this star, not a sum as for levels: star 3 returns the third entry
    // alone. Needs a star of at least 1.
    if (_star <= int(gains.size())) return gains[_star - 1];
    // The role has no gains for stars, or none for this one.
    engine::LogError(gains.empty() ? "该角色没有填该字段" : "该角色没有填" + std::to_string(_star) + "的成长值");
    return 0;
}

// ---- traits. Those that come by breakthroughs are skills: see GetTransferStr.

std::vector<int> SaveManager::Get_ChKey_TraitsID(int chKey) const
{
    std::vector<int> traits;
    // Worked out anew from the present level at each call, so a level gained counts at once and
    // nothing has to be stored.
    for (const Rules::TraitStep& step : Rules::TraitSteps(dataTankM[chKey]))
        if (!step.b_needTupo && Get_ChKey_Level(chKey) >= step._needLevel) traits.push_back(step._dataLine);
    return traits;
}

std::map<int, float> SaveManager::AWGetTraitsDic(int _tankLine) const
{
    std::map<int, float> attributes;
    // Each row of traitsPassData gets an entry, so callers can tell an attribute without a bonus
    // by its 0.
    for (int id = 0; id < traitsPassData.Count(); ++id) attributes[id] = 0;
    // Traits on the same attribute add up: 0.1 and 0.05 give 0.15.
    for (int trait : Get_ChKey_TraitsID(_tankLine)) attributes[traitsData[trait]._skillD] += traitsData[trait]._float;
    return attributes;
}

const std::array<int, 3>& SaveManager::TraitsAddTalentSlotID(int chKey) const
{
    const std::map<int, float> traits = AWGetTraitsDic(chKey);
    // The entry is overwritten at each call. The returned reference points into this static map,
    // so asking again for the same role changes what an earlier caller sees, and clearing the map
    // ends it.
    std::array<int, 3>& levels = dic_ChKey_TraitsAddTalentSlotID[chKey];
    // The three slots are neighbouring trait attributes, beginning at traitTalentLevels. The cast
    // drops any fraction.
    for (int slot = 0; slot < 3; ++slot) levels[slot] = int(ValueOr(traits, AttributeId::traitTalentLevels + slot, 0));
    return levels;
}

float SaveManager::AWGetTaritsDic_BaseHP() const
{
    constexpr int baseHitPoints = 0;  // trait attribute
    float share = 0;
    // Shares of all team members add up, also when two roles bring the same trait; an empty team
    // gives 0.
    for (int role : TeamDataManager::SeasonTeam())
        for (int trait : Get_ChKey_TraitsID(role))
            if (traitsData[trait]._skillD == baseHitPoints) share += traitsData[trait]._float;
    engine::Log("获得 基地生命值加成+" + engine::PrintNumber(share));  // bonus to the base
    return share;
}

// ---- technology: all nodes up to the furthest one

float SaveManager::GetTechFloat(TechAtt _attType) const
{
    // Without a node there is no last entry to read below.
    if (dic_TechnologyActiveLine_child.empty()) return 0;

    // The map is sorted by line, so its last entry is the furthest one. Earlier entries are not
    // looked at, as reaching a line implies the full lines before it.
    const auto [lastLine, lastNode] = *dic_TechnologyActiveLine_child.rbegin();
    float sum = 0;
    for (int line = 0; line <= lastLine; ++line) {
        // These numbers are compared with the values of TechAtt, from attack as 0 to crit as 4, so
        // its order is tied to the table.
        const std::vector<int> types = Rules::Numbers(dataTechnologyM[line]._attType);
        const std::vector<float> values = Rules::Decimals(dataTechnologyM[line]._att);
        const size_t nodes = line == lastLine ? size_t(lastNode) + 1 : 3;
        // The shortest of the three bounds the loop, so a cell with too few entries is not read
        // past its end.
        for (size_t node = 0; node < std::min({nodes, types.size(), values.size()}); ++node)
            if (types[node] == int(_attType)) sum += values[node];
    }
    return sum;
}

// ---- skills

SaveManager::SkillValues SaveManager::FromeStarSkillUp(const PassiveSkillDataClass& DataPassv)
{
    // A negative value in a row that grows by level is not used as a number: 0.3 takes its place.
    // Other rows pass through unchanged, and so does the whole number.
    const bool b_grows = DataPassv.levelAdd && DataPassv._float < 0;
    return {b_grows ? 0.3f : DataPassv._float, DataPassv._int};
}

std::string SaveManager::GetTransferStr(int _chKey) const { return Rules::TransferOf(Get_ChKey_TuPoLevel(_chKey)); }

std::vector<std::string> SaveManager::GetTansferList(int chKey, const std::string& tansfer) const
{
    using Role = TankDataClass;
    static const std::map<std::string, std::string Role::*> cells = {{"At1", &Role::At1}, {"At2", &Role::At2},
                                                                     {"At3", &Role::At3}, {"Bt1", &Role::Bt1},
                                                                     {"Bt2", &Role::Bt2}, {"Bt3", &Role::Bt3}};
    const auto cell = cells.find(tansfer);
    // The empty text of a role before its first breakthrough ends here too, without an error.
    if (cell == cells.end()) return {};
    const std::string& skills = dataTankM[chKey].*cell->second;
    // Both an empty cell and "0" mean that the role has no such transfer, which is no mistake in
    // the table and so is not logged.
    if (skills.empty() || skills == "0") return {};

    const auto pieces = Rules::Pieces(skills);
    if (pieces.size() == 3) return {pieces.begin(), pieces.end()};
    // A transfer needs exactly three skills.
    engine::LogError("该角色的dataTank表中转职数据填写错误，必须填写3个，目前少了或多了  chKey：" +
                     std::to_string(chKey) + "，转职ID：" + tansfer);
    return {};
}

std::pair<const TableRef<SkillTriggerDataClass>&, int> SaveManager::FindSkill(std::string tansferSkill) const
{
    // Works on the caller's text as a copy. Blanks go first, so that " = 12" is still recognised
    // by its sign.
    std::erase(tansferSkill, ' ');
    const bool b_roleSkill = tansferSkill.starts_with('=');
    int line = 0;
    // The flag counts as 1 or 0 characters to skip: "=12" reads 12 for the role skills, "12" reads
    // 12 for the transfers.
    engine::ReadNumber(std::string_view(tansferSkill).substr(b_roleSkill), line);
    // The pair refers to the account's own table instead of copying it, so it must not be kept
    // longer than the account.
    return {b_roleSkill ? dataSkillTriggerM : dataSkillTriggerTansfer, line};
}

}  // namespace MyGame
