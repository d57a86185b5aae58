#pragma once
#include "data/Common.h"

namespace engine {
class Sprite;
}

namespace MyGame {

// A talent book. Three attributes: the main and the second one work only on roles that recommend the
// talent, the third on every role that wears it.
struct TalentDataClass {
    std::string name;
    std::string tip;
    int _typeID = 0;
    Quality quality{};          // 0 to 4
    DesType desType_3{};        // unused: the third attribute is always a percentage
    int attID_3 = 0;            // attribute ids, as the units know them
    float _att_3 = 0;           // 0: there is no third attribute
    float _oneLvAtt_3 = 0;      // gain per talent level above 1
    std::string starAddAtts_3;  // gain by talent star
    DesType desType{};
    int attID_main = 0;
    std::string _att;         // one number
    std::string tupoAtts;     // gain by talent level, one number for each five levels up to 20
    std::string starAddAtts;  // gain by talent star
    int attID_2 = 0;
    float _att_2 = 0;
    int _min = 0;  // unused
    int _max = 0;  // unused
    std::string des;
    std::string tip_des;
    int _mostUse = 0;  // unused
    engine::AssetRef<engine::Sprite> icon;
    bool b_recomAll = false;  // shown as recommended for every role
};
TABLE_CLASSES(TalentDataClass);

// A trait of a role, or a choice that a battle offers.
struct TraitsDataClass {
    std::string name;
    std::string tip;
    int _skillD = 0;  // trait attribute id; in DataTalent3Select1 a talent attribute id
    float _float = 0;
    DesType desType{};
    std::string description;  // a key, or "key|role=key|…" for roles with a text of their own
};
TABLE_CLASSES(TraitsDataClass);

// Three nodes of the technology track. Each field lists three values, one for each node.
struct TechnologyDataClass {
    std::string name;  // unused
    std::string _attType;
    std::string _att;
    std::string _needItem;
    std::string _needCount;
};
TABLE_CLASSES(TechnologyDataClass);

}  // namespace MyGame
