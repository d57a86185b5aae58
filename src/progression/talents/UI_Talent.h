#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

class UI_TalentPoint;

// The talents that the selected role wears. Its three slots come with <use panel="talents/slots"/> and follow
// UI_TeamEdit::roleShown by themselves; a tap on one of them does the rest.
class UI_Talent : public engine::Component {
public:
    static engine::Ref<UI_Talent> me;

    void ResetTalentPannle(int chKey);  // shows the slots of a role

    std::vector<engine::Ref<UI_TalentPoint>> allPoints;  // the slots in their order
    engine::Ref<UI_TalentPoint> selectTalent;            // the one tapped last

    // ---- who wears what, also while no panel is there

    static int _TalentIsEquipChkey(int _talentLine);  // the role that wears the talent, -1 for none

    static std::vector<int> GetThisChRecomTalens(int chKey);  // the talents that a role's row recommends

    // The main attribute of a talent counts only on roles for which it is recommended.
    static bool B_ChkeyIsCotainsTalentRecomLines(int _talentLine, int _chKey);

private:
    void OnCreated() override { me = *this; }
    void OnStarted() override;

    static const engine::Class<UI_Talent> listed;
};

}  // namespace MyGame
