#pragma once
#include "data/Common.h"

namespace MyGame {

// The attribute that an entry of a weapon raises, or `skill` for one that grants a skill.
NAMED_ENUM(WeaponEntry, damageWL, damageYS, rangeP, ratetimeP, hp, defenWL, defenYS, critP, critDamageP, blockP, dodgeP,
           hitRateP, penetWLP, penetYSP, dianciConver, dianciAddTo, dianciUp, dianciPenet, renengConver, renengAddTo,
           renengUp, renengPenet, skill);

// A kind of weapon. Its attributes are texts of one number each.
struct WeaponDataClass {
    std::string name;
    std::string tip;
    int typeID = 0;          // 7 attacks nine times at once
    int qualityID = 0;       // unused: the weapon's key names its grade
    std::string entrys;      // what the first three entries can be: lines of DataEntry before any "_"
    std::string entrysHigh;  // and the further ones
    Target target{};
    AttackMode atkMode{};
    int cost = 0;
    std::string damageWL;       // physical
    std::string damageYS;       // elemental
    std::string damageWL_Soul;  // take their place once the weapon has a soul level
    std::string damageYS_Soul;
    std::string range;
    std::string ratetime;  // between two attacks
    std::string hitRate;
    std::string hp;
    std::string defenWL;
    std::string defenYS;
    std::string critP;
    std::string critDamageP;
    std::string dodgeP;
    std::string blockP;
    std::string hitRateP;
    std::string penetWLP;
    std::string penetYSP;
    std::string headCath;     // picture
    std::string bulletCath;   // "Bullet/…"
    std::string maHandCath;   // model in the main hand, "Weapon/…"
    std::string offHandCath;  // and in the other
    int trigger1_ID = 0;      // unused
    int trigger2_ID = 0;      // unused
    int trigger3_ID = 0;      // unused
    std::string description;  // unused
    std::string tip_des;
};
TABLE_CLASSES(WeaponDataClass);

// A kind of weapon entry.
struct WeaponEntryDataClass {
    std::string name;  // unused
    std::string tip;
    WeaponEntry type{};
    std::string quality0_area;  // unused
    std::string quality1_area;  // unused
    std::string quality2_area;  // unused
    std::string quality3_area;  // weapons below grade 4: "lowest|highest", or the skills to draw from
    std::string quality4_area;  // grade 4 and above
};
TABLE_CLASSES(WeaponEntryDataClass);

// Unused: loaded, but nothing reads its rows.
struct TansferNeedDataClass {
    std::string name;
    std::string jobsID;
    std::string At1_need;
    std::string At2_need;
    std::string At3_need;
    std::string Bt1_need;
    std::string Bt2_need;
    std::string Bt3_need;
};
TABLE_CLASSES(TansferNeedDataClass);

}  // namespace MyGame
