// How strong a role is: everything that its player has done for it, put together.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "data/Talents.h"
#include "data/Weapons.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/text/Numbers.h"
#include "progression/roles/TeamDataManager.h"
#include "rules/Cells.h"
#include "rules/Roles.h"
#include "rules/Talents.h"
#include "units/roles/AttributeId.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// ---- the ids whose value goes into one field as it is

namespace {
// Pairs an attribute id with the float member it fills, so that SetSkillAtt() can assign a whole
// table in one loop. Whole numbers and values with several sources don't fit such a table and are
// set there by hand.
struct AttributeField {
    int id;
    float TankAI::*field;
};
}  // namespace

static constexpr AttributeField talentFields[] = {
    {9, &TankAI::_upTriSkillPer},
    {10, &TankAI::_talentBuff_YiXueProp},
    {11, &TankAI::_talentBuff_ShuangYZ},
    {12, &TankAI::_upHealDamage},
    {13, &TankAI::_talentBuff_XianFa},
    {16, &TankAI::_talentBuff_FenLifyPer},
    {17, &TankAI::_talentBuff_JingJiCK},
    {18, &TankAI::_talentBuff_LianDaiSf},
    {21, &TankAI::_talentBuff_CaiJue},
    {22, &TankAI::_talentBuff_ErCiShangH},
    {24, &TankAI::_upSkillZY},
    {26, &TankAI::_talentBuff_ZhenDang},
    {28, &TankAI::_talentBuff_LieShaBN},
    {30, &TankAI::_addSlowDra},
    {31, &TankAI::_addStunDra},
    {33, &TankAI::_talentBuff_CiGu},
    {35, &TankAI::_talentBuff_LqHuiJi},
    {36, &TankAI::_talentBuff_BaoLieBenN},
    {37, &TankAI::_talentBuff_ZhongJi},
    {39, &TankAI::_up_BurningDmg},
    {40, &TankAI::_talentBuff_AnShaF1},
    {41, &TankAI::_talentBuff_JiFZT},
    {42, &TankAI::_talentBuff_HuiMZT},
    {43, &TankAI::_talentBuff_KeXueHGY},
    {44, &TankAI::_talentBuff_slow},
    {45, &TankAI::_talentBuff_JingZhunZJ},
    {46, &TankAI::_devBuff_LingDZZF1},
    {47, &TankAI::_bossKiler_Up},
    {48, &TankAI::_devBuff_FenLieDPer},
    {49, &TankAI::_devBuff_AtkThreePer},
    {50, &TankAI::_devBuff_Leidian},
    {51, &TankAI::_devBuff_DandaoUp},
    {52, &TankAI::_upFireDeEnm},
    {53, &TankAI::_upslowDeEnm},
    {54, &TankAI::_upStunDeEnm},
    {55, &TankAI::_talentBuff_ErCiChuFa},
    {57, &TankAI::_buff_sunsha_Per5F},
    {58, &TankAI::_buff_sunsha_Per10F},
    {59, &TankAI::_talentBuff_JuFeng},
    {60, &TankAI::_devBuff_FenLieSamllPer},
    {61, &TankAI::_talentBuff_ruodianBaoPo},
    {62, &TankAI::_talentBuff_KaiTangYJ},
    {63, &TankAI::_talentBuff_erLianZJ},
};

// Ids count separately in the two tables: 12 fills _upHealDamage from the talents but
// _buff_deBuffUp from the traits. The two maps must therefore stay apart.
static constexpr AttributeField traitFields[] = {
    {12, &TankAI::_buff_deBuffUp},
    {13, &TankAI::buff_Bullet_SpeedUp},
    {18, &TankAI::_traitsBuff_rateUp},
    {19, &TankAI::_traitsBuff_RangeUp},
    {20, &TankAI::_traitsBuff_Heal},
    {21, &TankAI::_buff_slientEny},
    {22, &TankAI::_buff_debuffDodge},
    {23, &TankAI::_buff_addBuffDuration},
    {AttributeId::traitSkillsSooner, &TankAI::_upSkillEFPXiaoLv},
    {25, &TankAI::_buff_downHeal},
};

