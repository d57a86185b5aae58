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

// What one role can do: its values, its skill, its talents. In battle it shows a unit as it is now, in the lobby
// what the role would bring along. A panel has only the texts that it needs.
class UI_TankAttShow : public engine::Component {
public:
    // May be called again and again; what has risen is green.
    void SetShowTankAtt_Battle(const TankDataClass& tankData, const engine::Ref<TankAI>& tankAI);
    void SetShowTankAtt_Lobby(int _tankLine);

    // The first skill of a role, as its breakthroughs have changed it; null when it has none.
    static const SkillTriggerDataClass* FirstSkill(int chKey);

    engine::Ref<engine::Button> btnChangeRole;  // another role instead; the field writes its price on it

private:
    int selectChKey = -1;                                 // the role it shows
    std::map<std::string, float> dicRawData_attName_att;  // its own values, without buffs

    engine::Ref<engine::Image> headIcon, headQuality;
    std::vector<engine::Ref<engine::Object>> talent_heads;  // three; child 1 is the picture
    engine::Ref<engine::Image> IconSkill1;
    engine::Ref<engine::Text> tx_inBattleSkillDes;

    // The object above a text is its row.
    engine::Ref<engine::Text> att_roleNameText, att_qualityName, att_level;
    engine::Ref<engine::Text> att_damageWL, att_damageYS;  // one of them shows
    engine::Ref<engine::Text> att_nextDamage;              // at the next level, in the lobby
    engine::Ref<engine::Text> att_rateTime, att_crit, att_critDamageP, att_range;
    engine::Ref<engine::Text> att_upSkillDmg, att_downSkillTime;

    void ShowRole(const TankDataClass& tankData);
    void ShowTalentHead();
    void ShowDamage(const TankDataClass& tankData, float physical, float elemental);
    void ShowNextDamage(const TankDataClass& tankData, const engine::OrderedMap<std::string, float>& weapon,
                        float traitShare);
    void ShowSkill(const engine::Ref<TankAI>& tankAI);
    void SetBattleAttColor(const engine::Ref<engine::Text>& text, const std::string& attName, float shown) const;

    static const engine::Class<UI_TankAttShow> listed;
};

}  // namespace MyGame
