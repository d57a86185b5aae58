#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The pick that a role brings at the battle levels 10, 20 and 30: one of three talents for this battle, which
// waits meanwhile.
class cRandomTalentSkill : public engine::Component {
public:
    void ShowRandomSkill(int _chKey);
    void ClearMe();
    void ClearADCount() { ADCount = 0; }

private:
    std::vector<engine::Ref<engine::Object>> heads;  // the three offers
    engine::Ref<engine::Button> btn_AD;              // draws again
    engine::Ref<engine::Text> tx_ADCount;
    int ADCount = 0;

    void ShowOffer(engine::Object& head, int _chKey, int _skillD);
    void SelectOne(int _chKey, int _skillD);

    static const engine::Class<cRandomTalentSkill> listed;
};

}  // namespace MyGame
