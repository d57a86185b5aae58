#pragma once
#include <map>
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_HandBookHead;
class UI_Toggles;

// The collection book: all roles, talents and monsters. Roles and talents have four tiers each; the player awakens
// those that are reached, and every awakened one makes all roles a little stronger in battle. The tiers themselves
// stand in SaveManager.
class UI_HandBook : public engine::Component {
public:
    static engine::Ref<UI_HandBook> me;

    void BtnOpenSet();
    void BtnCloseSet();                 // sends what was awakened
    void BtnPageSet(std::string type);  // "role", "talent" or "monster"

    // A role or talent may have reached a tier, or an enemy has been met ("monster").
    void ActiveOne(const std::string& status, int _line);

    static bool B_HaveMet(int _enemyLine);

    void BtnAwakeQuality(UI_HandBookHead& head);  // awakens its lowest tier that is reached

    // Counts the awakened tiers again for SaveManager::dic_handBookAtt_Float, which battles begin with.
    void ResetAttDataAndSlider_1();

private:
    engine::Ref<UI_HandBookHead> headRoleCach;  // template
    engine::Ref<engine::Object> grid_role, grid_talent, grid_monster;
    engine::Ref<UI_Toggles> pages;
    engine::Ref<engine::Object> obj_attShow;  // what the tiers of the page add
    engine::Ref<engine::Text> tx_atts;
    engine::Ref<engine::Object> redPoint_Out, redPoint_pageRole, redPoint_pageTalent;

    std::string selectType;
    std::map<std::string, std::map<int, engine::Ref<UI_HandBookHead>>> heads;  // of the pages seen so far, by line

    void OnCreated() override;
    void OnStarted() override;
    engine::Object& Grid(const std::string& type) const;
    void BuildPage(const std::string& type);
    void SortGrid(const std::string& type);
    void SetTypeAttShow();
    void ShowRedPoints();

    static const engine::Class<UI_HandBook> listed;
};

}  // namespace MyGame
