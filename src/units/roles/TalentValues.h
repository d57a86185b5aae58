#pragma once

// What the talents and traits of a role give it beside its attributes. All are shares or chances, 0 without the
// talent. Some have no talent or trait in the tables: "procs that no table feeds" in proc_test.cpp plays them.
namespace MyGame {

struct TalentValues {
    // ---- stronger against enemies that
    float _bossKiler_Up = 0;         // are bosses
    float _talentBuff_XianFa = 0;    // have 75 % of their hit points or more
    float _talentBuff_LieShaBN = 0;  // have 50 % or less
    float _talentBuff_AnShaF1 = 0;   // have 30 % or less
    float _upslowDeEnm = 0;          // are slowed
    float _upStunDeEnm = 0;          // are stunned
    float _upFireDeEnm = 0;          // burn
    float _upFuShiDeEnm = 0;         // are corroded

    // ---- with its attacks
    float _talentBuff_YiXueProp = 0;     // chance to heal itself
    float _talentBuff_ZhongJi = 0;       // chance of a heavier shot
    float _devBuff_Leidian = 0;          // chance of another attack
    float _talentBuff_JuFeng = 0;        // the same, with every sixth attack
    float _devBuff_FenLieSamllPer = 0;   // chance of one more target
    float _devBuff_FenLieDPer = 0;       // chance of two more
    float _devBuff_LingDZZF1 = 0;        // share of lightning that jumps on
    float _talentBuff_ErCiShangH = 0;    // share of a second hit on three or more
    float _talentBuff_ErCiChuFa = 0;     // chance of the same skill again
    float _devBuff_AtkThreePer = 0;      // chance of a burst after a skill
    float _talentBuff_erLianZJ = 0;      // chance of a double attack after kills
    float _talentBuff_JiFZT = 0;         // faster after kills
    float _talentBuff_HuiMZT = 0;        // more critical hits after kills
    float _talentBuff_CaiJue = 0;        // critical chance for each enemy in range
    float _talentBuff_XiXG = 0;          // chance that a critical hit heals it
    bool groBuff_BiMingTrue = false;     // an attack may be half as strong again,
    float groBuff_BiMingTrue_Value = 0;  // so likely

    // ---- every eight real seconds
    bool chongNTrue = false;        // it charges up
    float _talentBuff_ChongNQ = 0;  // and reaches so much farther

    // ---- when it is hit
    float _talentBuff_JingJiCK = 0;    // chance to strike back with its hit points
    float _talentBuff_ZhenDang = 0;    // share of a shock wave
    float _talentBuff_LqHuiJi = 0;     // counter-blow after a dodge
    float _talentBuff_FenLifyPer = 0;  // hit points after a block
    float _talentBuff_TieGu = 0;       // defence after a block
    float _talentBuff_JinJiBZ = 0;     // share of its attack power that heals it after a dodge or a block
    float _devBuff_JieJingBD = 0;      // share of a hit that a block takes off beyond the half
    float _buff_debuffDodge = 0;       // chance to shrug off a freeze
    float _devBuff_YuanSDun = 0;       // nothing freezes or stuns it at this share of its hit points or below

    // ---- when the player uses a skill of the battle
    float _traitsBuff_rateUp = 0;   // faster
    float _traitsBuff_RangeUp = 0;  // reaches farther
    float _traitsBuff_Heal = 0;     // of its hit points

    // ---- with its shots, effects, mines and robots
    float buff_Bullet_SpeedUp = 0;       // faster shots
    float _devBuff_DandaoUp = 0;         // the same; for each whole one it also holds one more enemy
    float _talentBuff_LianDaiSf = 0;     // longer slows, freezes and stuns
    float _addSlowDra = 0;               // longer slows and freezes
    float _addStunDra = 0;               // longer stuns
    float _up_BurningDmg = 0;            // hotter fire
    float _addBurnDra = 0;               // real seconds more: of fire,
    float _addFuShiDra = 0;              // of corrosion,
    float _buff_addBuffDuration = 0;     // and of every effect of its skills
    float _talentBuff_KeXueHGY = 0;      // stronger mines and robots
    float _talentBuff_ruodianBaoPo = 0;  // and more so against weakened enemies
};

}  // namespace MyGame
