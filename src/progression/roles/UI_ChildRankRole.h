#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// One role of another player's team. It comes with <use panel="roles/member"/>.
class UI_ChildRankRole : public engine::Component {
public:
    // {"tankLine": 3, "level": 12, "tansferID": "At1", "talent": ["5|4|10"]}: a talent with its level and chips. The
    // last two may be missing.
    void SetOneRole(const engine::Json& chHas);

    int UsedSlotRows() const;  // of two; the lower one also has the transfer
    void ShowSlotRows(int rows);

private:
    engine::Ref<engine::Image> im_roleIcon, headBG;
    engine::Ref<engine::Text> tx_memberName, tx_roleLv;
    engine::Ref<engine::Image> im_tansfer;
    engine::Ref<engine::Text> tx_tansfer;  // its tier
    std::vector<engine::Ref<engine::Object>> talentHeads, slotRows;

    void ShowTransfer(const std::string& tansferID, int chKey);
    static void ShowTalent(engine::Object& head, const std::string& entry);

    static const engine::Class<UI_ChildRankRole> listed;
};

}  // namespace MyGame
