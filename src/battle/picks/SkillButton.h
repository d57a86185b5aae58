#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Enum.h"

namespace MyGame {

NAMED_ENUM(PlayerSkill, callRole, freeze);

// A skill of the player. One calls a role with two stars, for a charge that fallen bosses leave behind; the other
// freezes all enemies, and then has to cool down.
class SkillButton : public engine::Component {
public:
    void OnPointerUp();  // the player uses it
    bool B_IsReady() const { return !b_lock && coolTime <= 0 && (_typeID == PlayerSkill::freeze || _count > 0); }
    void RestMe();                     // a battle begins
    void AddCountAndAction(int _add);  // charges are on their way

    // A locked one neither works nor cools down.
    void Lock() { b_lock = true; }
    void Open() { b_lock = false; }
    void SetCullTime();  // as long as its type takes

private:
    PlayerSkill _typeID{};
    engine::Ref<engine::Text> tx_Count;  // charges; only the first kind has any
    engine::Ref<engine::Text> tx_Timr;   // seconds until it has cooled down
    engine::Ref<engine::Image> lockMask;

    int _count = 0;
    bool b_lock = false;
    float _cullTime = 0;  // real seconds that it cools down
    float coolTime = 0;   // and that are left of them

    void OnStarted() override { SetCullTime(); }
    void OnFrame() override;

    void SetCount(int count);
    void Skill_CreatRole();
    void Skill_BingDSL();
    void DelayOtherSlow();
    void Cool(float seconds);

    static const engine::Class<SkillButton> listed;
};

}  // namespace MyGame
