/*
 * Shows the weapon picked in the bag and turns attribute keys and values into text. ShowWeapon
 * stores the key in selectWeaKey, from which Entries, Choices and the marks of refinement look up
 * the rest in SaveManager, so it has to run before them. The static functions do not depend on the
 * shown weapon, and the panel that rerolls entries uses them too. They cut the "+" signs off an
 * entry key and look up what is left in weaponAttributes.
 */
#include "progression/weapons/UI_WeaponEdit.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Skills.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_LockManager.h"
#include "progression/weapons/UI_WeaponEntryChange.h"
#include "progression/weapons/UI_WeaponHead.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_WeaponEdit> UI_WeaponEdit::listed = Class<UI_WeaponEdit>("UI_WeaponEdit")
                                                       .Field("selectWeaKey", &UI_WeaponEdit::selectWeaKey)
                                                       .Field("weaponIcon", &UI_WeaponEdit::weaponIcon)
                                                       .Field("weaponQuatyBG", &UI_WeaponEdit::weaponQuatyBG)
                                                       .Field("DataEntry", &UI_WeaponEdit::DataEntry)
                                                       .Field("reroll", &UI_WeaponEdit::reroll)
                                                       .Field("lock", &UI_WeaponEdit::lock)
                                                       .Field("tx_title", &UI_WeaponEdit::tx_title)
                                                       .Field("tx_entrys", &UI_WeaponEdit::tx_entrys)
                                                       .Field("im_jing", &UI_WeaponEdit::im_jing)
                                                       .Operation("BtnEntryChange", &UI_WeaponEdit::BtnEntryChange)
                                                       .Operation("BtnCloseSet", &UI_WeaponEdit::BtnCloseSet);

// ---- the shown weapon

