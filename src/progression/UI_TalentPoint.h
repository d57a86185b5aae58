#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "ui/UI_Description.h"

namespace engine {
template <class T>
class Class;
}

namespace MyGame {

class TalentFace;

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
    engine::Ref<engine::Object> obj_empty, obj_lock;

    void OnStarted() override;
    void DoPointerUpTalent();
    std::vector<DescriptionAction> Actions();

    static const engine::Class<UI_TalentPoint> listed;
};

}  // namespace MyGame
