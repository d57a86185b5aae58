#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/OrderedMap.h"

namespace MyGame {

class TankAI;
struct SkillTriggerDataClass;
struct TankDataClass;
template <class Row>
class TableRef;

// What one role can do: its values, its skill, its talents. In battle it shows a unit as it is now, in the lobby
// what the role would bring along. A panel has only the texts that it needs.
class UI_TankAttShow : public engine::Component {
public:
    // May be called again and again; what has risen is green.
    void SetShowTankAtt_Battle(const TankDataClass& tankData, const engine::Ref<TankAI>& tankAI);
    void SetShowTankAtt_Lobby(int _tankLine);

    int selectChKey = -1;  // the role it shows

    // Describes one skill, with the bonuses of the unit if there is one. The icon may be none.
    void SetSkillIcon(const engine::Ref<engine::Image>& skillIcon, const TableRef<SkillTriggerDataClass>& table,
                      int _triggerID, const engine::Ref<TankAI>& tankAI);
    static std::string saveSkillDes;  // the last such description; that of a unit without its title

    // ---- in battle

    void KeepClearOf(engine::Vec2 role);        // moves to the other half of the screen
    engine::Ref<engine::Button> btnChangeRole;  // another role instead
    engine::Ref<engine::Text> tx_changePrice;

private:
    ObjectRef box;
    engine::Ref<engine::Image> headIcon, headQuality;
    std::vector<engine::Ref<engine::Object>> talent_heads;  // three, each with its "icon"
    engine::Ref<engine::Image> IconSkill1;
    engine::Ref<engine::Text> tx_inBattleSkillDes;

    // The object above a text is its row.
    engine::Ref<engine::Text> att_roleNameText, att_qualityName, att_level;
    engine::Ref<engine::Text> att_damageWL, att_damageYS;        // one of them shows
    engine::Ref<engine::Text> att_nextDamage;                    // at the next level, in the lobby
    engine::Ref<engine::Text> att_hp, att_defenWL, att_defenYS;  // in the lobby
    engine::Ref<engine::Text> att_rateTime, att_crit, att_critDamageP, att_range;
    engine::Ref<engine::Text> att_upSkillDmg, att_upSkillZY, att_downSkillTime;

    // The main values once more: the brief card of the battle, the compact card of the lobby.
    engine::Ref<engine::Text> b_att_damageWL, b_att_damageYS, b_att_rateTime, b_att_range;
    engine::Ref<engine::Text> c_att_damageWL, c_att_damageYS, c_att_rateTime, c_att_range;

    void ShowRole(const TankDataClass& tankData);
    void ShowTalentHead();
    void ShowDamage(int physical, int elemental);
    void ShowInterval(float seconds);
    void ShowRange(float range);
    void TypeAttAtkHideShow(const TankDataClass& tankData);
    void ShowNextDamage(const TankDataClass& tankData, const engine::OrderedMap<std::string, float>& weapon,
                        float traitShare);
    void SetAllSkillIcon(const TankDataClass& tankData, const engine::Ref<TankAI>& tankAI);

    static const engine::Class<UI_TankAttShow> listed;
};

}  // namespace MyGame
