#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A skill of the player. One calls a role with two stars, for a charge that fallen bosses leave behind; the other
// freezes all enemies, and then has to cool down.
class SkillButton : public engine::Component {
public:
    void OnPointerUp();                // the player uses it
    void RestMe();                     // a battle begins
    void AddCountAndAction(int _add);  // charges are on their way

private:
    int _typeID = 0;                     // 0 calls a role, 1 freezes
    engine::Ref<engine::Text> tx_Count;  // charges; only the first kind has any
    engine::Ref<engine::Text> tx_Timr;   // seconds until it has cooled down
    engine::Ref<engine::Image> lockMask;

    int _count = 0;
    float coolTime = 0;  // the player's seconds that it still takes

    void OnFrame() override;

    void SetCount(int count);
    void Skill_CreatRole();
    void Skill_BingDSL();
    void Cool(float seconds);

    static const engine::Class<SkillButton> listed;
};

}  // namespace MyGame