// ---- putting them together

using Att = SaveManager::WeaponAttribute;

// Whatever is not named counts as 0.
struct TankAI::Bonuses {
    struct OfWeapon {
        std::map<std::string, float> byName;
        float operator[](Att attribute) const { return ValueOr(byName, SaveManager::NameOf(attribute), 0); }
    };
    std::map<int, float> traits, talents;  // by AttributeId
    OfWeapon weapon;
    std::map<std::string, float>& forever = GameManager::dic_foreverAtt_Float;
};

void TankAI::GetSetAtt()
{
    StopMyBuff();
    PutTogether();
}

// Unlike GetSetAtt(), this carries the running buffs, the layers and the share of hit points
// across PutTogether(), which refills _hp. With 50 of 200 the share is 0.25, so if _allhp is 300
// afterwards the role has 75.
void TankAI::GrowMeanwhile()
{
    const float left = RemainPerHP();
    StopMoreAttacks();
    EndAlwaysOn();  // it works anew
    // The size is taken once, so both calls to AddWhatBuffsGive() get the same number even if
    // buffList grows in between. What the buffs give comes off first and goes back on before _hp
    // is worked out from the new _allhp.
    const size_t running = buffList.size();
    AddWhatBuffsGive(running, -1);
    const int layers = buff_speedShot_Layer;

    PutTogether();

    AddWhatBuffsGive(running, 1);
    _hp = left * _allhp;
    ShowRange(0);
    SetLayers(layers);
    EnemyCountChanged();
    ReShowHpSlider();
}

void TankAI::PutTogether()
{
    const TankDataClass& role = SaveManager::me->dataTankM[chKey];
    // The weapon has to be set before the bonuses are gathered, since GetWeaAtt() looks up
    // _weaLine, and the level before SetAttackPower(), which reads _level.
    SetWeapon(role.weaponLine, SaveManager::me->dataWeaponM[role.weaponLine]);
    _level = AWGetTankLevel();

    Bonuses bonuses = GatherBonuses();
    SetToughness(bonuses);
    SetAttackPower(role, bonuses);
    SetPaceAndRange(bonuses);
    SetCritAndPenetration(bonuses);
    SetSkillAtt(role, bonuses);

    SaveRawAttData();
    ReloadSkillsOfNewTier();
    ResetAlwaysMeSkill();
}

TankAI::Bonuses TankAI::GatherBonuses() const
{
    Bonuses bonuses{.traits = SaveManager::me->AWGetTraitsDic(chKey), .weapon = {GetWeaAtt()}};
    bonuses.talents = AWGetTalentDic(SaveManager::me->TraitsAddTalentSlotID(chKey));
    AWGetTalent3Select1Dic(bonuses.talents);
    return bonuses;
}

void TankAI::SetToughness(Bonuses& bonuses)
{
    using namespace AttributeId;
    auto& [traits, talents, weapon, forever] = bonuses;

    // Asked before _allhp and _hp change. A fallen role stays at 0, while a role whose _allhp
    // isn't yet above 0 counts as new and gets full hit points.
    const bool b_fallen = _allhp > 0 && DeadHp();
    // Talents and lasting bonuses add up with each other, and the traits multiply the result: a
    // base of 1000 with 0.1 from traits, 0.2 from talents and 0.1 from forever gives 1000 * 1.1 *
    // 1.3 = 1430.
    _allhp = (weapon[Att::hp] + Rules::everybodysHitPoints) * (1 + traits[hitPoints]) *
             (1 + talents[hitPoints] + forever[ForAll::hitPoints]);
    _allhp = _allhp > 0 ? _allhp : 1;
    _hp = b_fallen ? 0 : _allhp;
    ReShowHpSlider();
    _hpRecover = _allhp * (0.02f + talents[recovery] + forever[ForAll::recovery]);

    const float harder = (1 + traits[defence]) * (1 + talents[defence] + forever[ForAll::defence]);
    _defenWL = weapon[Att::defenWL] * harder;
    _defenYS = weapon[Att::defenYS] * harder;
    _upDefenWLP = _upDefenYSP = 0;
    _offsetDefen = forever[ForAll::damageTaken];
    _dodge = _block = _upBlockP = 0;
}

