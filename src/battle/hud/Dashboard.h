#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>
#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

class TankAI;

// One rank of the board below.
class DashboardRank : public engine::Component {
public:
    engine::Ref<engine::Image> im_head;
    engine::Ref<engine::Text> tx_name, tx_vaule;
    engine::Ref<engine::Slider> slider_vaule;

private:
    static const engine::Class<DashboardRank> listed;
};

// Who has done how much damage in this battle, by role key, and the board that ranks the first five.
class Dashboard : public engine::Component {
public:
    static engine::Ref<Dashboard> me;

    // ---- the totals, which need no board

    static void SaveStatData_Damage(int chKey, int _damage);  // -1 credits nobody
    static void ClearData();
    static std::map<int, int64_t> dicStatData_chKey_Damage;
    static int _maxUserSkillData0Damage;  // the most that a skill of the player has done to one enemy

    // Damage taken and heals are reported, but not kept.
    static void SaveStatData_Bear(int /*chKey*/, int /*_damage*/) {}
    static void SaveStatData_Heal(const TankAI& /*tankAI*/, int /*_heal*/) {}

    static float Share(int chKey);               // of all damage, 0 to 1
    static std::string ShareText(int chKey);     // "34.5%"
    static void Sort(std::vector<int>& chKeys);  // the most damage first
    static int _GetFirstDmgRole();               // -1 before the first hit

    // ---- the board. Both of its pages show the damage.

    void BtnONDashBoard();
    void BtnOFFDashBoard();
    void BtnPage_Previous();
    void BtnPage_Next() { BtnPage_Previous(); }
    void RereshDashbordData(int page);

private:
    std::vector<engine::Ref<DashboardRank>> ranks;
    engine::AssetRef<engine::Sprite> sp_noRole;
    engine::ObjectRef nobodyYet;
    int _typeID = 0;  // the page
    bool b_isOpen = true;

    void OnCreated() override;
    void OnFrame() override;
    static std::vector<int> GetThreeDic();  // all who have done damage, the best first
    void ShowValue(const std::vector<int>& ranking);

    static const engine::Class<Dashboard> listed;
};

}  // namespace MyGame
