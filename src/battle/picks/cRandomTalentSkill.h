#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class PickRedraw;

// One offer of the pick below.
class TalentPickOffer : public engine::Component {
public:
    engine::Ref<engine::Image> im_role_body, im_roleShadow, im_skillIcon;
    engine::Ref<engine::Text> tx_Title, tx_Des;
    engine::Ref<engine::Button> Btn_Select;

private:
    static const engine::Class<TalentPickOffer> listed;
};

// The pick that a role brings at the battle levels 10, 20 and 30: one of three talents for this battle, which
// waits meanwhile.
class cRandomTalentSkill : public engine::Component {
public:
    void ShowRandomSkill(int _chKey);
    void SelectOne(int _skillD);  // a line of dataTalent3Select1
    void ADClick();
    void ClearMe();
    void ClearADCount();

private:
    std::vector<engine::Ref<TalentPickOffer>> heads;
    engine::Ref<PickRedraw> btn_AD;
    int _selectChKey = -1;  // whose talents are on offer

    void ShowOffer(TalentPickOffer& head, int _skillD);

    static const engine::Class<cRandomTalentSkill> listed;
};

}  // namespace MyGame
