#pragma once
#include "data/Common.h"

namespace MyGame {

NAMED_ENUM(TriggerIs, attacking, heroHp_1P, attackingAlwaysBuff, atkEvery, timeEvery, always, attackingAlwaysAtk,
           myHP_EveryDownPer, tablePartnerHPIsMin);

NAMED_ENUM(GroTarget, All, AllEnemy, All_A, All_B, A_yuancheng, B_yuancheng, All_yuancheng, A_jinzhan, B_jinzhan,
           All_jinzhan, A_zhanDun, A_zhanJian, A_sheQiang, A_sheJu, A_teHuo, A_teBing, A_zhiYi, A_zhiBu, B_zhanDun,
           B_zhanJian, B_sheQiang, B_sheJu, B_teHuo, B_teBing, B_zhiYi, B_zhiBu);

// A skill of a role, a weapon or a transfer: when it fires, at whom, and what it does. Line 0 means none.
struct SkillTriggerDataClass {
    std::string name;  // unused: the description begins with it
    std::string tip;
    std::string description;  // [f1] to [f3] stand for the skill's values
    std::string tip_des;
    TriggerIs triggerIs{};
    float _tiFloat = 0;       // attacking: chance; timeEvery: seconds; atkEvery: number of attacks
    float CD = 0;             // unused
    bool InBattleGo = false;  // unused
    Target target{};
    AttackMode atkMode{};
    int pID1 = 0;            // its effects, lines of DataSkill_Passvie; 0: none
    float pID1duration = 0;  // seconds; 99: for good
    int pID2 = 0;
    float pID2duration = 0;
    int pID3 = 0;
    float pID3duration = 0;
    std::string icon;
    std::string readyEffect;  // shown at the role when it uses the skill
    float readyEf_life = 0;   // real seconds
    std::string hitEffect;
    float hitEf_life = 0;
    std::string debuffEffect;  // shown on whom it hits
    float debuff_life = 0;
    bool needSlider = false;  // the unit shows a charge bar
    bool noAni = false;       // plays no attack animation
};
TABLE_CLASSES(SkillTriggerDataClass);

// One effect of a skill, or a skill of an enemy. Line 0 means none.
struct PassiveSkillDataClass {
    int _index = 0;           // unused
    std::string selfName;     // the designers' name for it
    int _typeID = 0;          // what it does; 0: nothing
    std::string face;         // halos of enemies: "E" reaches the roles around, anything else the enemies
    std::string hitName;      // unused
    std::string description;  // unused
    float _float = 0;         // its values; what they mean depends on _typeID
    int _int = 0;
    bool levelAdd = false;       // the values grow with the role's star
    bool b_getSkillDmg = false;  // the role's skill damage raises _float
    bool b_getSkillZY = false;   // the role's skill boost raises _float
    int _special = 0;
};
TABLE_CLASSES(PassiveSkillDataClass);

// Unused: loaded, but nothing reads their rows.
struct UpAttributesClass {
    std::string name;
    std::string tip;
    float _cost = 0;
    float _upDamage = 0;
    float _upRatetime = 0;
    float _upRange = 0;
};
TABLE_CLASSES(UpAttributesClass);

struct GroupSkillDataClass {
    std::string name;
    int _typeID = 0;
    float _float = 0;
    int _type2ID = 0;
    float _float2 = 0;
    std::string description;
    std::string tip_des;
    GroTarget groTarget{};
};
TABLE_CLASSES(GroupSkillDataClass);

}  // namespace MyGame
