#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/OrderedMap.h"

namespace MyGame {

// The result of a battle and the way back to the lobby. Rewards count by the waves that were held; a watched ad
// brings them once more.
class UI_Victory : public engine::Component {
public:
    void CallMe();
    void BtnLookAD();
    void LockLookADBtn();  // they have come once more

private:
    engine::Ref<engine::Text> tx_title, tx_waveProgress;
    engine::Ref<engine::Slider> slider_progress;
    engine::Ref<engine::Text> tx_tip;                   // what comes next
    std::vector<engine::Ref<engine::Object>> iconGrid;  // the rewards: child 0 frame, 1 picture, 2 count
    engine::Ref<engine::Button> btn_lookAD;
    engine::Ref<engine::Button> btn_returnToHome;

    std::map<int, int> dic_saveChild_count;  // a slot and its count for all waves

    void SetTip();
    void SetIcons(const engine::OrderedMap<std::string, int>& getLevelItems);
    void SetIconSprite(int _child, const std::string& itemKey, int _count, float _waveProgress);
    void SetCanDouble(bool b_can);

    engine::Routine LookADIE();
    engine::Routine WaitAndToNext();

    static const engine::Class<UI_Victory> listed;
};

}  // namespace MyGame
