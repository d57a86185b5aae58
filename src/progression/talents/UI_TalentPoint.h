#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;

// A talent slot of the selected role. A tap on an empty one opens UI_TalentWash, one on a talent describes it.
class UI_TalentPoint : public engine::Component {
public:
    int _thisSlotID = 0;
    int chKey = -1;
    int _talentLine = -1;  // -1: empty
    int _talentLevel = 0;  // without the levels that traits add; 0 while empty
    bool b_lock = false;   // the role's level is too low

    void ResetMy(int newChKey);  // shows _talentLine as this role wears it
    void SetMeToLock();
    void SetMeToEmpty();
    int _LevelAddBuff() const;  // levels that the role's traits add to this slot

private:
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Image> im_qualityBG;
    engine::Ref<engine::Object> obj_empty, obj_lock;
    engine::Ref<engine::Text> tx_unlockLevel;

    void SetShowOther();  // neither empty nor locked
    void SetIconQuality();
    void SetShowLevel();
    void SetDes();
    void ShowState(bool b_filled, bool b_locked);
    void DoPointerUpTalent();

    static const engine::Class<UI_TalentPoint> listed;
};

}  // namespace MyGame