void UI_WeaponEdit::ShowWeapon(UI_WeaponHead& head)
{
    // Set before the calls below, which read the key from this member.
    selectWeaKey = head.weaKey;
    selectWeaCom = head;
    lock->ResetLockStatus(selectWeaKey);
    weaponIcon->sprite = head.weaponIcon->sprite;
    weaponQuatyBG->sprite = head.qualityBG->sprite;
    tx_title->text = LG::St(SaveManager::me->dataWeaponM[UIManager::StringToIntList(selectWeaKey)[0]].name);
    tx_title->colour = UIManager::QualityColor(head._qualityID);
    ResetShowJingLianLevelImage();
    ShowEntries();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_WeaponEdit::ShowEntries()
{
    tx_entrys->text.clear();
    for (const std::string& key : Entries())
        tx_entrys->text += GetEntryAttDes(key, SaveManager::me->dic_WeaKey_Att[selectWeaKey][key]) + "\n";
}

void UI_WeaponEdit::ResetShowJingLianLevelImage()
{
    // A weapon without a record counts as level 0. Level 2 turns on marks 0 and 1 and turns off
    // the rest; a level above the number of marks turns on all of them.
    _selectJingLianLevel = ValueOr(SaveManager::me->dic_weaKey_JingLianLevel, selectWeaKey, 0);
    for (int mark = 0; mark < int(im_jing.size()); ++mark) im_jing[mark]->SetActive(mark < _selectJingLianLevel);
}

// Takes the keys that end in "+" and moves the kinds that row 0 may hold to the front, otherwise
// keeping their order. The position in the result is the row number that Choices and the backend
// are given, so another order here would change which entry is meant.
std::vector<std::string> UI_WeaponEdit::Entries() const
{
    std::vector<std::string> keys;
    for (const auto& [key, value] : SaveManager::me->dic_WeaKey_Att[selectWeaKey])
        if (key.ends_with('+')) keys.push_back(key);

    const std::vector<Rules::EntryChoice> normal = Choices(0);
    std::ranges::stable_partition(keys, [&](const std::string& key) {
        return std::ranges::count(normal, KindOf(key), [](const auto& choice) { return Rules::KindName(choice.kind); });
    });
    return keys;
}

// Without replacedKey an empty set of entries is passed on, so nothing the weapon holds narrows
// the result. Entries and the progress bars of the reroll panel rely on that.
std::vector<Rules::EntryChoice> UI_WeaponEdit::Choices(int row, std::string_view replacedKey) const
{
    // The first number of the key is the row in the weapon table, the second the quality.
    const std::vector<int> lineAndQuality = UIManager::StringToIntList(selectWeaKey);
    const Rules::WeaponEntries& held = SaveManager::me->dic_WeaKey_Att[selectWeaKey];
    return Rules::EntryChoices(SaveManager::me->dataWeaponM[lineAndQuality[0]], DataEntry, lineAndQuality[1], row,
                               replacedKey.empty() ? Rules::WeaponEntries() : held, replacedKey);
}

void UI_WeaponEdit::BtnEntryChange() { reroll->CallMe(); }

void UI_WeaponEdit::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

// ---- texts

namespace {

struct WeaponAttribute {
    std::string_view name;
    const char* term;
    // A percentage is held as a fraction, 0.12 for 12%. This is the default, so only the flat
    // amounts below spell out false.
    bool b_percent = true;
};

// A flat amount and a percentage can share a term, as range and rangeP do; in the text only the
// "%" tells them apart. "skill" has no row, since GetEntryAttDes handles it before any lookup.
constexpr WeaponAttribute weaponAttributes[] = {
    {"damageWL", "L_att_damagewl", false},
    {"damageYS", "L_att_damageys", false},
    {"range", "L_att_range", false},
    {"rangeP", "L_att_range"},
    {"ratetime", "L_att_ratetime", false},
    {"ratetimeP", "L_att_ratetimeP"},
    {"hitRate", "L_att_hitrate", false},
    {"hitRateP", "L_att_hitrate"},
    {"hp", "L_att_hp", false},
    {"defenWL", "L_att_defenwl", false},
    {"defenYS", "L_att_defenys", false},
    {"critP", "L_att_crit"},
    {"critDamageP", "L_att_critdmg"},
    {"blockP", "L_att_blockP"},
    {"dodgeP", "L_att_dodgeP"},
    {"penetWLP", "L_att_penetWLP"},
    {"penetYSP", "L_att_penetYSP"},
    {"dianciConver", "L_att_dianciConver"},
    {"dianciAddTo", "L_att_dianciAddTo"},
    {"dianciUp", "L_att_dianciUp"},
    {"dianciPenet", "L_att_dianciPenet"},
    {"renengConver", "L_att_renengConver"},
    {"renengAddTo", "L_att_renengAddTo"},
    {"renengUp", "L_att_renengUp"},
    {"renengPenet", "L_att_renengPenet"},
};

// Gives null for a name that is not in the table, so each caller has to test the result.
const WeaponAttribute* Find(std::string_view attName)
{
    const auto found = std::ranges::find(weaponAttributes, attName, &WeaponAttribute::name);
    return found == std::end(weaponAttributes) ? nullptr : found;
}

}  // namespace

std::string UI_WeaponEdit::ReturnAttCNName(std::string_view attName)
{
    const WeaponAttribute* attribute = Find(attName);
    return attribute ? LG::St(attribute->term) + (attName == "hitRate" ? "     " : "") : "";
}

int UI_WeaponEdit::AttTypeID(std::string_view attName)
{
    // Both stand in the table as flat amounts, so without this earlier test they would give 1.
    if (attName == "range" || attName == "ratetime") return 2;
    const WeaponAttribute* attribute = Find(attName);
    return attribute && !attribute->b_percent ? 1 : 0;
}

std::string_view UI_WeaponEdit::GetEntryTypeATTName(int kind) { return Rules::KindName(WeaponEntry(kind)); }

std::string UI_WeaponEdit::FloatFix(std::string_view attName, float value)
{
    // For critP 0.12 becomes "12%", for hp 35 stays "35". An unknown name is written as a plain
    // number.
    const WeaponAttribute* attribute = Find(attName);
    return attribute && attribute->b_percent ? PrintNumber(RoundedWhole(value * 100)) + "%"
                                             : PrintNumber(RoundedWhole(value));
}

std::string UI_WeaponEdit::GetEntryAttDes(std::string_view attName, float value)
{
    const std::string_view kind = KindOf(attName);
    // The value of a skill entry is no amount but a row of dataSkillTriggerWeaponM, stored as a
    // float and therefore rounded back to a whole number.
    if (kind == "skill") return GetSkillDes(RoundedWhole(value));
    return FloatFix(kind, value) + ReturnAttCNName(kind);
}

std::string UI_WeaponEdit::GetSkillDes(int line)
{
    const SkillTriggerDataClass& skill = SaveManager::me->dataSkillTriggerWeaponM[line];
    return UIManager::GetFixedSkillDes(LG::St(skill.description), skill, {});
}

// A key without "+" comes back whole, since npos as a length takes everything. The result points
// into the argument, so that string has to outlive it.
std::string_view UI_WeaponEdit::KindOf(std::string_view entryKey) { return entryKey.substr(0, entryKey.find('+')); }

}  // namespace MyGame
