#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

struct SummonedRole;

// The face of a summoned card: the role, whether it is new, and what the copy has brought.
class UI_GaChaCard : public engine::Component {
public:
    void ShowRole(int chKey);  // only who it is
    void SetCard(const SummonedRole& summoned, bool b_emptyBar);

private:
    std::vector<engine::Ref<engine::Object>> grades;  // the card itself, one for each grade
    engine::Ref<engine::Image> im_role;
    engine::Ref<engine::Text> tx_name;
    engine::Ref<engine::Object> im_markNewRole;
    engine::Ref<engine::Slider> slider;     // chips for the next step
    engine::Ref<engine::Text> tx_chips;     // on it
    engine::Ref<engine::Text> tx_getCount;  // chips that the copy has brought
    engine::Ref<engine::Object> im_canUp;   // there are enough
    engine::Ref<engine::Object> full;       // a role that needs no more chips brings gold
    engine::Ref<engine::Text> tx_gold;

    static const engine::Class<UI_GaChaCard> listed;
};

}  // namespace MyGame
