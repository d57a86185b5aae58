#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Button;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

class UI_HandBookHead;

// The collection book: all roles, talents and monsters. Roles and talents have four tiers each; the player awakens
// those that are reached, and every awakened one makes all roles a little stronger in battle. The tiers themselves
// stand in SaveManager.
class UI_HandBook : public engine::Component {
public:
    static engine::Ref<UI_HandBook> me;

    void BtnOpenSet();
    void BtnCloseSet();                 // sends what was awakened
    void BtnPageSet(std::string type);  // "role", "talent" or "monster"

    // A role or talent may have reached a tier, or an enemy was seen for the first time ("monster").
    void ActiveOne(const std::string& status, int _line);

    // Counts the awakened tiers again for SaveManager::dic_handBookAtt_Float, which battles begin with.
    void ResetAttDataAndSlider_1();

    void Awaken(UI_HandBookHead& head, int tier);

private:
    engine::Ref<UI_HandBookHead> headRoleCach;  // template
    engine::Ref<engine::Object> grid_role, grid_talent, grid_monster;
    engine::Ref<engine::Object> obj_attShow;  // what all tiers of the page add together
    engine::Ref<engine::Text> tx_atts;
    engine::Ref<engine::Object> redPoint_Out, redPoint_pageRole, redPoint_pageTalent;
    engine::Ref<engine::Button> btn_firstPage;

    std::string selectType;
    std::map<std::string, int> type_awakeCount;
    std::map<std::string, std::map<int, engine::Ref<UI_HandBookHead>>> heads;  // by page and line

    void OnCreated() override;
    void OnStarted() override;
    engine::RoutineHandle co_build;
    engine::Routine BuildHeadsIE();
    void SetTypeAttShow();
    void ShowRedPoints();

    static const engine::Class<UI_HandBook> listed;
};

}  // namespace MyGame
