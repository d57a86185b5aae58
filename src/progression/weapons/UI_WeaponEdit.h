#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/Weapons.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/WeaponEntries.h"

namespace MyGame {

class UI_LockManager;
class UI_WeaponEntryChange;
class UI_WeaponHead;

// Shows a weapon with its entries, and knows how attributes of weapons are written.
class UI_WeaponEdit : public engine::Component {
public:
    void ShowWeapon(UI_WeaponHead& head);
    void ShowEntries();  // again, after one has changed
    void ResetShowJingLianLevelImage();

    std::string selectWeaKey;                 // "" before the first one
    engine::Ref<UI_WeaponHead> selectWeaCom;  // its head in the bag
    int _selectJingLianLevel = 0;             // how often it is refined
    engine::Ref<engine::Image> weaponIcon, weaponQuatyBG;

    // Its entries by key: up to three normal ones, then the high ones.
    std::vector<std::string> Entries() const;

    // What the entry in this row may become. Without its key, whatever the weapon has already.
    std::vector<Rules::EntryChoice> Choices(int row, std::string_view replacedKey = {}) const;

    // ---- texts. An entry is written like its attribute, without the "+" at the end of its key.

    static std::string ReturnAttCNName(std::string_view attName);  // "" for an unknown one
    static int AttTypeID(std::string_view attName);                // 1 a flat amount, 2 range or interval, 0 any other
    static std::string_view GetEntryTypeATTName(int kind);         // of a WeaponEntry; "" for another number
    static std::string FloatFix(std::string_view attName, float value);        // "12%" or "35"
    static std::string GetEntryAttDes(std::string_view attName, float value);  // of a skill, what it does
    static std::string GetSkillDes(int line);
    static std::string_view KindOf(std::string_view entryKey);  // "critP" of "critP++"

private:
    TableRef<WeaponEntryDataClass> DataEntry;
    engine::Ref<UI_WeaponEntryChange> reroll;
    engine::Ref<UI_LockManager> lock;
    engine::Ref<engine::Text> tx_title, tx_entrys;
    std::vector<engine::Ref<engine::Object>> im_jing;  // marks of refinement

    void BtnEntryChange();
    void BtnCloseSet();

    static const engine::Class<UI_WeaponEdit> listed;
};

}  // namespace MyGame