// After the hit points, of which a talent adds a share.
void TankAI::SetAttackPower(const TankDataClass& role, Bonuses& bonuses)
{
    using namespace AttributeId;
    const SaveManager& save = *SaveManager::me;
    const SaveManager::Growth level = save.AWGetLevelUpAtt(role, _level);
    const SaveManager::Growth battleLevel = save.AWGetLevelUpAtt_InBattle(role, save.Get_ChKey_InBattleLevel(chKey));
    const SaveManager::Growth star = save.AWGetStarUpAttInBattle(role, _battleStar);

    // Works out one kind of damage; the pointer to member and the weapon attribute must name the
    // same kind. A base of 200, star 0.5, trait 0.1, talent 0.2 and forever 0.05 give 200 * 1.6 *
    // 1.25 = 400; with 1000 hit points and a share of 0.02, 20 more come on top. A negative sum
    // ends at 0.
    const auto together = [&](float SaveManager::Growth::*kind, Att ofWeapon) {
        auto& [traits, talents, weapon, forever] = bonuses;
        const float base = weapon[ofWeapon] + level.*kind + battleLevel.*kind + GameManager::_techATK;
        const float grown = base * (1 + star.*kind + traits[damage]) * (1 + talents[damage] + forever[ForAll::damage]);
        return std::max(0.f, grown + _allhp * talents[damageFromHitPoints]);
    };
    _damageWL = together(&SaveManager::Growth::damageWL, Att::damageWL);
    _damageYS = together(&SaveManager::Growth::damageYS, Att::damageYS);
    _damageWLAdd = _damageYSAdd = _upDamageP = 0;
    AWGetWeaponZhuDamage();
    SetSpecialAtt(bonuses);
}

void TankAI::SetPaceAndRange(Bonuses& bonuses)
{
    using namespace AttributeId;
    auto& [traits, talents, weapon, forever] = bonuses;

    _ratetime = weapon[Att::ratetime];
    _upRatetimeP = 0;
    _upRatetimeP_Get = weapon[Att::ratetimeP] + talents[attackSpeed] + traits[attackSpeed] + GameManager::_techRate +
                       forever[ForAll::attackSpeed];
    // The first attack is nearly due: with a _ratetime of 2 and no bonuses the timer starts at 1.9
    // of 2. Each PutTogether() sets it again, in GrowMeanwhile() too.
    _timer = _ratetime * 0.95f;

    _radiusOriginal = weapon[Att::range];
    // Here all bonuses share one bracket, so they add and don't multiply: 10 with 0.1 and 0.2
    // becomes 13. _radiusOriginal keeps the bare value of the weapon.
    _radiusSave =
        _radiusOriginal * (1 + weapon[Att::rangeP] + talents[range] + traits[range] + GameManager::_techRange);
    _upRadiusP = 0;
    ShowRange(0);
}

void TankAI::SetCritAndPenetration(Bonuses& bonuses)
{
    using namespace AttributeId;
    auto& [traits, talents, weapon, forever] = bonuses;

    _crit = _critSave_BaoLieBN = _saveRaEnUpCrit = 0;
    // The lasting part of the chance is kept in _crit_Get, apart from _crit, which starts at 0;
    // SaveRawAttData() stores their sum. Critical damage is split the same way, with 1.5 as its
    // start: 0.3 of bonuses make 1.8.
    _crit_Get = weapon[Att::critP] + talents[crit] + traits[crit] + GameManager::_techCrit + forever[ForAll::crit];
    _critDamageP = 1.5f;
    _critDamageP_Get =
        weapon[Att::critDamageP] + talents[critDamage] + traits[critDamage] + forever[ForAll::critDamage];
    _penetWLP = weapon[Att::penetWLP];
    _penetYSP = weapon[Att::penetYSP];
}

