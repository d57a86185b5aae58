/*
 * Registers the row types of skills and their effects, along with two types whose tables are
 * loaded but not read. A trigger row says when a skill fires and at whom, and its pID columns
 * point to lines of passive rows that say what happens. TableRows passes on the address of a
 * type's field list before the first Field call, so a description is complete only when its whole
 * chain has run. Tables must therefore not be built from these classes until static initialization
 * is over.
 */
#include "data/Skills.h"

#include "data/TableRows.h"

namespace MyGame {

static const auto skillTriggerRows = TableRows<SkillTriggerDataClass>("SkillTriggerDataClass")
                                         .Field("name", &SkillTriggerDataClass::name)
                                         .Field("tip", &SkillTriggerDataClass::tip)
                                         .Field("description", &SkillTriggerDataClass::description)
                                         .Field("tip_des", &SkillTriggerDataClass::tip_des)
                                         .Field("triggerIs", &SkillTriggerDataClass::triggerIs)
                                         .Field("_tiFloat", &SkillTriggerDataClass::_tiFloat)
                                         .Field("CD", &SkillTriggerDataClass::CD)
                                         .Field("InBattleGo", &SkillTriggerDataClass::InBattleGo)
                                         .Field("target", &SkillTriggerDataClass::target)
                                         .Field("atkMode", &SkillTriggerDataClass::atkMode)
                                         .Field("pID1", &SkillTriggerDataClass::pID1)
                                         .Field("pID1duration", &SkillTriggerDataClass::pID1duration)
                                         .Field("pID2", &SkillTriggerDataClass::pID2)
                                         .Field("pID2duration", &SkillTriggerDataClass::pID2duration)
                                         .Field("pID3", &SkillTriggerDataClass::pID3)
                                         .Field("pID3duration", &SkillTriggerDataClass::pID3duration)
                                         .Field("icon", &SkillTriggerDataClass::icon)
                                         .Field("readyEffect", &SkillTriggerDataClass::readyEffect)
                                         .Field("readyEf_life", &SkillTriggerDataClass::readyEf_life)
                                         .Field("hitEffect", &SkillTriggerDataClass::hitEffect)
                                         .Field("hitEf_life", &SkillTriggerDataClass::hitEf_life)
                                         .Field("debuffEffect", &SkillTriggerDataClass::debuffEffect)
                                         .Field("debuff_life", &SkillTriggerDataClass::debuff_life)
                                         .Field("needSlider", &SkillTriggerDataClass::needSlider)
                                         .Field("noAni", &SkillTriggerDataClass::noAni);

// Used for the effects that trigger rows point to and also for the skills of enemies, so a change
// here reaches both tables. _float and _int have no fixed meaning; read them together with
// _typeID. A new row starts with _typeID 0 and does nothing until it is filled.
static const auto passiveSkillRows = TableRows<PassiveSkillDataClass>("PassiveSkillDataClass")
                                         .Field("_index", &PassiveSkillDataClass::_index)
                                         .Field("selfName", &PassiveSkillDataClass::selfName)
                                         .Field("_typeID", &PassiveSkillDataClass::_typeID)
                                         .Field("face", &PassiveSkillDataClass::face)
                                         .Field("hitName", &PassiveSkillDataClass::hitName)
                                         .Field("description", &PassiveSkillDataClass::description)
                                         .Field("_float", &PassiveSkillDataClass::_float)
                                         .Field("_int", &PassiveSkillDataClass::_int)
                                         .Field("levelAdd", &PassiveSkillDataClass::levelAdd)
                                         .Field("b_getSkillDmg", &PassiveSkillDataClass::b_getSkillDmg)
                                         .Field("b_getSkillZY", &PassiveSkillDataClass::b_getSkillZY)
                                         .Field("_special", &PassiveSkillDataClass::_special);

// GameTables still holds a table of this type in upAttributesDataM, so the class stays registered
// even though no rule uses its rows.
static const auto upAttributesRows = TableRows<UpAttributesClass>("UpAttributesClass")
                                         .Field("name", &UpAttributesClass::name)
                                         .Field("tip", &UpAttributesClass::tip)
                                         .Field("_cost", &UpAttributesClass::_cost)
                                         .Field("_upDamage", &UpAttributesClass::_upDamage)
                                         .Field("_upRatetime", &UpAttributesClass::_upRatetime)
                                         .Field("_upRange", &UpAttributesClass::_upRange);

// Type and value columns alternate, _typeID with _float and then _type2ID with _float2, so moving
// one alone would break up its pair.
static const auto groupSkillRows = TableRows<GroupSkillDataClass>("GroupSkillDataClass")
                                       .Field("name", &GroupSkillDataClass::name)
                                       .Field("_typeID", &GroupSkillDataClass::_typeID)
                                       .Field("_float", &GroupSkillDataClass::_float)
                                       .Field("_type2ID", &GroupSkillDataClass::_type2ID)
                                       .Field("_float2", &GroupSkillDataClass::_float2)
                                       .Field("description", &GroupSkillDataClass::description)
                                       .Field("tip_des", &GroupSkillDataClass::tip_des)
                                       .Field("groTarget", &GroupSkillDataClass::groTarget);

}  // namespace MyGame
