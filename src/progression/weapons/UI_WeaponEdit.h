#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/Weapons.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/WeaponEntries.h"

namespace MyGame {

class UI_WeaponHead;

// Shows a weapon with its entries, and knows how attributes of weapons are written. Made by
// UIManager::CallOnceUI("MP_WeaponEdit").
class UI_WeaponEdit : public engine::Component {
public:
    static engine::Ref<UI_WeaponEdit> me;

    void ShowWeapon(UI_WeaponHead& head);
    void ShowEntries();  // again, after one has changed

    std::string selectWeaKey;  // "" before the first one
    engine::Ref<engine::Image> weaponIcon, weaponQuatyBG;

    // Its entries by key: up to three normal ones, then the high ones.
    std::vector<std::string> Entries() const;

    // What the entry in this row may become. Without its key, whatever the weapon has already.
    std::vector<Rules::EntryChoice> Choices(int row, std::string_view replacedKey = {}) const;

    // ---- texts. An entry is written like its attribute, without the "+" at the end of its key.

    static std::string ReturnAttCNName(std::string_view attName);              // "" for an unknown one
    static bool B_IsPercent(std::string_view attName);                         // 0.12 is "12%"
    static std::string FloatFix(std::string_view attName, float value);        // "12%" or "35"
    static std::string GetEntryAttDes(std::string_view attName, float value);  // of a skill, what it does
    static std::string GetSkillDes(int line);
    static std::string_view KindOf(std::string_view entryKey);  // "critP" of "critP++"

private:
    TableRef<WeaponEntryDataClass> DataEntry;
    engine::Ref<engine::Text> tx_title, tx_entrys;
    std::vector<engine::Ref<engine::Object>> im_jing;  // marks of refinement

    void OnCreated() override { me = *this; }
    void ResetShowJingLianLevelImage();
    void BtnEntryChange();
    void BtnCloseSet();

    static const engine::Class<UI_WeaponEdit> listed;
};

}  // namespace MyGame
