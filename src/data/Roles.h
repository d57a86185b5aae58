#pragma once
#include "data/Common.h"

namespace MyGame {

// zhi: helpers, zhiYi heals. te: fire and ice, she: gunners, zhan: fighters up close.
NAMED_ENUM(Job, zhanDun, zhanJian, sheQiang, sheJu, teHuo, teBing, zhiYi, zhiBu);
NAMED_ENUM(Place, Table, Ground, All);
NAMED_ENUM(ZhuDamage, WuLi, YuanSu, All);  // physical, elemental, both
NAMED_ENUM(DingWei, Damage, Defen, Heal, Contorl, ALL, Summon);
NAMED_ENUM(AtkType, Once, BOOM, Line, Sector, SelfRange, PingPong, AllEnemy);

// A role: a tank or a hero. Its line is the role key.
struct TankDataClass {
    std::string name;
    std::string tip;
    std::string prefabCath;    // model, "Character/…"
    int _idJob = 0;            // unused
    std::string inJobLine;     // unused
    std::string inMettleLine;  // unused
    Quality quality{};         // 0 to 4
    Job job{};
    Place place{};                   // the kind of slot it may stand on
    int weaponLine = 0;              // its default weapon; the weapon key adds "|0|0"
    std::string traitsIDs;           // traits by role level, "5=12|7=30"; a level with "tupo" comes by breakthrough
    ZhuDamage zhu{};                 // the damage that levels and stars raise
    std::string growing_Dmg_Lv;      // damage per role level, five numbers for five bands of levels
    std::string growingInBT_Dmg_Lv;  // unused
    std::string starUpInBT_Dmg;      // damage by battle star, the first for star 0
    int atkMeCount = 0;              // enemies it holds at once
    Target target{};                 // unused: the weapon aims
    std::string headCath;            // pictures, "UIImage/…"
    std::string expBase;             // gold for a level-up, five numbers for five bands of levels
    std::string expGrowing;          // and what each level adds
    int trigger1_ID = 0;             // skills, lines of DataSkill_Trigger
    int trigger2_ID = 0;
    int trigger3_ID = 0;
    // Transfers, path A and B in three tiers: the three skills that take the place of the role's own,
    // lines of DataSkill_TriggerTransfer or "=" and a line of DataSkill_Trigger. "0" or empty: none.
    std::string At1;
    std::string At2;
    std::string At3;
    std::string Bt1;
    std::string Bt2;
    std::string Bt3;
    std::string bulletCath;  // unused
    std::string description;
    std::string dingwei;            // unused
    std::string recomLines;         // talents recommended for it
    std::string talent3Select1s;    // lines of DataTalent3Select1 that a battle may offer
    bool iAmSummon = false;         // summoned in battle, never owned
    std::string packLines;          // three one-time packs of the store, or "0"
    bool b_isBuffRole = false;      // stands still while it plays its first skill
    bool b_isNotAtk = false;        // never turns toward a target
    bool b_alwaysUseSkill = false;  // uses skills with no enemy in range
    MyGame::DingWei DingWei{};      // part in the battle, as role cards show it
    MyGame::AtkType AtkType{};      // way of attack, as role cards show it
};
TABLE_CLASSES(TankDataClass);

}  // namespace MyGame
