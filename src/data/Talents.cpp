/*
 * Ties quoted field names to the members of the talent, trait and technology rows. Each table
 * class gets one object with internal linkage, built by a chain of Field calls while this file's
 * statics are initialised, and no later code here refers to it. The quoted names are plain strings
 * that the compiler does not compare with the members, so renaming a member leaves its string as
 * it was.
 */
#include "data/Talents.h"

#include "data/TableRows.h"
#include "engine/drawing/Texture.h"

namespace MyGame {

// Members keep the type they have in the struct: _att is text, while _att_2 and _att_3 are floats.
// Code that computes with the main attribute must therefore convert it first, and the lists in
// tupoAtts and both starAddAtts fields must be split by their reader.
static const auto talentRows = TableRows<TalentDataClass>("TalentDataClass")
                                   .Field("name", &TalentDataClass::name)
                                   .Field("tip", &TalentDataClass::tip)
                                   .Field("_typeID", &TalentDataClass::_typeID)
                                   .Field("quality", &TalentDataClass::quality)
                                   .Field("desType_3", &TalentDataClass::desType_3)
                                   .Field("attID_3", &TalentDataClass::attID_3)
                                   .Field("_att_3", &TalentDataClass::_att_3)
                                   .Field("_oneLvAtt_3", &TalentDataClass::_oneLvAtt_3)
                                   .Field("starAddAtts_3", &TalentDataClass::starAddAtts_3)
                                   .Field("desType", &TalentDataClass::desType)
                                   .Field("attID_main", &TalentDataClass::attID_main)
                                   .Field("_att", &TalentDataClass::_att)
                                   .Field("tupoAtts", &TalentDataClass::tupoAtts)
                                   .Field("starAddAtts", &TalentDataClass::starAddAtts)
                                   .Field("attID_2", &TalentDataClass::attID_2)
                                   .Field("_att_2", &TalentDataClass::_att_2)
                                   .Field("_min", &TalentDataClass::_min)
                                   .Field("_max", &TalentDataClass::_max)
                                   .Field("des", &TalentDataClass::des)
                                   .Field("tip_des", &TalentDataClass::tip_des)
                                   .Field("_mostUse", &TalentDataClass::_mostUse)
                                   .Field("icon", &TalentDataClass::icon)
                                   .Field("b_recomAll", &TalentDataClass::b_recomAll);

// The description is taken as one string, so choosing a role's own text from the "|" and "=" parts
// is left to the code that shows it.
static const auto traitsRows = TableRows<TraitsDataClass>("TraitsDataClass")
                                   .Field("name", &TraitsDataClass::name)
                                   .Field("tip", &TraitsDataClass::tip)
                                   .Field("_skillD", &TraitsDataClass::_skillD)
                                   .Field("_float", &TraitsDataClass::_float)
                                   .Field("desType", &TraitsDataClass::desType)
                                   .Field("description", &TraitsDataClass::description);

// Values belong together by position: the first entries of _attType, _att, _needItem and
// _needCount describe the first node. An entry added to or left out of one text shifts that field
// against the others.
static const auto technologyRows = TableRows<TechnologyDataClass>("TechnologyDataClass")
                                       .Field("name", &TechnologyDataClass::name)
                                       .Field("_attType", &TechnologyDataClass::_attType)
                                       .Field("_att", &TechnologyDataClass::_att)
                                       .Field("_needItem", &TechnologyDataClass::_needItem)
                                       .Field("_needCount", &TechnologyDataClass::_needCount);

}  // namespace MyGame
