#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The entry to the weekly boss fight: how long it lasts, and the tries that are left.
class UI_LevelMode_BossFight : public engine::Component {
public:
    void MinusLocalCount();  // a try was used
    void DayCountAdd();      // one more day with a fight

    engine::Ref<engine::Text> tx_reaminSeasonTime;

private:
    engine::Ref<engine::Text> tx_remainCount;
    engine::Ref<engine::Button> btn_goBossFight;

    void OnStarted() override;
    void ShowTries();

    static const engine::Class<UI_LevelMode_BossFight> listed;
};

}  // namespace MyGame
