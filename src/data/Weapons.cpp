/*
 * Ties quoted field names to the members of weapons, weapon entries and transfer needs. Each of
 * the three objects is a chain of Field calls, run when this file's statics are initialised, and
 * nothing below uses the objects by name. A member added to a struct in Weapons.h gets no pairing
 * by itself: it needs its own Field line here.
 */
#include "data/Weapons.h"

#include "data/TableRows.h"

namespace MyGame {

// The attributes from damageWL to penetYSP are strings in the struct, so a row carries their text
// and whoever computes with them must turn it into a number. Since so many members share the type
// std::string, a quoted name paired with the wrong member still compiles: hitRate and hitRateP, or
// damageWL and damageWL_Soul, could be swapped without a message. Compare name and member by eye
// when changing a line. The typeID, qualityID, cost and trigger fields are ints, and target and
// atkMode are enums.
static const auto weaponRows = TableRows<WeaponDataClass>("WeaponDataClass")
                                   .Field("name", &WeaponDataClass::name)
                                   .Field("tip", &WeaponDataClass::tip)
                                   .Field("typeID", &WeaponDataClass::typeID)
                                   .Field("qualityID", &WeaponDataClass::qualityID)
                                   .Field("entrys", &WeaponDataClass::entrys)
                                   .Field("entrysHigh", &WeaponDataClass::entrysHigh)
                                   .Field("target", &WeaponDataClass::target)
                                   .Field("atkMode", &WeaponDataClass::atkMode)
                                   .Field("cost", &WeaponDataClass::cost)
                                   .Field("damageWL", &WeaponDataClass::damageWL)
                                   .Field("damageYS", &WeaponDataClass::damageYS)
                                   .Field("damageWL_Soul", &WeaponDataClass::damageWL_Soul)
                                   .Field("damageYS_Soul", &WeaponDataClass::damageYS_Soul)
                                   .Field("range", &WeaponDataClass::range)
                                   .Field("ratetime", &WeaponDataClass::ratetime)
                                   .Field("hitRate", &WeaponDataClass::hitRate)
                                   .Field("hp", &WeaponDataClass::hp)
                                   .Field("defenWL", &WeaponDataClass::defenWL)
                                   .Field("defenYS", &WeaponDataClass::defenYS)
                                   .Field("critP", &WeaponDataClass::critP)
                                   .Field("critDamageP", &WeaponDataClass::critDamageP)
                                   .Field("dodgeP", &WeaponDataClass::dodgeP)
                                   .Field("blockP", &WeaponDataClass::blockP)
                                   .Field("hitRateP", &WeaponDataClass::hitRateP)
                                   .Field("penetWLP", &WeaponDataClass::penetWLP)
                                   .Field("penetYSP", &WeaponDataClass::penetYSP)
                                   .Field("headCath", &WeaponDataClass::headCath)
                                   .Field("bulletCath", &WeaponDataClass::bulletCath)
                                   .Field("maHandCath", &WeaponDataClass::maHandCath)
                                   .Field("offHandCath", &WeaponDataClass::offHandCath)
                                   .Field("trigger1_ID", &WeaponDataClass::trigger1_ID)
                                   .Field("trigger2_ID", &WeaponDataClass::trigger2_ID)
                                   .Field("trigger3_ID", &WeaponDataClass::trigger3_ID)
                                   .Field("description", &WeaponDataClass::description)
                                   .Field("tip_des", &WeaponDataClass::tip_des);

// The area fields stay text because their meaning hangs on type: for an attribute a range such as
// "3|8", for skill the skills to draw from. A reader must look at type before it splits the text.
// It must also pick the area by the weapon's grade: quality3_area serves every grade below 4,
// quality4_area serves 4 and above.
static const auto weaponEntryRows = TableRows<WeaponEntryDataClass>("WeaponEntryDataClass")
                                        .Field("name", &WeaponEntryDataClass::name)
                                        .Field("tip", &WeaponEntryDataClass::tip)
                                        .Field("type", &WeaponEntryDataClass::type)
                                        .Field("quality0_area", &WeaponEntryDataClass::quality0_area)
                                        .Field("quality1_area", &WeaponEntryDataClass::quality1_area)
                                        .Field("quality2_area", &WeaponEntryDataClass::quality2_area)
                                        .Field("quality3_area", &WeaponEntryDataClass::quality3_area)
                                        .Field("quality4_area", &WeaponEntryDataClass::quality4_area);

// All eight members are strings, so no number is checked or converted at this point. The class
// name is quoted as well, and it has to be changed by hand if the struct is renamed.
static const auto tansferNeedRows = TableRows<TansferNeedDataClass>("TansferNeedDataClass")
                                        .Field("name", &TansferNeedDataClass::name)
                                        .Field("jobsID", &TansferNeedDataClass::jobsID)
                                        .Field("At1_need", &TansferNeedDataClass::At1_need)
                                        .Field("At2_need", &TansferNeedDataClass::At2_need)
                                        .Field("At3_need", &TansferNeedDataClass::At3_need)
                                        .Field("Bt1_need", &TansferNeedDataClass::Bt1_need)
                                        .Field("Bt2_need", &TansferNeedDataClass::Bt2_need)
                                        .Field("Bt3_need", &TansferNeedDataClass::Bt3_need);

}  // namespace MyGame
