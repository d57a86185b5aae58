#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;
class UI_Description;

// A talent slot of the selected role. A tap on an empty one opens UI_TalentWash, one on a talent describes it.
class UI_TalentPoint : public engine::Component {
public:
    int _thisSlotID = 0;
    int chKey = -1;
    int _talentLine = -1;  // -1: empty
    int _talentLevel = 0;  // with the levels that traits add
    bool b_lock = false;   // the role's level is too low

    void ResetMy(int newChKey);  // shows what this role has in the slot

private:
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Text> tx_level;
    engine::Ref<engine::Object> obj_empty, obj_lock;  // the text of the second names the level that opens the slot

    void OnStarted() override;
    void DoPointerUpTalent();

    static const engine::Class<UI_TalentPoint> listed;
};

}  // namespace MyGame
