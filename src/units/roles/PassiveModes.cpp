/*
 * Turns passive effects, each a value, a count and a duration, into fields of the role that gets
 * them. Nothing is struck, healed or called here: the functions only store what other code reads
 * later. The table joins each id to a label and a function, and PassiveMode::Find looks it up.
 * Simple effects are made from templates that take the members to write as arguments; the others
 * have a lambda. Amounts are worked out from the role's damage, hit points or layers at the moment
 * of the call, so those must be up to date by then.
 */
#include "units/roles/PassiveModes.h"

#include <algorithm>

#include "battle/GameManager.h"
#include "engine/text/Numbers.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// ---- what most of them do

template <auto flag>
static void On(TankAI& role, const Passive&)
{
    // The member is a template argument, so each On<...> is a plain function that fits the table.
    // No function here clears such a flag again.
    role.*flag = true;
}

// Overwrites the field, so a second effect on it replaces the first and applying the same one
// twice changes nothing.
template <auto field>
static void Set(TankAI& role, const Passive& effect)
{
    role.*field = effect.value;
}

// The number of template arguments picks the overload: with one member the duration is ignored,
// with two it is stored as well. The value and its duration belong together, so both are replaced.
template <auto field, auto duration>
static void Set(TankAI& role, const Passive& effect)
{
    role.*field = effect.value;
    role.*duration = effect.duration;
}

// Piles up, unlike Set: 0.1 and then 0.2 give 0.3. Applying the same effect again adds it again,
// so the field must be put back before effects are applied anew.
template <auto field>
static void Add(TankAI& role, const Passive& effect)
{
    role.*field += effect.value;
}

// For effects whose value may mean something only while a flag is up; the value is replaced at
// each call, as in Set.
template <auto flag, auto field>
static void OnWith(TankAI& role, const Passive& effect)
{
    role.*flag = true;
    role.*field = effect.value;
}

// Points by its larger damage, and some more whatever that is.
static float Points(const TankAI& role, const Passive& effect)
{
    // With a value of 1.5, a _zhuDamage of 200 and a count of 30 this gives 330.
    return effect.value * role._zhuDamage + float(effect.count);
}

// ---- slower, down to frozen and stunned

static void Slow(TankAI& role, float speed, float duration, float longer)
{
    // The speed is the share that is left: 0 stuns, 0.01 freezes, 0.7 slows by 30 %. All of these
    // effects share the two fields, so the last one applied holds.
    role._slowPercent = speed;
    // The bonus is a share of the duration: 2 with a bonus of 0.5 becomes 3.
    role._slowTime = duration * (1 + longer);
}

// ---- areas that stay where a shot has hit

template <AreaType type>
static void Area(TankAI& role, const Passive& effect)
{
    // A role has one kind of area at a time; a later effect replaces the kind and the duration.
    role.rangeTypeID = type;
    role.debuff_areaDamage_duration = effect.duration;
    // Burning leaves the count out but gains from _up_BurningDmg: 0.5 of 200 with a bonus of 0.2
    // is 120. Holding and harmless areas leave debuff_areaDamage as it was, and all other kinds go
    // by Points.
    if (type == AreaType::burning)
        role.debuff_areaDamage = effect.value * role._zhuDamage * (1 + role._up_BurningDmg);
    else if (type != AreaType::holding && type != AreaType::harmless)
        role.debuff_areaDamage = Points(role, effect);
}

// ---- others that are used twice

template <auto flag>
static void Stacks(TankAI& role, const Passive& effect)
{
    // Both kinds of stacks share the fields below and differ only in the flag, so with both of
    // them the later value counts for each. The count is how many are lost, hence the minus: 1 is
    // stored as -1.
    role.*flag = true;
    role.buff_speedShot_Per = effect.value;
    role.buff_speedShot_Layer = 0;
    role.buff_speedShot_MinusLayer = -effect.count;
}

// Skeletons and rockets differ only in the type and share all fields, so the later of the two
// replaces the other. Their damage is fixed here and doesn't follow later changes of _zhuDamage.
template <int type>
static void Robots(TankAI& role, const Passive& effect)
{
    role.makeRobotTrue = true;
    role.buff_robotType = type;
    role.buff_robotDmg = effect.value * role._zhuDamage;
    role.buff_robotCount = effect.count;
}

