#pragma once
#include "battle/effects/EffectSetRangeDamage.h"

// What the skills of a role give the role itself, until its attributes are put together anew. Durations are real
// seconds.
namespace MyGame {

struct OwnSkillValues {
    // ---- stacks: one more every two real seconds with an enemy in range, some fewer without
    bool b_speedShotTrue = false;  // of damage
    bool b_critShotTrue = false;   // of critical chance
    float buff_speedShot_Per = 0;  // what one adds
    int buff_speedShot_Layer = 0;
    int buff_speedShot_MinusLayer = 0;  // the change without an enemy

    // ---- stronger against enemies that
    float _buff_xianFa = 0;   // have 75 % of their hit points or more
    float _upBleedDeEnm = 0;  // are bleeding or poisoned
    int buff_stunAddDmg = 0;  // are slowed: points, not a share

    // ---- with its attacks
    float _buff_atkOtherOne = 0;        // chance of one more target
    float buff_critAtkOneDownPer = 0;   // critical chance that each shot of a chain loses
    float buff_critToDmgUp_Per = 0;     // more damage after a critical hit
    float buff_skillEndUpRate_Per = 0;  // faster after a skill
    float buff_skillEndUpRate_Duration = 0;
    float buff_healAllPartner_Per = 0;  // each shot heals all on the battlefield
    int buff_healAllPartner_Int = 0;
    bool b_enemyCouUpSkillPer = false;     // its skill is certain while
    int _buff_enemyCouUpSkillNeedCou = 0;  // so many enemies are in range

    // ---- when it is hit
    float buff_hitWudi_Per = 0;      // chance to ignore the hit
    float buff_hitHpRateUp_Per = 0;  // heals itself for a while
    float buff_hitHpRateUp_Duration = 0;
    float buff_dodDmg_Per = 0;        // a stronger shot after a dodge
    float _buff_backAtk = 0;          // a blow at all around after a block
    bool buff_antiBlockHalo = false;  // strikes back then

    // ---- areas that its skills leave on the ground
    AreaType rangeTypeID = AreaType::none;
    float debuff_areaDamage = 0;
    float debuff_areaDamage_duration = 0;
    float _uplingGMarkDeEnmP = 0;      // they mark enemies,
    float buff_rangeEfToSlow_Per = 0;  // and slow them

    // ---- others
    float _tauntTime = 0;                // of its forced taunt, in game seconds
    int _tauntAddCount = 0;              // enemies it holds then on top of the usual
    int buff_robotCount = 0;             // robots called at once
    bool b_serchGound = false;           // lays mines
    float buff_allHuojianDmgUp_Per = 0;  // rockets of all roles add this share of its damage
    float buff_durationUP_per = 0;       // longer buffs after kills
    int _buff_breakBlock_AddInt = 0;     // part of _buff_breakBlock
};

}  // namespace MyGame
