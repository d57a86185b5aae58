#pragma once
#include "engine/core/Enum.h"

// What a role gives along with its shots. A unit and the shots it has fired hold the same fields: firing copies
// them, so a shot in the air no longer changes. Durations are real seconds.
namespace MyGame {

// Why a shot is fired. `alwaysOn`, `alwaysBuff` and `partner` only bring buffs to a role that they reach.
enum class ShotKind { attack, alwaysOn, skill, alwaysBuff, partner };

// Whom it hits: one enemy, all around it, the unit aimed at (a partner, or the role that an enemy shoots), or one
// enemy after another.
enum class HitKind { one, blast, aimedAt, bounce };

// How it flies unless it is a missile. A `drop` falls onto its target from above; what is `endless` never lands.
NAMED_ENUM(MoveKind, straight, endless, drop);

// Set by a skill for its next shot, and gone after it.
struct OneShotValues {
    float b_damageWL = 0;  // base damage: physical
    float b_damageYS = 0;  // and elemental. The larger one is dealt, the physical one on a tie.
    bool b_isHeal = false;
    bool buff_KuangNuTrue = false;  // always critical

    // ---- done to an enemy that is hit
    float _slowPercent = 1;  // speed factor; 0 stuns, 0.01 freezes
    float _slowTime = 0;
    bool b_zhuaBuWang = false;  // a net
    float buff_zhuaBuWang_Duration = 0;
    float _burningDamage = 0;
    float _burningTime = 0;
    bool flyTrue = false;    // into the air
    bool jituiTrue = false;  // knocked back
    bool b_enmeyRoundPush = false;
    float _enmeyRoundPushDistance = 0;
    float _enmeyRoundPushDuration = 0;
    float _downEnemyWLPer = 0;  // deals less damage
    float _downDuration = 0;
    bool thunderTrue = false;
    float _thunderFloat = 0;
    bool thunderMaxTrue = false;  // surely struck, and each shot heals the role
    bool corrosionTrue_noLayer = false;
    float debuff_corrosion_per = 0;
    float debuff_corrosion_Duration = 0;
    bool poisoningTrue = false;
    float debuff_poisoningTrue_per = 0;
    float debuff_downDefenWL_Per = 0;
    float debuff_downDefenWL_Duration = 0;
    float debuff_downDefenYS_Per = 0;
    float debuff_downDefenYS_Duration = 0;
    float debuff_loseEye_Per = 0;  // misses
    float debuff_loseEye_Dron = 0;
    bool zheFenDamageTrue = false;  // critical against the weak
    float buff_zhenFenAddCritDmgP = 0;

    // ---- given to a partner that is reached
    bool tauntTrue = false;
    float buff_defenUP_Per = 0;
    float buff_defenUP_Duration = 0;
    float buff_damageUP_Per = 0;
    float buff_damageUP_Duration = 0;
    float buff_atkSpeedUP_Per = 0;
    float buff_atkSpeedUP_Duration = 0;
    float buff_critUP_Per = 0;
    float buff_critUP_Duration = 0;
    float buff_rangeUP_Per = 0;
    float buff_rangeUP_Duration = 0;
    bool buff_Unrivaled = false;  // invincible
    float buff_wudi_Duration = 0;
    float buff_dodgeUP_Per = 0;
    float buff_dodgeUP_Duration = 0;
    float buff_hpUP_Per = 0;
    float buff_hpUP_Duration = 0;
    float buff_shieldAll_Value = 0;
    float buff_shieldAll_Duration = 0;
    float buff_recover_Value = 0;
    float buff_recover_Duration = 0;
    float buff_block_prob = 0;
    float buff_block_Duration = 0;
    float buff_skillEFP_Per = 0;
    float buff_skillEFP_Duration = 0;
    bool antiTrue = false;  // strikes back
    bool weakTrue = false;  // weakens enemies around
    float weakTrue_Duration = 0;
    float buff_weak_Value = 0;
    bool b_bushMine = false;
    float bushMine_damagePer = 0;
    int bushMine_onceCount = 0;
    bool makeRobotTrue = false;
    float buff_robotDmg = 0;
    int buff_robotType = 0;