// The caller works out the points, since one mode goes by damage and the other by hit points. They
// replace what was stored, so a caller that wants to add must include the old value.
static void Heal(TankAI& role, float points, const Passive& effect)
{
    role.b_isHeal = true;
    role.buff_recover_Value = points;
    role.buff_recover_Duration = effect.duration;
}

// ---- layers that shots carry, of which no hit makes anything. The count is in thousandths.

static void DamageLayers(TankAI& role, const Passive& effect)
{
    // The layer comes from the count so that the value stays free for LayersWith. A count of 150
    // gives 0.15, and an _upSkillZY of 0.2 raises that to 0.18.
    role.layerBuff_dmg = float(effect.count) / 1000 * (1 + role._upSkillZY);
    role.layerBuff_dmgSuck_Duration = effect.duration;
}

// The same reckoning as DamageLayers, but with fields of its own, so a role can have both.
static void SpeedLayers(TankAI& role, const Passive& effect)
{
    role.layerBuff_rate = float(effect.count) / 1000 * (1 + role._upSkillZY);
    role.layerBuff_critRate_Duration = effect.duration;
}

// The first argument is the function that fills the shared layer fields from count and duration;
// the value then goes to the one field that sets this mode apart.
template <auto layers, auto field>
static void LayersWith(TankAI& role, const Passive& effect)
{
    layers(role, effect);
    role.*field = effect.value;
}

// ---- all of them

