#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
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

    // Progress of an entry on the page `status`. _star is 1 for a new role or talent, then the level of a breakthrough
    // or the new star; a monster has been met.
    void ActiveOne(const std::string& status, int _line, int _star);
    static bool B_HaveMet(int _enemyLine);

    void ResetHandBookHeads();
    void ShowAwakened(const std::string& type, int line);  // a tier of this entry has just been

    // Counts the awakened tiers again for SaveManager::dic_handBookAtt_Float, which battles begin with.
    void ResetAttDataAndSlider_1();

private:
    engine::Ref<UI_HandBookHead> headRoleCach;  // template
    engine::Ref<engine::Object> grid_role, grid_talent, grid_monster;
    engine::Ref<UI_Toggles> pages;
    engine::Ref<engine::Object> btn_role, btn_talent, btn_monster;
    engine::Ref<engine::Object> obj_attShow;  // what the tiers of the page add
    engine::Ref<engine::Object> obj_noAtt;    // in its place on a page without tiers
    engine::Ref<engine::Text> tx_atts;
    engine::Ref<engine::Object> redPoint_Out, redPoint_pageRole, redPoint_pageTalent;

    std::string selectType;
    std::map<std::pair<std::string, int>, engine::Ref<UI_HandBookHead>>
        heads;                                          // by page and line, from the first opening on
    std::vector<engine::Ref<engine::Object>> headList;  // the same, as they are shown
    engine::RoutineHandle co_ieActve;
    std::vector<engine::AssetRef<engine::Sprite>> headSprites;  // held from before the first opening

    void OnCreated() override;
    void OnStarted() override;
    engine::Routine ReadHeadSpritesIE();
    void BuildPage(const std::string& type, engine::Object& grid);
    void SortGrid(const std::string& type);
    engine::Routine ShowHeadsIE(bool b_shown);
    void SetTypeAttShow();
    void ResetHead(const std::string& type, int line);
    bool CanAwakeShowRedPoint(const std::string& type, int line);
    void ShowOutRedPoint(const std::string& type);
    void CheckOutRedPoint();  // by those of the pages
    void CheckShowPageRedPoint(const std::string& type);
    engine::Object& PageRedPoint(const std::string& type) const;

    static const engine::Class<UI_HandBook> listed;
};

}  // namespace MyGame
