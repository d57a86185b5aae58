#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/OrderedMap.h"

namespace MyGame {

// One reward on the panel below.
class UI_VictoryItem : public engine::Component {
public:
    engine::Ref<engine::Image> frame, icon;
    engine::Ref<engine::Text> count, tx_name;

private:
    static const engine::Class<UI_VictoryItem> listed;
};

// The result of a battle and the way back to the lobby. Rewards count by the waves that were held; a watched ad
// brings them once more.
class UI_Victory : public engine::Component {
public:
    void CallMe();
    void BtnLookAD() { StartRoutine(LookADIE()); }
    void LockLookADBtn(bool b_active);  // true: they have come once more

private:
    using Rewards = engine::OrderedMap<std::string, int>;  // reward cells and their counts

    engine::Ref<engine::Text> tx_title, tx_waveProgress, tx_tip, tx_advice;
    engine::Ref<engine::Object> won, lost;  // the picture behind each outcome
    engine::Ref<engine::Slider> slider_progress;
    std::vector<engine::Ref<UI_VictoryItem>> iconGrid;
    engine::Ref<engine::Button> btn_lookAD;
    engine::Ref<engine::Button> btn_returnToHome;

    std::map<int, int> dic_saveChild_count;  // a slot and its count
    int _unloadAssetsValue = 0;              // how often it has opened

    void UnLoadAsset();
    void ReturnBtnSet();
    void SetTip();

    void ShowRewards();
    void ResetIconSprite();
    void SetIcons(const Rewards& getLevelItems);
    void SetIconSprite(int _child, const std::string& itemKey, int _count, float _waveProgress);

    engine::Routine LookADIE();
    engine::Routine WaitAndToNext();

    static const engine::Class<UI_Victory> listed;
};

}  // namespace MyGame