void TankAI::SetSkillAtt(const TankDataClass& role, Bonuses& bonuses)
{
    using namespace AttributeId;
    auto& [traits, talents, weapon, forever] = bonuses;

    for (const AttributeField& talent : talentFields) this->*talent.field = talents[talent.id];
    for (const AttributeField& trait : traitFields) this->*trait.field = traits[trait.id];
    _upSkillDmgP = talents[skillDamage] + traits[traitSkillDamage] + forever[ForAll::skillDamage];
    _upSkillEFP = 0;
    // Each share is cut to a whole number by itself: 0.6 from the talents and 0.6 from the traits
    // add nothing, not 1.
    _attackMeCount = role.atkMeCount + int(talents[moreAttackers]) + int(traits[traitMoreAttackers]);
    _traitsBuff_boomRangeUp = talents[blastRange] + traits[blastRange];
    _buff_breakBlock = int(traits[breakBlock]);
    buff_antiHalo = _talentBuff_JingJiCK > 0;
}

void TankAI::SetWeapon(int line, const WeaponDataClass& row)
{
    _weaLine = line;
    _weaTypeID = row.typeID;
    weaTarget = row.target;
    weaAtkMode = row.atkMode;
    constexpr int nineShots = 7;
    _onceAtkCount = row.typeID == nineShots ? 9 : 1;
}

void TankAI::SetSpecialAtt(const Bonuses& bonuses)
{
    const auto& weapon = bonuses.weapon;
    _dianCi_Conver = weapon[Att::dianciConver];
    _dianCi_AddTo = weapon[Att::dianciAddTo];
    _dianCi_Up = weapon[Att::dianciUp];
    _dianCi_penetP = weapon[Att::dianciPenet];
    _reNeng_Conver = weapon[Att::renengConver];
    _reNeng_AddTo = weapon[Att::renengAddTo];
    _reNeng_Up = weapon[Att::renengUp];
    _reNeng_penetP = weapon[Att::renengPenet];
}

// A hit is of the larger kind; physical when both are the same.
void TankAI::AWGetWeaponZhuDamage()
{
    _zhuDamage = std::max(_damageWL, _damageYS);
    // "The role's main damage is 0, check the table."
    if (_zhuDamage <= 0) engine::LogError("ID:" + std::to_string(_myLine) + "角色主属性伤害为0，请检查表格");
}

void TankAI::SetBattleStar(int battleStar)
{
    // Set before GetSetAtt(), which reads it for the growth by stars. That call also stops the
    // buffs and refills the hit points of a role that hasn't fallen.
    _battleStar = battleStar;
    ShowMyLevelMarks();
    GetSetAtt();
    BattleStarScale();
}

// ---- whose role it is: the opposing team has weapons, levels and talents of its own

bool TankAI::B_OpposingSide() const { return myMapCube && myMapCube->iAmEbase; }

std::map<std::string, float> TankAI::GetWeaAtt() const
{
    if (B_OpposingSide()) {
        const auto& weapons = TeamDataManager::me->dic_WeaKey_Att;
        // An opposing weapon that the team's table lacks falls through to the player's own
        // attributes for that weapon line.
        if (const auto theirs = weapons.find(weaKey); theirs != weapons.end()) return theirs->second;
    }
    const SaveManager::Attributes own = SaveManager::me->GetNewWeaAttDic(_weaLine);
    return {own.begin(), own.end()};
}

int TankAI::AWGetTankLevel() const
{
    // A negative key gives level 0, an unlisted one level 1, the same start that talents have in
    // AWGetTalentDic().
    if (chKey < 0) return 0;
    const auto& levels = B_OpposingSide() ? TeamDataManager::me->dic_ChKey_Level : SaveManager::me->dic_ChKey_Level;
    const auto level = levels.find(chKey);
    return level != levels.end() ? level->second : 1;
}

// ---- talents

static float Number(const std::string& cell)
{
    float number = 0;
    engine::ReadNumber(cell, number);
    return number;
}