using Role = TankAI;
// Ids must be unique, since Find takes the first match; the order is free. The lambdas capture
// nothing, so they turn into the plain function pointers that a constexpr table can hold.
static constexpr PassiveMode modes[] = {
    // what the shot itself deals
    {8, "elemental damage", [](Role& role, const Passive& effect) { role.b_damageYS += Points(role, effect); }},
    {9, "physical damage", [](Role& role, const Passive& effect) { role.b_damageWL += Points(role, effect); }},
    {65, "damage by hit points",
     [](Role& role, const Passive& effect) { role.b_damageWL += effect.value * role._allhp + float(effect.count); }},
    {2, "surely critical", On<&Role::buff_KuangNuTrue>},
    {7, "elemental heal",
     [](Role& role, const Passive& effect) {
         // The points go into b_damageYS just as in mode 8; it is this flag that marks them as
         // healing.
         role.b_isHeal = true;
         role.b_damageYS += Points(role, effect);
     }},
    {117, "heal", On<&Role::b_isHeal>},

    // what befalls the enemy that is hit
    {3, "stun", [](Role& role, const Passive& effect) { Slow(role, 0, effect.duration, role._addStunDra); }},
    {4, "freeze", [](Role& role, const Passive& effect) { Slow(role, 0.01f, effect.duration, role._addSlowDra); }},
    {13, "slow",
     [](Role& role, const Passive& effect) {
         // The value is what is taken away, so 0.3 leaves 0.7. The floor keeps even 0.99 at 0.05,
         // still faster than frozen.
         Slow(role, std::max(0.05f, 1 - effect.value), effect.duration, role._addSlowDra);
     }},
    {57, "stun by fury",
     [](Role& role, const Passive& effect) { Slow(role, 0, effect.value * float(role._chuNuLayer) + 0.5f, 0); }},
    {10, "thunder", OnWith<&Role::thunderTrue, &Role::_thunderFloat>},
    {51, "sure thunder", On<&Role::thunderMaxTrue>},
    {11, "weaker attack", Set<&Role::_downEnemyWLPer, &Role::_downDuration>},
    {12, "throw up", On<&Role::flyTrue>},
    {34, "push away",
     [](Role& role, const Passive& effect) {
         // Here the count is the distance and the value the duration; the duration of the effect
         // isn't used.
         role.b_enmeyRoundPush = true;
         role._enmeyRoundPushDistance = float(effect.count);
         role._enmeyRoundPushDuration = effect.value;
     }},
    {41, "less physical defence", Set<&Role::debuff_downDefenWL_Per, &Role::debuff_downDefenWL_Duration>},
    {42, "less elemental defence", Set<&Role::debuff_downDefenYS_Per, &Role::debuff_downDefenYS_Duration>},
    {49, "poison", OnWith<&Role::poisoningTrue, &Role::debuff_poisoningTrue_per>},
    {23, "poison against healing", Set<&Role::debuff_duAndHealDown_Value>},
    {50, "back to the start", On<&Role::debuff_chuansong>},
    {58, "critical against the weak",
     [](Role& role, const Passive& effect) {
         // The layers are counted at this moment. Those gained later change nothing until the
         // effect is applied again.
         role.zheFenDamageTrue = true;
         role.buff_zhenFenAddCritDmgP = effect.value * float(role._zhenFenLayer);
     }},
    {64, "net",
     [](Role& role, const Passive& effect) {
         role.b_zhuaBuWang = true;
         role.buff_zhuaBuWang_Duration = effect.duration;
     }},
    {66, "blind", Set<&Role::debuff_loseEye_Per, &Role::debuff_loseEye_Dron>},
    {89, "frozen ones burst", Set<&Role::buff_LianHuanSB_Per>},
    {92, "burning ones burst",
     [](Role& role, const Passive& effect) { role._burning_boomDmg = effect.value * role._zhuDamage; }},
    {114, "corrosion",
     [](Role& role, const Passive& effect) {
         // The bonus is added to the duration, not multiplied as in Slow: 3 with a bonus of 1
         // becomes 4.
         role.corrosionTrue_noLayer = true;
         role.debuff_corrosion_per = effect.value;
         role.debuff_corrosion_Duration = effect.duration + role._addFuShiDra;
     }},
    {115, "burn",
     [](Role& role, const Passive& effect) {
         // The time grows by addition, the damage by a share: 0.4 of 200 plus a count of 20 is
         // 100, and an _up_BurningDmg of 0.25 makes it 125.
         role._burningTime = effect.duration + role._addBurnDra;
         role._burningDamage = Points(role, effect) * (1 + role._up_BurningDmg);
     }},

    // what the partner gets that is reached, or the role itself
    {1, "taunt",
     [](Role& role, const Passive& effect) {
         role.tauntTrue = true;
         role._tauntTime = effect.duration;
         role._tauntAddCount = effect.count;
     }},
    {6, "damage for five shots",
     [](Role& role, const Passive& effect) {
         // The count goes into the points, so it can't set the number of shots, which is fixed at
         // five.
         role.buff_CuntAddDamage = engine::Whole(Points(role, effect));
         role.buff_CuntAddCount = 5;
     }},
    {14, "defence", Set<&Role::buff_defenUP_Per, &Role::buff_defenUP_Duration>},
    {67, "physical defence", Set<&Role::buff_defenWLUP_Per, &Role::buff_defenWLUP_Dron>},
    {68, "elemental defence", Set<&Role::buff_defenYSUP_Per, &Role::buff_defenYSUP_Dron>},
    {15, "damage", Set<&Role::buff_damageUP_Per, &Role::buff_damageUP_Duration>},
    {16, "attack speed", Set<&Role::buff_atkSpeedUP_Per, &Role::buff_atkSpeedUP_Duration>},
    {17, "critical chance", Set<&Role::buff_critUP_Per, &Role::buff_critUP_Duration>},
    {70, "critical damage", Set<&Role::buff_critDmgUP_Per, &Role::buff_critDmgUP_Duration>},
    {18, "range", Set<&Role::buff_rangeUP_Per, &Role::buff_rangeUP_Duration>},
    {20, "dodge", Set<&Role::buff_dodgeUP_Per, &Role::buff_dodgeUP_Duration>},
    {21, "hit points", Set<&Role::buff_hpUP_Per, &Role::buff_hpUP_Duration>},
    {52, "quicker skills", Set<&Role::buff_skillEFP_Per, &Role::buff_skillEFP_Duration>},
    {19, "invincible",
     [](Role& role, const Passive& effect) {
         role.buff_Unrivaled = true;
         role.buff_wudi_Duration = effect.duration;
     }},
    {22, "shield",
     [](Role& role, const Passive& effect) {
         // A share of full hit points, reckoned once: 0.2 of 1000 is 200, even if _allhp changes
         // afterwards.
         role.buff_shieldAll_Value = effect.value * role._allhp;
         role.buff_shieldAll_Duration = effect.duration;
     }},
    {40, "heal each second", [](Role& role, const Passive& effect) { Heal(role, Points(role, effect), effect); }},
    {97, "heal each second by hit points",
     [](Role& role, const Passive& effect) {
         // Adds to what mode 40 has stored, so it must be applied after that one, which
         // overwrites. With 50 stored, 0.02 of 1000 hit points makes 70. The duration of this
         // effect then holds for the whole, and applying it twice adds its share twice.
         Heal(role, role.buff_recover_Value + effect.value * role._allhp, effect);
     }},
    {38, "strikes back", OnWith<&Role::antiTrue, &Role::buff_antiTrue_Value>},
    {39, "weakens enemies around",
     [](Role& role, const Passive& effect) {
         role.weakTrue = true;
         role.buff_weak_Value = effect.value;
         role.weakTrue_Duration = effect.duration;
     }},
    {55, "fury", On<&Role::chuNuTrue>},
    {56, "rally", On<&Role::zhenFenTrue>},
    {37, "lays mines",
     [](Role& role, const Passive& effect) {
         role.b_bushMine = true;
         role.bushMine_damagePer = effect.value;
         role.bushMine_onceCount = effect.count;
     }},
    {63, "skeletons", Robots<0>},
    {74, "rockets", Robots<1>},

    // how the role's shots behave from now on
    {25, "wider blasts", Set<&Role::buff_bulletRangeUp_Per>},
    {46, "faster shots", Add<&Role::buff_Bullet_SpeedUp>},
    {28, "stronger from afar",
     [](Role& role, const Passive& effect) {
         // The value is the upper figure as it stands, while the count gives the other in
         // hundredths: 20 becomes 0.2.
         role.b_huntHalo = true;
         role.buff_hunter_Per = effect.value;
         role.buff_hunter_MinPer = float(effect.count) * 0.01f;
     }},
    {31, "bounces", On<&Role::pingpongTrue>},
    {30, "number of bounces", Set<&Role::buff_pingpong_Count>},
    {48, "bounces in full", On<&Role::b_pingpongNoDown>},
    {43, "critical hits hit again",
     [](Role& role, const Passive& effect) {
         // The value is taken by the damage, so the chance comes from the count in hundredths: 35
         // becomes 0.35.
         role.buff_critAdd_Damage = effect.value;
         role.buff_critAddTrigger_Per = float(effect.count) / 100;
     }},
    {105, "one more target", Set<&Role::_buff_atkOtherOne>},
    {106, "critical hits shoot again", OnWith<&Role::b_critAtkOterOne, &Role::buff_critAtkOneDownPer>},
    {116, "shots heal all",
     [](Role& role, const Passive& effect) {
         // Share and points are stored apart instead of being joined by Points, so nothing is
         // multiplied with the role's damage yet.
         role.buff_healAllPartner_Per = effect.value;
         role.buff_healAllPartner_Int = effect.count;
     }},

    // areas
    {35, "burning area", Area<AreaType::burning>},
    {36, "holding area", Area<AreaType::holding>},
    {69, "hurting area", Area<AreaType::hurting>},
    {86, "harmless area", Area<AreaType::harmless>},
    {87, "stunning area", Area<AreaType::stunning>},
    {88, "throwing area", Area<AreaType::once>},
    {45, "areas mark", Set<&Role::_uplingGMarkDeEnmP>},
    {80, "areas slow", Set<&Role::buff_rangeEfToSlow_Per>},

    // what the role itself gains
    {26, "against bosses", Add<&Role::_bossKiler_Up>},
    {47, "against the bleeding", Add<&Role::_upBleedDeEnm>},
    {53, "against the unhurt", Set<&Role::_buff_xianFa>},
    {71, "against the slow",
     [](Role& role, const Passive& effect) { role.buff_stunAddDmg = engine::Whole(Points(role, effect)); }},
    {27, "stacks of damage", Stacks<&Role::b_speedShotTrue>},
    {32, "stacks of critical chance", Stacks<&Role::b_critShotTrue>},
    {5, "faster after skills",
     [](Role& role, const Passive& effect) {
         // The duration comes from the count here, as in mode 77; the duration of the effect
         // itself isn't used.
         role.buff_skillEndUpRate_Per = effect.value;
         role.buff_skillEndUpRate_Duration = float(effect.count);
     }},
    {76, "stronger after critical hits", Set<&Role::buff_critToDmgUp_Per>},
    {75, "stronger after a dodge", Set<&Role::buff_dodDmg_Per>},
    {77, "heals itself when hit",
     [](Role& role, const Passive& effect) {
         role.buff_hitHpRateUp_Per = effect.value;
         role.buff_hitHpRateUp_Duration = float(effect.count);
     }},
    {78, "ignores hits", Set<&Role::buff_hitWudi_Per>},
    {103, "dodges", Add<&Role::_dodge>},
    {111, "blow after a block", Set<&Role::_buff_backAtk>},
    {112, "strikes back after a block", OnWith<&Role::buff_antiBlockHalo, &Role::buff_antiTrue_Value>},
    {54, "breaks block shields",
     [](Role& role, const Passive& effect) {
         // Takes out its own earlier part before adding the new one, so applying it again doesn't
         // pile up and what others gave stays. With 5 in all, 2 of them from here, a count of 3
         // makes 6. The part must be noted only afterwards, in the next line.
         role._buff_breakBlock += effect.count - role._buff_breakBlock_AddInt;
         role._buff_breakBlock_AddInt = effect.count;
     }},
    {79, "damage for critical chance",
     [](Role& role, const Passive& effect) {
         // Must come after whatever gives critical chance and before the chance is cleared. A
         // _crit of 0.3 with a value of 0.01 adds 0.3 to _upDamageP. A second call adds nothing,
         // as _crit is 0 by then, while chance gained later is kept.
         role._upDamageP += role._crit * 100 * effect.value;
         role._crit = role._upCritP = 0;
     }},
    {101, "holds more enemies", [](Role& role, const Passive& effect) { role._attackMeCount += effect.count; }},
    {102, "luckier", Add<&Role::_upTriSkillPer>},
    {109, "sure skills among many",
     [](Role& role, const Passive& effect) {
         role.b_enemyCouUpSkillPer = true;
         role._buff_enemyCouUpSkillNeedCou = effect.count;
     }},
    {33, "stronger rockets for all", [](Role& role, const Passive& effect) {
         // Besides the role's own share this sets a flag common to all roles. It follows the
         // latest call, so a value of 0 turns it off.
         role.buff_allHuojianDmgUp_Per = effect.value;
         GameManager::b_allHuojianDanmuUp = effect.value > 0;
     }},
    {44, "looks for places for mines", On<&Role::b_serchGound>},
    {73, "longer buffs after kills", Set<&Role::buff_durationUP_per>},

    // carried along, without an effect
    {81, "layers of damage", DamageLayers},
    {60, "layers of damage and skill damage", LayersWith<DamageLayers, &Role::layerBuff_skillDmg>},
    {83, "layers of damage and aim", LayersWith<DamageLayers, &Role::layerBuff_hitRate>},
    {82, "layers of speed", SpeedLayers},
    {84, "layers of speed and critical damage", LayersWith<SpeedLayers, &Role::layerBuff_critDmg>},
    {59, "layers of speed and critical chance",
     [](Role& role, const Passive& effect) {
         // The value is needed for the critical chance, and the layer doesn't follow the count of
         // the effect: it is a fixed 7, which makes 0.007 before _upSkillZY.
         SpeedLayers(role, {.count = 7, .duration = effect.duration});
         role.layerBuff_crit = effect.value;
     }},
    {61, "calls a sage", [](Role& role, const Passive& effect) { role.summon_XianZhe_Dron = effect.duration; }},
};

// Gives null for an id that isn't in the table, so the result must be checked before use. The
// entry lives as long as the program, and nobody has to free it.
const PassiveMode* PassiveMode::Find(int id)
{
    const auto* found = std::ranges::find(modes, id, &PassiveMode::id);
    return found != std::end(modes) ? found : nullptr;
}

}  // namespace MyGame