    // ---- carried along, but no hit makes anything of them
    float layerBuff_crit = 0;
    float layerBuff_critDmg = 0;
    float layerBuff_rate = 0;
    float layerBuff_dmg = 0;
    float layerBuff_skillDmg = 0;
    float layerBuff_hitRate = 0;
    float layerBuff_critRate_Duration = 0;
    float layerBuff_dmgSuck_Duration = 0;
    float summon_XianZhe_Dron = 0;
};

// Set by a skill for all later shots, until the unit's attributes are put together anew.
struct SkillValues {
    bool b_huntHalo = false;  // damage by distance, between these shares
    float buff_hunter_Per = 0;
    float buff_hunter_MinPer = 0;
    bool b_critAtkOterOne = false;      // a critical hit fires another shot
    float buff_critAdd_Damage = 0;      // and may hit again with this share
    float buff_critAddTrigger_Per = 0;  // so likely
    float buff_bulletRangeUp_Per = 0;
    bool pingpongTrue = false;  // bounces
    float buff_LianHuanSB_Per = 0;
    float _burning_boomDmg = 0;
    bool debuff_chuansong = false;  // back to the start of the route
    float debuff_duAndHealDown_Value = 0;
    bool chuNuTrue = false;    // the fury halo
    bool zhenFenTrue = false;  // the rally halo
    float buff_antiTrue_Value = 0;
    float buff_defenWLUP_Per = 0;
    float buff_defenWLUP_Dron = 0;
    float buff_defenYSUP_Per = 0;
    float buff_defenYSUP_Dron = 0;
    float buff_critDmgUP_Per = 0;
    float buff_critDmgUP_Duration = 0;
    int buff_CuntAddDamage = 0;
    int buff_CuntAddCount = 0;
};

struct ShotValues : OneShotValues, SkillValues {
    float _crit = 0;            // chance; a shot carries all that the unit has
    float _critDamageP = 1.5f;  // factor; likewise
    float _upCritP = 0;
    float _hitRate = 0;
    float _upHealDamage = 0;

    float buff_pingpong_float = -0.2f;  // damage lost with each bounce
    float buff_pingpong_Count = 0;
    bool b_pingpongNoDown = false;
    float buff_jituiStunTime = 0;

    // ---- from talents and traits
    float _buff_deBuffUp = 0;          // longer debuffs
    float _buff_slientEny = 0;         // chance to silence
    float _buff_downHeal = 0;          // share off what heals the enemy
    float _buff_sunsha_Per5F = 0;      // chance to finish off an enemy at 20 % of its hit points
    float _buff_sunsha_Per10F = 0;     // at 30 %
    float _talentBuff_ShuangYZ = 0;    // freezes a slowed enemy, for so many real seconds
    float _talentBuff_JingZhunZJ = 0;  // stuns with every hit, for so many game seconds
    float _talentBuff_JiSui = 0;       // chance to shatter a frozen enemy
    float _talentBuff_CiGu = 0;        // its stuns also hurt: this share of the attack power each real second
    float _talentBuff_slow = 0;        // every hit slows by this share
    float _talentBuff_ShenTouDJ = 0;   // share off the elemental defence of an enemy that walks
    float _talentBuff_JinPao = 0;      // share off the resistances to fire and corrosion
    float _talentBuff_KaiTangYJ = 0;   // leaves a mark that blows up with this share of the attack power
    float _talentBuff_BaoLieBenN = 0;  // critical chance that each attack adds, until a hit is critical
    float _devBuff_MaiChongF1 = 0;     // chance of a blast around the enemy, for each real second between two attacks
    float _devBuff_MaiChongF2 = 0;     // its share of the attack power
};

}  // namespace MyGame