// The third attribute works on every role, the others only on those that recommend the talent.
std::map<int, float> TankAI::AWGetTalentDic(const std::array<int, 3>& moreLevels) const
{
    std::map<int, float> talentDic;
    const SaveManager& save = *SaveManager::me;
    const auto& slotsOf = B_OpposingSide() ? TeamDataManager::me->dic_ChKey_TalentIDs : save.dic_ChKey_TalentIDs;
    const auto& levels = B_OpposingSide() ? TeamDataManager::me->dic_TalentLine_Level : save.dic_TalentLine_Level;
    const auto worn = slotsOf.find(chKey);
    if (worn == slotsOf.end()) return talentDic;

    const std::vector<int> recommended = Rules::Numbers(receivedTankData.recomLines);
    // moreLevels has three places, so a role may wear three talents at most; a negative line is an
    // empty slot but still keeps its place in the count.
    for (size_t slot = 0; slot < worn->second.size(); ++slot) {
        const int line = worn->second[slot];
        if (line < 0) continue;
        const TalentDataClass& talent = save.dataTalent[line];
        const auto owned = levels.find(line);
        // A talent that isn't listed counts as level 1, and negative extra levels are ignored:
        // level 2 with 1 more is 3, with -1 it stays 2.
        const int level = (owned != levels.end() ? owned->second : 1) + std::max(moreLevels[slot], 0);
        const int star = save._TalentStar(line);

        if (std::ranges::find(recommended, line) != recommended.end()) {
            // Added, not assigned, because several talents may feed the same id. Of the two
            // attributes in this branch only the main one grows with level and star.
            talentDic[talent.attID_main] += Number(talent._att) + Rules::GetTalentTuPoAtt(talent.tupoAtts, level) +
                                            save._TalentStarAddAtt(line, star, true);
            talentDic[talent.attID_2] += talent._att_2;
        }
        // A 0 in the table means no third attribute, whatever the level. Level 1 gives the bare
        // value: 0.05 with 0.01 a level is 0.07 at level 3, before the stars.
        if (talent._att_3 != 0)
            talentDic[talent.attID_3] +=
                talent._att_3 + talent._oneLvAtt_3 * (level - 1) + save._TalentStarAddAtt(line, star, false);
    }
    return talentDic;
}

// What the player has picked for the role in this battle.
void TankAI::AWGetTalent3Select1Dic(std::map<int, float>& talentDic) const
{
    const SaveManager& save = *SaveManager::me;
    const auto picked = save.dic_ChKey_BattleSkill.find(chKey);
    if (picked == save.dic_ChKey_BattleSkill.end()) return;
    // A line picked twice counts twice, and each pick adds to what the worn talents already gave
    // for that id.
    for (int line : picked->second)
        talentDic[save.dataTalent3Select1[line]._skillD] += save.dataTalent3Select1[line]._float;
}

// ---- for the attribute panel

void TankAI::SaveRawAttData()
{
    // The old entries are replaced as a whole. PutTogether() calls this before GrowMeanwhile()
    // gives the buffs back, so their shares aren't in it. The keys are plain strings, not tied to
    // the fields: penetWLP and penetYSP have no underscore in front, and _ratetime holds the
    // interval with bonuses, kept between 0 and 100.
    dicSaveRaw_attName_att = {
        {"_hp", _allhp},
        {"_damageWL", engine::Rounded(_damageWL)},
        {"_damageYS", engine::Rounded(_damageYS)},
        {"_defenWL", engine::Rounded(_defenWL)},
        {"_defenYS", engine::Rounded(_defenYS)},
        {"_ratetime", engine::Rounded(std::clamp(RateTimeFormula(), 0.f, 100.f), 3)},
        {"_range", _radiusSave},
        {"_dodge", _dodge},
        {"_hitRate", _hitRate},
        {"_attackMeCount", float(_attackMeCount)},
        {"_crit", _crit_Get + _crit},
        {"_critDamageP", _critDamageP + _critDamageP_Get},
        {"penetWLP", _penetWLP},
        {"penetYSP", _penetYSP},
        {"_block", _block},
        {"_upSkillDmg", _upSkillDmgPDZBF + _upSkillDmgP},
        {"_upSkillZY", _upSkillZY},
        {"_upSkillEFP", _upSkillEFP + _upSkillEFPJianHua + _upSkillEFPXiaoLv},
    };
}

}  // namespace MyGame
